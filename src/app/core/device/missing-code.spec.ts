import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { EMPTY } from 'rxjs';

import { AppUpdates } from '@/platform/app-updates';

import { MissingCode } from './missing-code';
import { UnsavedWork } from './unsaved-work';

describe('a part of the app that does not arrive', () => {
  const lost = new TypeError('Failed to fetch dynamically imported module: /chunk-1.js');
  const dish = '/products/2/shop/1';
  let loaded: string[];
  let page: EventTarget;
  let code: MissingCode;
  let found: (isNewer: boolean) => void;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'warn').mockReturnValue();
    loaded = [];
    page = Object.assign(new EventTarget(), {
      baseURI: 'https://tovelo.test/',
      location: {
        href: 'https://tovelo.test/shops/1',
        assign: (href: string) => loaded.push(href),
        reload: () => loaded.push('again'),
      },
      querySelectorAll: () => [],
    });
    const takeNewer = async (mayTake: () => boolean) =>
      (await new Promise<boolean>((resolve) => (found = resolve))) && mayTake();
    TestBed.configureTestingModule({
      providers: [
        { provide: DOCUMENT, useValue: page },
        { provide: Router, useValue: { events: EMPTY } },
        { provide: AppUpdates, useValue: { takeNewer } },
      ],
    });
    code = TestBed.inject(MissingCode);
    code.follow();
  });
  afterEach(() => vi.useRealTimers());

  const later = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

  it('comes with a newer version, at the page to which the last tap leads', async () => {
    code.handles(lost);
    code.want(dish);
    found(true);
    await later();
    expect(new Set(loaded)).toEqual(new Set([`https://tovelo.test${dish}`]));
  });

  it('causes no reload over work that was begun meanwhile', async () => {
    code.handles(lost);
    TestBed.inject(UnsavedWork).hold(() => true);
    found(true);
    await later();
    expect([loaded, code.isMissing()]).toEqual([[], true]);
  });

  it('asks for a reload until the tapped page is there, whatever else opens', async () => {
    const load = vi.fn().mockRejectedValueOnce(lost).mockResolvedValue('orders');
    const needed = code.need(load);
    code.want(dish);
    code.handles(lost);
    await later();
    page.dispatchEvent(new Event('ionAlertWillPresent'));
    found(false);
    await later(5000);
    expect([await needed, code.isMissing()]).toEqual(['orders', true]);
    code.want(dish);
    code.want();
    expect([loaded, code.isMissing()]).toEqual([[], false]);
    code.loadAgain();
    expect(loaded).toEqual(['again']);
  });

  it('is looked for in a newer version again once nothing is unsaved', async () => {
    const end = TestBed.inject(UnsavedWork).hold(() => true);
    code.handles(lost);
    await later();
    end();
    code.want(dish);
    code.handles(lost);
    found(true);
    await later();
    expect(loaded).toEqual([`https://tovelo.test${dish}`]);
  });

  it('asks for no reload on another page', async () => {
    code.handles(lost);
    code.want('/orders');
    code.want();
    found(false);
    await later();
    expect(code.isMissing()).toBe(false);
  });

  it('asks for a reload until its modal opens, when it has no page', async () => {
    code.handles(lost);
    await later(5000);
    expect(code.isMissing()).toBe(true);
    page.dispatchEvent(new Event('ionModalWillPresent'));
    expect(code.isMissing()).toBe(false);
  });

  it('is loaded again by itself when nobody taps for it', async () => {
    const load = vi.fn().mockRejectedValueOnce(lost).mockResolvedValue('orders');
    const needed = code.need(load);
    await later();
    found(false);
    await later(1000);
    expect(code.isMissing()).toBe(true);
    await later(4000);
    expect([await needed, code.isMissing()]).toEqual(['orders', false]);
  });
});
