import { type Page, expect, test } from '@playwright/test';

import { startCity } from '../sandbox/server';

type Answers = Record<string, Record<string, unknown>>;

const android = 'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 Chrome/120.0 Mobile Safari/537.36';

/** What the plugins of a new phone answer. */
const phone: Answers = {
  App: { addListener: null, exitApp: null, getInfo: { version: '99' } },
  Device: { getLanguageTag: { value: 'en-GB' } },
  Diagnostic: {
    isLocationAvailable: { value: false },
    isLocationEnabled: { value: true },
    isRemoteNotificationsEnabled: { value: false },
    requestLocationAuthorization: { value: 'GRANTED' },
  },
  FirebaseAnalytics: { setEnabled: null },
  Geocoder: {
    reverseGeocode: { places: [{ countryCode: 'VN', subThoroughfare: '12', thoroughfare: 'An Thuong 4' }] },
  },
  Geolocation: { getCurrentPosition: { coords: { latitude: 16.0471, longitude: 108.2425 } } },
  Network: { addListener: null },
  PushNotifications: { addListener: null, createChannel: null, register: null, requestPermissions: null },
  SplashScreen: { hide: null },
};

/** Stands in for the native shell: Capacitor's bridge with plugins that give fixed answers and note who asked. */
function bridge(answers: Answers): void {
  const stored = new Map<string, string>();
  const database: Record<string, (options: { keys: string[]; key: string; value: string }) => unknown> = {
    get: ({ keys }) => ({ values: keys.map((key) => stored.get(key) ?? null) }),
    set: ({ key, value }) => void stored.set(key, value),
    remove: ({ keys }) => keys.forEach((key) => stored.delete(key)),
  };
  const asked: string[] = [];
  const header = ([name, methods]: [string, object]) => ({
    name,
    methods: Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
  });
  Object.assign(window, {
    asked,
    androidBridge: { postMessage: () => {} },
    Capacitor: {
      isNativePlatform: () => true,
      PluginHeaders: Object.entries({ ...answers, KeyValueDatabase: database }).map(header),
      nativePromise: (plugin: string, method: string, options: never) => {
        if (plugin === 'KeyValueDatabase') return Promise.resolve(database[method](options));
        asked.push(`${plugin}.${method}`);
        return Promise.resolve(answers[plugin][method]);
      },
      nativeCallback: () => 'id',
    },
  });
}

const asked = (page: Page) => page.evaluate(() => (window as unknown as { asked: string[] }).asked);
const pressBack = (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event('backbutton')));

test('the first launch on a phone asks for what the app needs, and the back button leaves it', async ({ browser }) => {
  const city = await startCity({ port: 0, dist: process.env['DIST'] ?? 'dist' });
  const context = await browser.newContext({ userAgent: android });
  const errors: string[] = [];
  context.on('weberror', (error) => errors.push(error.error().message));
  context.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  const page = await context.newPage();
  await page.addInitScript(bridge, phone);
  await page.goto(city.origin);

  const modal = page.locator('app-request-permission-modal');
  await expect(modal).toContainText('Getting Started');
  await pressBack(page);
  await modal.getByRole('button', { name: 'Get started' }).click();
  await expect(modal).toBeHidden();
  await expect(page.getByText('12 An Thuong 4')).toBeVisible();
  expect(await asked(page)).toContain('PushNotifications.register');

  await pressBack(page);
  await expect(page.getByText('press the back button again')).toBeVisible();
  expect(await asked(page)).not.toContain('App.exitApp');
  await pressBack(page);
  await expect.poll(() => asked(page)).toContain('App.exitApp');

  expect(errors).toEqual([]);
  await context.close();
  await city.close();
});
