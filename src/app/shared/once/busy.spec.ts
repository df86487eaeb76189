import { TestBed } from '@angular/core/testing';
import { Subject, throwError } from 'rxjs';

import { UnsavedWork } from '@/core/device/unsaved-work';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { noAnswer } from '@/core/records/common';

import { busy } from './busy';

describe('busy', () => {
  const dismiss = vi.fn();
  const told = vi.fn();
  const create = (overlay = false, creates = false) => {
    dismiss.mockClear();
    told.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss }) } },
        { provide: ToastService, useValue: { dangerTopToast: told } },
      ],
    });
    return TestBed.runInInjectionContext(() => busy({ overlay, creates }));
  };

  it('runs one action at a time', async () => {
    const saving = create();
    const answer = new Subject<string>();
    const action = vi.fn(() => answer);
    const first = saving.run(action);
    const answered = vi.fn();
    saving.run(action).then(answered, answered);
    await Promise.resolve();
    expect(saving()).toBe(true);

    answer.next('saved');
    answer.complete();
    await expect(first).resolves.toBe('saved');
    expect(saving()).toBe(false);
    expect(action).toHaveBeenCalledOnce();
    await new Promise((resolve) => setTimeout(resolve));
    expect(answered).not.toHaveBeenCalled();
  });

  it('makes an app update wait until the action has ended and its message could be read', async () => {
    vi.useFakeTimers();
    const answer = new Subject<void>();
    const loaded = vi.fn();
    void create().run(() => answer);
    void TestBed.inject(UnsavedWork).gone().then(loaded);
    await vi.advanceTimersByTimeAsync(60_000);
    answer.complete();
    await vi.advanceTimersByTimeAsync(2000);
    expect(loaded).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1000);
    expect(loaded).toHaveBeenCalledOnce();
    vi.useRealTimers();
  });

  it.each<[string, () => Promise<unknown>]>([
    ['a request that fails', () => throwError(() => 'No') as unknown as Promise<unknown>],
    ['a promise that fails', () => Promise.reject(new Error('No'))],
    [
      'an action that throws',
      () => {
        throw new Error('No');
      },
    ],
  ])('opens guard and screen again after %s', async (_what, action) => {
    const saving = create(true);
    await expect(saving.run(action)).rejects.toBeDefined();
    expect(saving()).toBe(false);
    await vi.waitFor(() => expect(dismiss).toHaveBeenCalledOnce());
  });

  it('says once that the action may have worked when its cover ends before the answer', async () => {
    vi.useFakeTimers();
    const line = new Subject<void>();
    const done = create(true).run(() => line);
    await vi.advanceTimersByTimeAsync(20_000);
    expect(told).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('이미 처리'));
    TestBed.inject(Failures).note(noAnswer, noAnswer);
    line.error(noAnswer);
    await expect(done).rejects.toBe(noAnswer);
    expect(told).toHaveBeenCalledOnce();
    vi.useRealTimers();
  });

  it.each<[string, unknown, string | undefined, boolean, string[]]>([
    ['a missing answer', noAnswer, noAnswer, false, [noAnswer]],
    ['a missing answer to what creates something', noAnswer, noAnswer, true, [expect.stringContaining('이미 처리')]],
    ['a record that is gone', 'Not found.', 'It is gone', true, ['It is gone']],
    ['a refusal that was told where it arrived', 'Shop closed.', undefined, false, []],
    [
      'a device that stores nothing',
      new DOMException('', 'QuotaExceededError'),
      undefined,
      false,
      [expect.any(String)],
    ],
    ['a sheet of the device that was closed', new DOMException('', 'AbortError'), undefined, false, []],
  ])('tells once of %s', async (_what, reason, untold, creates, texts) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const outer = create(false, creates);
    const inner = TestBed.runInInjectionContext(() => busy({ creates }));
    if (typeof reason === 'string') TestBed.inject(Failures).note(reason, untold);
    await expect(outer.run(() => inner.run(() => throwError(() => reason)))).rejects.toBe(reason);
    expect(told.mock.calls.flat()).toEqual(texts);
  });
});
