import { TestBed } from '@angular/core/testing';

import { environment } from '@/core/environment';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';

import { RecaptchaService } from './recaptcha-service';

describe('reCAPTCHA', () => {
  const scripts = () => [...document.querySelectorAll<HTMLScriptElement>('#recaptcha-v3-script')];
  const execute = vi.fn(async (_key: string, { action }: { action: string }) => `token for ${action}`);
  const { recaptchaSiteKey } = environment;
  const tell = vi.fn();

  beforeEach(() => {
    environment.recaptchaSiteKey = 'site key';
    vi.stubGlobal('grecaptcha', { ready: (then: () => void) => then(), execute });
    TestBed.configureTestingModule({
      providers: [
        { provide: LoadingService, useValue: { presentCleanLoading: () => Promise.resolve({ dismiss: () => {} }) } },
        { provide: Failures, useValue: { tell } },
      ],
    });
  });

  afterEach(() => {
    environment.recaptchaSiteKey = recaptchaSiteKey;
    vi.unstubAllGlobals();
    scripts().forEach((script) => script.remove());
    vi.clearAllMocks();
  });

  it.each([
    ['fails', () => scripts()[0].onerror!('')],
    ['never answers', () => vi.advanceTimersByTime(10_000)],
  ])('gives no token while its host %s, and loads the script again at the next try', async (_what, end) => {
    vi.useFakeTimers();
    const recaptcha = TestBed.inject(RecaptchaService);
    const first = recaptcha.askFor('login');
    end();
    vi.useRealTimers();
    expect(await first).toBeUndefined();
    expect(tell).toHaveBeenCalledOnce();

    const second = recaptcha.askFor('login');
    expect(scripts()[0].src).toBe('https://www.google.com/recaptcha/api.js?render=site%20key');
    scripts()[0].onload!(new Event('load'));
    expect(await second).toBe('token for login');
    expect(await recaptcha.askFor('register')).toBe('token for register');
    expect(scripts()).toHaveLength(1);
    expect(execute).toHaveBeenCalledWith('site key', { action: 'register' });
  });
});
