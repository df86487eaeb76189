import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, of, throwError } from 'rxjs';

import { PhoneLoginModal } from '@/account/sign-in/phone-login-modal';
import { RecaptchaService } from '@/account/sign-in/recaptcha-service';
import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { CodeGroupService } from '@/core/market/code-group-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Auth, LoginResponse } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';

import { PhoneVerifyModal } from './phone-verify-modal';

const account = (id: number) => ({ user: { id, email: `${id}@example.com` }, token: `t${id}` }) as LoginResponse;
const ticket = () => of({ expires: Date.now() / 1000 + 180, signature: 's' });

const auth = {
  sendFindUserIdSms: ticket,
  sendTelephoneVerificationSms: ticket,
  telephoneLogin: vi.fn(),
  telephoneVerify: vi.fn(),
};
const confirm = vi.fn((_header: string, yes: () => void) => yes());
const dismiss = vi.fn(async () => true);
const saveSignIn = vi.fn();

let page: HTMLElement;
let settled: () => Promise<unknown>;

async function show<T>(modal: Type<T>, inputs: Record<string, unknown>) {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTranslateService(),
      { provide: Auth, useValue: auth },
      { provide: AlertService, useValue: { confirm, text: (key: string) => key } },
      { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: vi.fn() }) } },
      { provide: ToastService, useFactory: () => new Proxy({}, { get: () => vi.fn() }) },
      { provide: RecaptchaService, useValue: { askFor: async () => 'human' } },
      { provide: CodeGroupService, useValue: { getCodeGroupsById: () => of([{ value: '84', label: '베트남' }]) } },
      { provide: OwnOverlay, useValue: { close: dismiss } },
      { provide: FirebaseAuthService, useValue: { firebaseLogin: vi.fn() } },
      {
        provide: LoginEventService,
        useValue: {
          publishLogoutBefore: vi.fn(),
          publishLoginAfter: vi.fn(),
          getFirebaseLoginAfterObservable: () => EMPTY,
        },
      },
      {
        provide: UserService,
        useValue: {
          getCurrentUser: async () => ({ id: 7, calling_code: '82' }),
          removeCurrentUser: vi.fn(),
          saveCurrentUser: vi.fn(),
          saveSignIn,
        },
      },
    ],
  });
  const fixture = TestBed.createComponent(modal);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  page = fixture.nativeElement as HTMLElement;
  settled = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  await settled();
}

async function tap(text: string) {
  const button = [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes(text));
  expect(button?.disabled, text).toBe(false);
  button!.click();
  await settled();
}

async function typeCode() {
  await tap('일반문자(SMS)');
  const input = page.querySelector<HTMLInputElement>('[autocomplete=one-time-code]')!;
  input.value = '123456';
  input.dispatchEvent(new Event('input'));
  await settled();
  await tap('인증번호 확인');
}

const number = { telephone: '0905112201', callingCode: '84' };

describe('signing in by phone', () => {
  it('signs in the only account of the number', async () => {
    auth.telephoneLogin.mockReturnValue(of([account(1)]));
    await show(PhoneLoginModal, number);
    await typeCode();
    const ticket: unknown = expect.objectContaining({ signature: 's' });
    expect(auth.telephoneLogin).toHaveBeenCalledWith('84', '0905112201', '123456', ticket);
    expect(saveSignIn).toHaveBeenCalledWith(expect.anything(), 't1');
    expect(dismiss).toHaveBeenCalledExactlyOnceWith(undefined, 'login');
  });

  it('asks which account is meant, when the number has several', async () => {
    auth.telephoneLogin.mockReturnValue(of([account(1), account(2)]));
    await show(PhoneLoginModal, number);
    await typeCode();
    expect(dismiss).not.toHaveBeenCalled();
    await tap('2@example.com');
    expect(saveSignIn).toHaveBeenCalledExactlyOnceWith(expect.anything(), 't2');
    expect(dismiss).toHaveBeenCalledWith(undefined, 'login');
  });

  it('lets a number without an account sign up, with an e-mail address and the terms', async () => {
    auth.telephoneLogin.mockReturnValue(of({ signup_url: '/sign-up' }));
    await show(PhoneLoginModal, number);
    await typeCode();
    expect(page.textContent).toContain('사용자를 찾을수 없습니다');
    expect(page.querySelector<HTMLButtonElement>('button[type=submit]')!.disabled).toBe(true);
  });

  it('says beside the code why it was refused, and takes it again', async () => {
    auth.telephoneLogin.mockReturnValueOnce(throwError(() => 'Expired')).mockReturnValue(of([account(1)]));
    await show(PhoneLoginModal, number);
    await typeCode();
    expect(page.textContent).toContain('Expired');
    await tap('인증번호 확인');
    expect(dismiss).toHaveBeenCalledWith(undefined, 'login');
  });
});

describe('a phone number that is handed back', () => {
  const typed = { updatedUser: { telephone: '0905112201', calling_code: '84' } };

  it('is verified by its code', async () => {
    const verified = { telephone: '905112201', telephone_verified_at: 'now' };
    auth.telephoneVerify.mockReturnValue(of(verified));
    await show(PhoneVerifyModal, number);
    await typeCode();
    expect(auth.telephoneVerify.mock.calls[0].slice(0, 2)).toEqual([7, '123456']);
    expect(dismiss).toHaveBeenCalledWith({ updatedUser: { id: 7, calling_code: '84', ...verified } }, 'verify');
  });

  it.each([
    { isVerify: true, questions: 1 },
    { isVerify: false, questions: 0 },
  ])('is saved as typed, after $questions questions', async ({ isVerify, questions }) => {
    await show(PhoneVerifyModal, { ...number, isVerify, isSave: true });
    expect(page.textContent.includes('일반문자(SMS)')).toBe(isVerify);
    await tap('저장');
    expect(confirm).toHaveBeenCalledTimes(questions);
    expect(dismiss).toHaveBeenCalledWith(typed, 'save');
  });
});
