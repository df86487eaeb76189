import { TestBed } from '@angular/core/testing';

import { Shell } from '@/platform/shell';

import { GaService } from './ga-service';

describe('events in the browser', () => {
  let ga: GaService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative: false } }] });
    ga = TestBed.inject(GaService);
    vi.useFakeTimers();
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  it('send a price of 0, but no empty label', () => {
    const gtag = vi.fn();
    vi.stubGlobal('gtag', gtag);
    ga.webTrackEvent('order_completed', { label: '', price: 0, currency: 'VND', shop_id: 3 });
    expect(gtag).toHaveBeenCalledWith('event', 'order_completed', { value: 0, currency: 'VND', shop_id: 3 });
  });

  it('wait for the tag for a while, then are dropped', () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const error = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    ga.webTrackEvent('start_checkout');
    vi.advanceTimersByTime(10_000);
    expect(warn).toHaveBeenCalledTimes(4);
    expect(error).toHaveBeenCalledExactlyOnceWith('Failed to send GA4 event after 3 attempts: start_checkout');
  });
});
