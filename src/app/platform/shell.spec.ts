import { TestBed } from '@angular/core/testing';

import { Shell } from './shell';

describe('the app in a browser', () => {
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  it('comes back after a while, not after a look at another tab', () => {
    vi.useFakeTimers({ toFake: ['Date'] });
    const back = vi.fn();
    const listening = TestBed.inject(Shell).resume.subscribe(back);
    const show = (isShown: boolean) => {
      vi.spyOn(document, 'hidden', 'get').mockReturnValue(!isShown);
      document.dispatchEvent(new Event('visibilitychange'));
    };
    for (const [seconds, times] of [
      [10, 0],
      [40, 1],
    ]) {
      show(false);
      vi.setSystemTime(Date.now() + seconds * 1000);
      show(true);
      expect(back).toHaveBeenCalledTimes(times);
    }
    listening.unsubscribe();
  });
});
