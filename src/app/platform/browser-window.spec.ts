import { TestBed } from '@angular/core/testing';

import { BrowserWindow } from './browser-window';
import { Shell } from './shell';

/** The native side of a phone, as Capacitor finds it in the web view. */
const nativePromise = vi.fn<(plugin: string, method: string, options?: object) => Promise<unknown>>();
const listeners: Record<string, (data?: object) => void> = {};
const methods = ['open', 'executeScript', 'close', 'removeListener'].map((name) => ({ name, rtype: 'promise' }));
const phone = {
  androidBridge: {},
  Capacitor: {
    PluginHeaders: [{ name: 'InAppBrowser', methods: [...methods, { name: 'addListener', rtype: 'callback' }] }],
    nativePromise,
    nativeCallback: (_plugin: string, _method: string, { eventName }: { eventName: string }, heard: () => void) => {
      listeners[eventName] = heard;
      return Promise.resolve(eventName);
    },
  },
};

const calls = () => nativePromise.mock.calls.map(([, method, options]) => [method, options]);
let page: ReturnType<BrowserWindow['open']>;
const seen: unknown[] = [];

function open() {
  page = TestBed.inject(BrowserWindow).open('https://pay.test', { closebuttoncaption: 'Cancel' });
  page.loadStart.subscribe(({ url }) => seen.push(url));
  page.exit.subscribe(() => seen.push('exit'));
}

beforeEach(() => {
  for (const [name, value] of Object.entries(phone)) vi.stubGlobal(name, value);
  nativePromise.mockReset().mockResolvedValue({});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  seen.length = 0;
  TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative: true } }] });
});

afterEach(() => vi.unstubAllGlobals());

it('tells what happens in the window, and closes it', async () => {
  open();
  await page.close();
  expect(calls()).toEqual([
    ['open', { url: 'https://pay.test', settings: { closebuttoncaption: 'Cancel' } }],
    ['close', undefined],
  ]);
  listeners['loadStart']({ url: 'https://pay.test/done' });
  listeners['exit']();
  expect(seen).toEqual(['https://pay.test/done', 'exit']);
});

it('has ended when it could not be opened', async () => {
  nativePromise.mockImplementation((_plugin, method) =>
    method === 'open' ? Promise.reject(new Error('no window')) : Promise.resolve({}),
  );
  open();
  await vi.waitFor(() => expect(seen).toEqual(['exit']));
});
