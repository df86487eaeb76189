import type { Page } from '@playwright/test';

/** What a plugin's method answers; `{ fails: why }` when it can't. */
export type Answers = Record<string, Record<string, unknown>>;

interface Phone {
  answers: Answers;
  /** Each call of a plugin, as "Plugin.method", with what it was given last. */
  asked: string[];
  given: Record<string, unknown>;
  tell(plugin: string, news: unknown): void;
}

export const android = 'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 Chrome/120.0 Mobile Safari/537.36';

export const iphone =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148';

/** What the plugins of a new phone answer. */
export const newPhone: Answers = {
  App: { addListener: null, exitApp: null, getInfo: { version: '99' } },
  Device: { getInfo: { model: 'Pixel 8', osVersion: '14' }, getLanguageTag: { value: 'en-GB' } },
  Diagnostic: {
    isLocationAvailable: { value: false },
    isLocationEnabled: { value: true },
    isRemoteNotificationsEnabled: { value: false },
    requestLocationAuthorization: { value: 'GRANTED' },
  },
  FirebaseAnalytics: { setEnabled: null },
  NativeGeocoder: {
    reverseGeocode: { addresses: [{ countryCode: 'VN', subThoroughfare: '12', thoroughfare: 'An Thuong 4' }] },
  },
  Geolocation: { getCurrentPosition: { coords: { latitude: 16.0471, longitude: 108.2425 } } },
  Map: {
    addListener: 'listens',
    allowDragging: null,
    close: null,
    move: null,
    open: null,
    openInfo: null,
    place: null,
    removeListener: null,
    setAreas: null,
    setMarkers: null,
  },
  // What Android says behind some VPNs, though the line works.
  Network: { addListener: null, getStatus: { connected: false, connectionType: 'wifi' } },
  PushNotifications: { addListener: null, createChannel: null, register: null, requestPermissions: null },
  SplashScreen: { hide: null },
};

/**
 * Stands in for the native shell: Capacitor's bridge, with plugins that answer as the journey says.
 *
 *   await page.addInitScript(bridge, { answers: newPhone });
 */
export function bridge({ answers, stored = {} }: { answers: Answers; stored?: Record<string, unknown> }): void {
  const values = new Map(Object.entries(stored).map(([key, value]) => [key, JSON.stringify(value)]));
  const database: Record<string, (options: { keys: string[]; key: string; value: string }) => unknown> = {
    get: ({ keys }) => ({ values: keys.map((key) => values.get(key) ?? null) }),
    set: ({ key, value }) => void values.set(key, value),
    remove: ({ keys }) => keys.forEach((key) => values.delete(key)),
    keys: () => ({ keys: [...values.keys()] }),
  };
  const listeners: Record<string, (news: unknown) => void> = {};
  const phone: Phone = { answers, asked: [], given: {}, tell: (plugin, news) => listeners[plugin]?.(news) };
  const header = ([name, methods]: [string, object]) => ({
    name,
    methods: Object.entries(methods).map(([method, answer]) => ({
      name: method,
      rtype: answer === 'listens' ? 'callback' : 'promise',
    })),
  });
  Object.assign(window, {
    phone,
    androidBridge: { postMessage: () => {} },
    Capacitor: {
      isNativePlatform: () => true,
      PluginHeaders: Object.entries({ ...answers, KeyValueDatabase: database }).map(header),
      nativePromise: (plugin: string, method: string, options: never) => {
        if (plugin === 'KeyValueDatabase') return Promise.resolve(database[method](options));
        phone.asked.push(`${plugin}.${method}`);
        phone.given[`${plugin}.${method}`] = options;
        const answer = phone.answers[plugin][method] as { fails?: string } | null;
        return answer?.fails ? Promise.reject(new Error(answer.fails)) : Promise.resolve(answer);
      },
      nativeCallback: (
        plugin: string,
        _method: string,
        { eventName }: { eventName: string },
        tell: (news: unknown) => void,
      ) => {
        listeners[plugin] = tell;
        listeners[`${plugin}.${eventName}`] = tell;
        return 'id';
      },
    },
  });
}

type Held = typeof globalThis & { phone: Phone };

export const asked = (page: Page) => page.evaluate(() => (window as unknown as Held).phone.asked);

/** What the method was given last. */
export const given = (page: Page, call: string) =>
  page.evaluate((name) => (window as unknown as Held).phone.given[name], call);

/** Changes what a plugin's method answers from now on. */
export const answer = (page: Page, plugin: string, method: string, value: unknown) =>
  page.evaluate(([name, asked, said]) => void ((window as unknown as Held).phone.answers[name][asked] = said), [
    plugin,
    method,
    value,
  ] as const);

export const tell = (page: Page, plugin: string, news: unknown) =>
  page.evaluate(([name, said]) => (window as unknown as Held).phone.tell(name, said), [plugin, news] as const);
