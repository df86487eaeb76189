import { TestBed } from '@angular/core/testing';

import { connectPlugin } from '../../testing/connect-plugin';
import { BrowserStore, KeyValueStore } from './key-value-store';
import { Shell } from './shell';

/** The device's database, as the native shell offers it. */
function connectDevice() {
  const rows = new Map<string, string>();
  return connectPlugin('KeyValueDatabase', {
    get: ({ keys }: { keys: string[] }) => Promise.resolve({ values: keys.map((key) => rows.get(key) ?? null) }),
    set: async ({ key, value }: { key: string; value: string }) => void rows.set(key, value),
    remove: async ({ keys }: { keys: string[] }) => keys.forEach((key) => rows.delete(key)),
    keys: () => Promise.resolve({ keys: [...rows.keys()] }),
    clear: async () => rows.clear(),
  });
}

describe.each([
  ['the browser', false],
  ['the device', true],
])('what %s keeps', (_, isNative) => {
  let store: KeyValueStore;

  beforeAll(() => {
    if (isNative) connectDevice();
    TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative } }] });
    store = TestBed.inject(KeyValueStore);
  });
  beforeEach(() => store.clear());
  afterAll(() => void vi.restoreAllMocks());

  it('reads back as it was written, in the order of the keys', async () => {
    const cart = { id: 7, items: [{ name: '쌀국수', qty: 2 }], note: null };
    await Promise.all([store.write('cart', cart), store.write('off', false), store.write('count', 0)]);
    cart.items.length = 0;
    expect(await store.read(['count', 'nothing', 'cart', 'off'])).toEqual([
      0,
      null,
      { id: 7, items: [{ name: '쌀국수', qty: 2 }], note: null },
      false,
    ]);
  });

  it('loses only what is removed', async () => {
    for (const key of ['a', 'b', 'c']) await store.write(key, key);
    await store.remove(['a', 'c', 'never written']);
    expect(await store.keys()).toEqual(['b']);
  });
});

it('goes on when another tab ends the connection', async () => {
  const store = new BrowserStore();
  await store.write('token', 'abc');
  await new Promise((resolve, reject) => {
    const request = indexedDB.deleteDatabase('tovelo');
    request.onsuccess = resolve;
    request.onblocked = () => reject(new Error('the store holds on to its connection'));
  });
  expect(await store.read(['token'])).toEqual([null]);
  await store.write('token', 'def');
  expect(await new BrowserStore().read(['token'])).toEqual(['def']);
});

it('goes on where Safari has ended its connection in the background, and gives the page no other', async () => {
  const store = new BrowserStore();
  await store.write('token', 'abc');
  const next = { open: indexedDB.open.bind(indexedDB) } as IDBFactory;
  const frame = vi.spyOn(HTMLIFrameElement.prototype, 'contentWindow', 'get');
  frame.mockReturnValue({ indexedDB: next } as Window & typeof globalThis);
  const opening = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('Connection to Indexed Database server lost.', 'UnknownError');
  });
  vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementationOnce(() => {
    throw new DOMException('The database connection is closing.', 'InvalidStateError');
  });
  expect(await store.read(['token'])).toEqual(['abc']);
  opening.mockRestore();
  frame.mockRestore();
});

it('reads again where a browser breaks a read off, as Firefox does when its data are cleared', async () => {
  const store = new BrowserStore();
  await store.write('token', 'abc');
  vi.spyOn(IDBTransaction.prototype, 'commit').mockImplementationOnce(function (this: IDBTransaction) {
    this.abort();
  });
  expect(await store.read(['token'])).toEqual(['abc']);
});

it('keeps the newer of two values where Safari gives up the older one', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative: false } }] });
  const store = TestBed.inject(KeyValueStore);
  const commit = vi.spyOn(IDBTransaction.prototype, 'commit').mockImplementationOnce(function (this: IDBTransaction) {
    Object.defineProperty(this, 'error', { value: new DOMException('An internal error.', 'UnknownError') });
    this.abort();
  });
  await Promise.all([store.write('cart', 'older'), store.write('cart', 'newer')]);
  expect(await store.read(['cart'])).toEqual(['newer']);
  commit.mockRestore();
});

it.each([
  ['waits for an answer that comes after the end of its transaction, as older browsers bring long ones', 'success'],
  ['takes for never stored what the browser finds lost after the end of its transaction', 'error'],
] as const)('%s', async (_, event) => {
  const late = {} as IDBRequest<string>;
  const get = vi.spyOn(IDBObjectStore.prototype, 'get').mockReturnValueOnce(late);
  const reading = new BrowserStore().read(['menu']);
  setTimeout(() => late[`on${event}`]!.call(Object.assign(late, { result: 'long' }), new Event(event)), 50);
  expect(await reading).toEqual([event === 'success' ? 'long' : null]);
  get.mockRestore();
});

it('remembers until the app closes what a full disk refuses', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative: false } }] });
  const store = TestBed.inject(KeyValueStore);
  await store.write('token', 'old');
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('The disk is full.', 'QuotaExceededError');
  });
  await store.write('token', 'new');
  await store.write('cart', { items: [] });
  expect(await store.read(['cart', 'token'])).toEqual([{ items: [] }, 'new']);
  await store.remove(['cart']);
  expect(await store.keys()).toEqual(['token']);
  full.mockRestore();
  await store.write('token', 'newest');
  expect(await store.read(['cart', 'token'])).toEqual([null, 'newest']);
});

it('remembers until the app closes where the browser keeps nothing', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const opening = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('Storage is blocked.', 'SecurityError');
  });
  const store = new BrowserStore();
  await store.write('token', 'abc');
  expect(await store.read(['token', 'locale'])).toEqual(['abc', null]);
  opening.mockRestore();
});

it('remembers until the app closes where the device refuses its database', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  connectPlugin('KeyValueDatabase', { get: () => Promise.reject(new Error('disk is full')) });
  TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { isNative: true } }] });
  const store = TestBed.inject(KeyValueStore);
  expect(await store.read(['locale'])).toEqual([null]);
  await store.write('token', 'abc');
  expect(await store.read(['token', 'locale'])).toEqual(['abc', null]);
  vi.restoreAllMocks();
});
