import { TestBed } from '@angular/core/testing';
import { Subject, throwError } from 'rxjs';

import { LoadingService } from '@/core/feedback/loading-service';

import { busy } from './busy';

describe('busy', () => {
  const dismiss = vi.fn();
  const create = (overlay = false) => {
    dismiss.mockClear();
    TestBed.configureTestingModule({
      providers: [{ provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss }) } }],
    });
    return TestBed.runInInjectionContext(() => busy({ overlay }));
  };

  it('runs one action at a time', async () => {
    const saving = create();
    const answer = new Subject<string>();
    const action = vi.fn(() => answer);
    const first = saving.run(action);
    const told = vi.fn();
    saving.run(action).then(told, told);
    await Promise.resolve();
    expect(saving()).toBe(true);

    answer.next('saved');
    answer.complete();
    await expect(first).resolves.toBe('saved');
    expect(saving()).toBe(false);
    expect(action).toHaveBeenCalledOnce();
    await new Promise((resolve) => setTimeout(resolve));
    expect(told).not.toHaveBeenCalled();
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
});
