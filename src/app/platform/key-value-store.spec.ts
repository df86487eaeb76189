import { TestBed } from '@angular/core/testing';

import { BrowserStore, KeyValueStore } from './key-value-store';
import { Shell } from './shell';

/** The native shell's side of the bridge, with a table of texts behind it. */
function connectDevice(): void {
  const rows = new Map<string, string>();
  const answers: Record<string, (options: { keys: string[]; key: string; value: string }) => unknown> = {
    get: ({ keys }) => ({ values: keys.map((key) => rows.get(key) ?? null) }),
    set: ({ key, value }) => void rows.set(key, value),
    remove: ({ keys }) => keys.forEach((key) => rows.delete(key)),
    keys: () => ({ keys: [...rows.keys()] }),
    clear: () => rows.clear(),
  };
  const bridge = {
    PluginHeaders: [
      { name: 'KeyValueDatabase', methods: Object.keys(answers).map((name) => ({ name, rtype: 'promise' })) },
    ],
    nativePromise: (_: string, name: string, options: never) => Promise.resolve(answers[name](options)),
  };
  const world = globalThis as { Capacitor?: object };
  world.Capacitor = Object.assign(world.Capacitor ?? {}, bridge);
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
