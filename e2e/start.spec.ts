import { startCity } from '../sandbox/server';
import { expect, test } from './city';

test('addresses lead home or to the sign-in when they lead nowhere', async ({ city }) => {
  const page = await city.open(undefined, { at: '/nowhere/at/all' });
  await expect(page).toHaveURL('/');
  await page.goto('/session');
  await expect(page).toHaveURL('/session/login');
  await page.goto('/notifications');
  await expect(page.getByText('Please sign in first')).toBeVisible();
  await expect(page).toHaveURL('/session/login');
});

test('a dead line raises a banner, which loads the page again', async ({ city }) => {
  city.forgive('net::ERR_INTERNET_DISCONNECTED HEAD /robots.txt');
  const page = await city.open();
  const firstShop = page.locator('[data-first-shop]');
  await expect(firstShop).toBeVisible();
  const banner = page.getByRole('alert');
  // The parts of the screen that come in quiet moments are here, too.
  await expect(page.locator('app-home-tab ion-refresher')).toBeAttached();
  await page.locator('.rows-place, app-home-rows').first().scrollIntoViewIfNeeded();
  await expect(page.locator('app-home-rows')).toBeVisible();
  await page.waitForLoadState('networkidle');
  await page.context().setOffline(true);
  await expect(banner).toBeVisible();
  await page.context().setOffline(false);
  await banner.getByRole('button', { name: 'Refresh' }).click();
  await expect(banner).toBeHidden();
  await expect(firstShop).toBeVisible();
});

test('the home page needs few texts, and any other page waits for its own', async ({ city }) => {
  const page = await city.open('customer', { at: '/robots.txt' });
  let bring = () => {};
  const later = new Promise<void>((resolve) => (bring = resolve));
  await page.route('**/assets/i18n/en.json', async (route) => {
    await later;
    await route.continue();
  });
  await page.goto('/');
  await expect(page.locator('[data-first-shop]')).toBeVisible();
  await expect(page.getByText(/[가-힣]/).filter({ visible: true })).toHaveCount(0);
  await page.getByRole('tab', { name: 'My Info' }).click();
  await expect(page).toHaveURL('/');
  bring();
  await expect(page.getByText('Settings')).toBeVisible();
});

for (const [name, at, request, shown] of [
  ['the home page', '/', '/api/home-index', '[data-first-shop]'],
  ['a shop', '/shops/1', '/api/shop-page/1/index', 'app-product-cart-item'],
  ['a dish', '/products/1000/shop/1', '/api/product-page/1/1000/index', 'app-product-profile'],
  ['a kind of shops', '/category-shops?shop_category_id=1', '/api/category-shops/index', 'app-shop-item'],
] as const) {
  test(`what a link to ${name} shows is asked for once, while the app begins`, async ({ city }) => {
    const page = await city.open(undefined, { at: '/robots.txt', lang: 'th' });
    const asked: string[] = [];
    page.on('request', (one) => {
      const { pathname } = new URL(one.url());
      if (pathname === request) asked.push(one.headers()['locale'] ?? '');
    });
    await page.goto(at);
    await expect(page.locator(shown).first()).toBeVisible();
    expect(asked).toEqual(['th']);
  });
}

test('the installed web app opens without its city, in its language', async ({ browser, dist }) => {
  const city = await startCity({ port: 0, dist });
  const context = await browser.newContext({ baseURL: city.origin, locale: 'vi' });
  const page = await context.newPage();
  await page.goto('/');
  const kept = (file: string) => page.evaluate((path) => caches.match(path).then(Boolean), file);
  // The worker fetches what it needs in quiet moments.
  await expect.poll(() => kept('/assets/i18n/vi.json')).toBe(true);
  await expect.poll(() => kept('/index.html')).toBe(true);
  await city.close();
  await page.reload();
  await expect(page.getByText('Kết nối internet không ổn định')).toBeVisible();
});

test('push messages show while the app is closed, and open their page', async ({ city, browser }) => {
  const context = await browser.newContext({ baseURL: city.origin, permissions: ['notifications'] });
  const page = await context.newPage();
  await page.goto('/robots.txt');
  const devtools = await context.newCDPSession(page);
  const registered = new Promise<string>((resolve) =>
    devtools.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }) => {
      if (registrations[0]) resolve(registrations[0].registrationId);
    }),
  );
  await devtools.send('ServiceWorker.enable');
  await page.evaluate(async () => {
    await navigator.serviceWorker.register('/firebase-messaging-sw.js');
    await navigator.serviceWorker.ready;
  });
  const registrationId = await registered;
  const push = (data: object) =>
    devtools.send('ServiceWorker.deliverPushMessage', {
      origin: city.origin,
      registrationId,
      data: JSON.stringify(data),
    });
  /** What the worker asks to be shown: a browser without a window shows nothing. */
  const shown = async () => {
    const worker = context.serviceWorkers()[0] ?? (await context.waitForEvent('serviceworker'));
    return worker.evaluate(() => {
      const here = self as unknown as { registration: object; shown?: unknown[] };
      const shown = (here.shown ??= []);
      const showNotification = (title: string, { body, data }: NotificationOptions) =>
        Promise.resolve(void shown.push([title, body, (data as { url: string }).url]));
      Object.assign(here.registration, { showNotification });
      return shown;
    });
  };
  // The devtools lose a message now and then.
  const arrives = (data: object, message: string[]) =>
    expect(async () => {
      await shown();
      await push(data);
      await expect.poll(shown, { timeout: 2000 }).toContainEqual(message);
    }).toPass();
  await arrives({ notification: { title: 'Bún Chả Cô Ba', body: 'On its way' }, data: { path: '/chats/7' } }, [
    'Bún Chả Cô Ba',
    'On its way',
    '/chats/7',
  ]);
  await arrives({}, ['Tovelo 알림', '', '/']);
});
