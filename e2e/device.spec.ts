import type { Page, Route } from '@playwright/test';

import { startCity } from '../sandbox/server';
import { confirm, expect, press, screenOf, test, told } from './city';
import { android, asked, bridge, given, iphone, newPhone, tell } from './phone';

/** A phone whose person has allowed everything. */
const atHome = {
  ...newPhone,
  Diagnostic: {
    ...newPhone['Diagnostic'],
    isRemoteNotificationsEnabled: { value: true },
    isLocationAvailable: { value: true },
  },
};

/** Runs in a page: its phone has kept this since the last time. */
const keep = (note: { key: string; value: string }) => {
  const { Capacitor } = window as unknown as { Capacitor: { nativePromise(...call: unknown[]): void } };
  Capacitor.nativePromise('KeyValueDatabase', 'set', note);
};

const pressBack = (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event('backbutton')));

test('the first launch on a phone asks for what the app needs, and the back button leaves it', async ({ browser }) => {
  const city = await startCity({ port: 0, dist: process.env['DIST'] ?? 'dist-city' });
  const context = await browser.newContext({ userAgent: android });
  const errors: string[] = [];
  context.on('weberror', (error) => errors.push(error.error().message));
  context.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  const page = await context.newPage();
  await page.addInitScript(bridge, { answers: newPhone });
  await page.goto(city.origin);

  const modal = page.locator('app-request-permission-modal');
  await expect(modal.getByText('Getting Started')).toBeVisible();
  await pressBack(page);
  await modal.getByRole('button', { name: 'Get started' }).click();
  await expect(modal).toBeHidden();
  await expect(page.getByText('12 An Thuong 4')).toBeVisible();
  // Android lets people choose how exactly, unless it is asked for a rough position.
  expect(await given(page, 'Diagnostic.requestLocationAuthorization')).toMatchObject({ accuracy: 'full' });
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

test("the shell's map lies where the page has room for it, also after coming back", async ({ city }) => {
  const page = await city.open('customer', {
    at: '/category-shops?shop_category_id=0',
    phone: atHome,
    userAgent: iphone,
  });
  const opened = async () => (await asked(page)).filter((call) => call === 'Map.open').length;
  const fits = () =>
    expect(async () => {
      const last = (await asked(page)).filter((call) => /^Map\.(open|place)$/.test(call)).at(-1)!;
      const { box } = (await given(page, last)) as { box: object };
      expect(box).toEqual(await screenOf(page).locator('.map-place').boundingBox());
    }).toPass();
  await press(page, 'Da Nang');
  await screenOf(page).locator('app-shop-item').first().waitFor();
  await press(page, 'Map');
  await expect.poll(opened).toBe(1);
  await fits();
  await screenOf(page).locator('app-shop-item').first().click();
  await expect(page).toHaveURL(/shops\/\d/);
  await expect.poll(() => asked(page)).toContain('Map.close');
  await page.locator('ion-back-button:visible').last().click();
  await expect.poll(opened).toBe(2);
  await fits();
});

test('a tapped notification opens its page', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const PushNotifications = { ...newPhone['PushNotifications'], addListener: 'listens' };
  const page = await city.open('customer', { phone: { ...atHome, PushNotifications }, userAgent: iphone });
  await expect.poll(() => asked(page)).toContain('PushNotifications.register');
  const path = '/chats/room-way/orders/48201';
  await tell(page, 'PushNotifications.pushNotificationActionPerformed', {
    notification: { title: '#48201', body: 'On its way', data: { path } },
  });
  await expect(page).toHaveURL(path);
  await expect(screenOf(page).locator('app-chat-message-item').first()).toBeVisible();
});

const listening = { ...atHome, App: { ...newPhone['App'], addListener: 'listens' } };

test('a link opens its page beneath what waits for an answer, and "back" answers nothing', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const page = await city.open('customer', { phone: listening, userAgent: android });
  const follow = async (path: string, link = path) => {
    await tell(page, 'App.appUrlOpen', { url: city.origin + link });
    await expect(page).toHaveURL(path);
  };
  const calls: string[] = [];
  page.on('request', (request) => request.url().includes('place-order-notification') && calls.push(request.url()));

  // An hour ago the line broke before its shop was called.
  const order = { id: 48201, status: 4, shop: { name: 'Bún Chả Cô Ba' } };
  const late = { order, text: '', left: 'placeOrderNotificationV2', placedAt: Date.now() - 3_600_000 };
  await page.addInitScript(keep, { key: 'tovelo:placed_order:1:48201', value: JSON.stringify(late) });
  await page.goto('/contact');
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('Do you still want this order?');
  await follow('/notices', '/?redirect=notices');
  await expect(question).toBeVisible();
  await pressBack(page);
  await expect(question).toHaveCount(0);

  // The home page is there by now, and leads on all the same.
  await follow('/contact', '/?redirect=contact');
  await press(page, 'Customer Inquiry');
  const letter = page.locator('app-contact-save-modal').getByRole('textbox');
  await letter.fill('Dear Tovelo');
  await follow('/notices');
  await expect(letter).toHaveValue('Dear Tovelo');
  expect(calls).toEqual([]);
});

test('KakaoTalk brings people back to the app, which asks for their e-mail address', async ({ city }) => {
  city.forgive('400 POST /api/provider-user/kakao/…');
  const KakaoTalk = { login: { id: 77, nickname: 'Duy', access_token: 'sandbox' } };
  const phone = { ...listening, KakaoTalk };
  const page = await city.open(undefined, { at: '/session/login', phone, userAgent: android });
  await press(page, 'Sign in with KakaoTalk');
  const question = page.locator('app-provider-email-modal');
  await expect(question).toBeVisible();
  const heard = page.evaluate(
    () => new Promise<void>((resolve) => document.addEventListener('myapp-deeplink', () => resolve())),
  );
  for (const url of ['kakao0123://oauth?code=1', 'tovelo://kakaolink?location=/']) {
    await tell(page, 'App.appUrlOpen', { url });
  }
  await heard;
  await question.getByLabel('E-mail').fill('duy@example.com');
  await question.getByRole('button', { name: 'Save' }).click();
  await expect(page).toHaveURL('/myinfo');
});

test('a room under other pages reads nothing, and asks on return about a place that was chosen there', async ({
  city,
}) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const at = '/chats/room-way/orders/48201';
  const PushNotifications = { ...newPhone['PushNotifications'], addListener: 'listens' };
  const mina = await city.open('customer', { at, phone: { ...atHome, PushNotifications }, userAgent: iphone });
  const ba = await city.open('owner', { at });
  await screenOf(mina).locator('app-chat-message-item img[src*="static-map"]').click();
  await expect(mina).toHaveURL(/delivery-location/);

  const field = screenOf(ba).getByRole('textbox');
  await expect(field).toBeEnabled();
  await field.fill('Where are you?');
  await ba.keyboard.press('Enter');
  const message = screenOf(ba).locator('app-chat-message-item', { hasText: 'Where are you?' });
  // The deliverer hasn't opened the room, either.
  await expect(message).toContainText('2 Unread');

  const data = { path: '/my-addresses' };
  await tell(mina, 'PushNotifications.pushNotificationActionPerformed', { notification: { data } });
  await screenOf(mina).getByText('Office').click();
  await confirm(mina);
  await told(mina, 'Set as current address');
  await mina.goBack();
  await expect(mina).toHaveURL(/delivery-location/);
  await expect(mina.getByRole('alertdialog')).toHaveCount(0);
  await expect(message).toContainText('2 Unread');
  await mina.goBack();
  await expect(mina.getByRole('alertdialog')).toContainText('35 Thai Phien');
  await confirm(mina);
  await expect(screenOf(ba).locator('app-chat-message-item').last()).toContainText('35 Thai Phien');
  await expect(message).toContainText('1 Unread');
});

test('pictures that are long on their way ask to be sent once their room is there again, one after the other', async ({
  city,
}) => {
  city.forgive('net::ERR_FAILED POST /api/app-image-upload');
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const Camera = { chooseFromGallery: { results: [{ webPath: '/assets/icon/favicon.png' }] } };
  const page = await city.open('customer', { at: '/order', phone: { ...listening, Camera }, userAgent: android });
  const onTheirWay: Route[] = [];
  await page.route('**/app-image-upload', (route) => void onTheirWay.push(route));
  const room = screenOf(page).locator('app-user-process-order-item .card-link').first();
  const question = page.getByRole('alertdialog', { name: 'Would you like to send an image?' });

  await room.click();
  for (const count of [1, 2, 3]) {
    await press(page, 'Add a photo');
    await page.getByRole('button', { name: 'Import from album' }).click();
    await expect.poll(() => onTheirWay.length).toBe(count);
    // After a while the cover goes by itself.
    await page.locator('ion-loading').evaluate((cover: HTMLIonLoadingElement) => cover.dismiss());
  }
  await press(page, 'back');
  await expect(page).toHaveURL('/order');
  const arrived = page.waitForResponse('**/app-image-upload');
  await onTheirWay[0].continue();
  await arrived;
  await onTheirWay[1].abort();
  await page.waitForTimeout(500);
  await expect(page.locator('ion-alert, ion-toast')).toHaveCount(0);

  await room.click();
  await expect(question).toBeVisible();
  // Following a link doesn't answer the question.
  await tell(page, 'App.appUrlOpen', { url: `${city.origin}/notices` });
  await expect(page).toHaveURL('/notices');
  await expect(question).toHaveCount(0);
  await page.goBack();
  await confirm(page);
  await told(page, "The picture couldn't be sent");
  await onTheirWay[2].continue();
  await confirm(page);
  await expect(screenOf(page).locator('app-chat-message-item img[src*="upload"]')).toHaveCount(2);
  await expect(question).toHaveCount(0);
});

test('without a line at the start the app says so; after "Refresh" the back button goes where the arrow does', async ({
  city,
}) => {
  const phone = { ...atHome, Network: { addListener: null, getStatus: { connected: false, connectionType: 'none' } } };
  const page = await city.open('customer', { at: '/setting', phone, userAgent: android });
  const banner = page.getByRole('alert').filter({ hasText: 'Refresh' });
  await expect(banner).toBeVisible();
  await banner.getByRole('button').click();
  await expect(page.locator('ion-back-button')).toBeVisible();
  await expect(banner).toBeVisible();
  await pressBack(page);
  await expect(page).toHaveURL('/myinfo');
});
