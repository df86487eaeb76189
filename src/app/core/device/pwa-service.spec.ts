import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, Subject } from 'rxjs';

import { AppUpdates } from '@/platform/app-updates';

import { PwaService } from './pwa-service';
import { UnsavedWork } from './unsaved-work';

describe('new versions of the web app', () => {
  let ready: Subject<void>;
  let answers: { check: boolean; confirm: boolean };
  let done: string[];
  let page: EventTarget & { visibilityState: string; defaultView: EventTarget };

  beforeEach(() => {
    vi.useFakeTimers();
    ready = new Subject();
    answers = { check: true, confirm: true };
    done = [];
    const view = Object.assign(new EventTarget(), {
      confirm: () => {
        done.push('ask');
        return answers.confirm;
      },
    });
    page = Object.assign(new EventTarget(), {
      defaultView: view,
      visibilityState: 'visible',
      location: { reload: () => done.push('reload') },
      querySelectorAll: () => [],
    });
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: DOCUMENT, useValue: page },
        {
          provide: AppUpdates,
          useValue: {
            isEnabled: true,
            ready,
            working: () => EMPTY,
            check: () => Promise.resolve(answers.check),
            activate: () => Promise.resolve(done.push('activate')),
          },
        },
      ],
    });
    TestBed.inject(PwaService).init();
  });
  afterEach(() => vi.useRealTimers());

  const fiveMinutes = () => vi.advanceTimersByTimeAsync(300_000);

  it('reload the page at once when they are ready', async () => {
    ready.next();
    await vi.advanceTimersByTimeAsync(0);
    expect(done).toEqual(['activate', 'reload']);
  });

  it('wait until the page with unsaved work is left', async () => {
    const leave = TestBed.inject(UnsavedWork).hold(() => true);
    ready.next();
    await fiveMinutes();
    expect(done).toEqual([]);
    leave();
    await vi.advanceTimersByTimeAsync(3000);
    expect(done).toEqual(['activate', 'reload']);
  });

  it('are asked about when a check finds one, and again after a no', async () => {
    answers.confirm = false;
    await fiveMinutes();
    expect(done).toEqual(['ask']);
    answers.confirm = true;
    page.dispatchEvent(new Event('visibilitychange'));
    await vi.advanceTimersByTimeAsync(0);
    expect(done).toEqual(['ask', 'ask', 'activate', 'reload']);
  });

  it('raise no question over a hidden page or one that reloads anyway', async () => {
    page.visibilityState = 'hidden';
    await fiveMinutes();
    expect(done).toEqual([]);
    page.visibilityState = 'visible';
    ready.next();
    await fiveMinutes();
    expect(done).toEqual(['activate', 'reload']);
  });

  it("keep the browser's question whether to install the app", () => {
    const question = new Event('beforeinstallprompt', { cancelable: true });
    page.defaultView.dispatchEvent(question);
    expect(question.defaultPrevented).toBe(true);
    expect(TestBed.inject(PwaService).promptEvent()).toBe(question);
  });
});
