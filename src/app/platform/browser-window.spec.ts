import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';

import { connectPlugin } from '../../testing/connect-plugin';
import { BrowserWindow } from './browser-window';
import { Shell } from './shell';

const listeners: Record<string, (data?: object) => void> = {};
const phone = {
  open: vi.fn<(options: object) => Promise<void>>(),
  close: vi.fn<() => Promise<void>>(),
  addListener: (event: string, heard: () => void) => {
    listeners[event] = heard;
    return Promise.resolve({ remove: () => Promise.resolve() });
  },
};

let page: ReturnType<BrowserWindow['open']>;
const seen: unknown[] = [];

function open() {
  page = TestBed.inject(BrowserWindow).open('https://pay.test', { closebuttoncaption: 'Cancel' });
  page.loadStart.subscribe(({ url }) => seen.push(url));
  page.exit.subscribe(() => seen.push('exit'));
  page.refused.subscribe(() => seen.push('refused'));
}

beforeEach(() => {
  connectPlugin('InAppBrowser', phone);
  phone.open.mockReset().mockResolvedValue();
  phone.close.mockReset().mockResolvedValue();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  seen.length = 0;
  TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative: true } }] });
});

afterEach(() => vi.restoreAllMocks());

it('tells what happens in the window, and closes it', async () => {
  open();
  await page.close();
  expect(phone.open).toHaveBeenCalledExactlyOnceWith({
    url: 'https://pay.test',
    settings: { closebuttoncaption: 'Cancel' },
  });
  expect(phone.close).toHaveBeenCalledOnce();
  listeners['loadStart']({ url: 'https://pay.test/done' });
  listeners['exit']();
  expect(seen).toEqual(['https://pay.test/done', 'exit']);
});

it('takes a window that could not be opened for closed', async () => {
  phone.open.mockRejectedValue(new Error('no window'));
  open();
  await vi.waitFor(() => expect(seen).toEqual(['refused', 'exit']));
});

it('opens another tab during the tap, and leads it on when the address is known', async () => {
  const tab = { opener: window, location: { href: '' } };
  const opening = vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window);
  TestBed.overrideProvider(Shell, { useValue: { isNative: false } });
  let found = (_address: string) => {};
  const opened = TestBed.inject(BrowserWindow).openOutside(new Promise((resolve) => (found = resolve)));
  expect(opening).toHaveBeenCalledOnce();
  // As somebody has pasted it.
  found(' https://way.test/');
  await opened;
  expect(tab).toEqual({ opener: null, location: { href: 'https://way.test/' } });

  await TestBed.inject(BrowserWindow).openOutside(Promise.resolve('javascript:alert(1)'));
  expect(tab.location.href).not.toMatch(/^javascript/);
});

it('doesn’t wait for ever for somebody who has stopped an address before it answered', async () => {
  vi.useFakeTimers();
  const back = vi.fn();
  void TestBed.inject(BrowserWindow).openHere('#gateway').then(back);
  await vi.advanceTimersByTimeAsync(60_000).finally(() => vi.useRealTimers());
  expect(back).toHaveBeenCalledOnce();
});

it('takes nobody to an address that answers once they have gone on in the app', async () => {
  const stop = vi.spyOn(window, 'stop').mockReturnValue();
  const ended = vi.fn();
  void TestBed.inject(BrowserWindow).openHere('#gateway').then(ended);
  await TestBed.inject(Router).navigateByUrl('/');
  expect(stop).toHaveBeenCalledOnce();
  // Or their next order would wait for this one.
  expect(ended).toHaveBeenCalledOnce();
});
