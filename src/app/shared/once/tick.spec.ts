import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { tick } from './tick';

describe('tick', () => {
  afterEach(() => vi.useRealTimers());

  it('runs one clock while somebody listens', () => {
    vi.useFakeTimers({ now: 5000 });
    const screens = [1, 2].map(() => createEnvironmentInjector([], TestBed.inject(EnvironmentInjector)));
    const [now, same] = screens.map((screen) => runInInjectionContext(screen, tick));
    vi.advanceTimersByTime(2000);
    expect([now(), same(), vi.getTimerCount()]).toEqual([7000, 7000, 1]);

    screens[0].destroy();
    vi.advanceTimersByTime(1000);
    expect(same()).toBe(8000);
    screens[1].destroy();
    expect(vi.getTimerCount()).toBe(0);
  });
});
