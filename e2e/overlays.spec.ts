import type { WebSocketRoute } from '@playwright/test';

import { confirm, expect, field, press, screenOf, test, told } from './city';

test('a late answer closes its own window, and none that was opened since', async ({ city }) => {
  const page = await city.open('customer', { at: '/profile' });
  let arrive = () => {};
  const late = new Promise<void>((resolve) => (arrive = resolve));
  await page.route(/api\/users/, async (route) => {
    if (route.request().method() !== 'GET') await late;
    await route.continue();
  });

  await screenOf(page).getByRole('button', { name: 'Mina' }).click();
  await field(page, 'Name').fill('Mina K.');
  await press(page, 'Confirm');
  await confirm(page);
  await press(page, 'Close');
  await screenOf(page)
    .getByRole('button', { name: /password/i })
    .click();
  const passwords = page.locator('app-password-edit-modal');
  await expect(passwords).toBeVisible();
  const answered = page.waitForResponse(/api\/users/);
  arrive();
  await answered;
  await page.waitForTimeout(500);
  await expect(passwords).toBeVisible();
});

for (const [what, tapped, kind, way] of [
  ['a hint', ':is(app-shop-sales-item, app-shop-default-profile-item) [aria-label="Help"]', 'ion-popover', 'back'],
  ['a dish', ':is(app-product-item, app-product-cart-image-item)', 'ion-modal', 'back'],
  ['a dish', ':is(app-product-item, app-product-cart-image-item)', 'ion-modal', 'on'],
])
  test(`${what} that arrives late stays away from the page to which people have gone ${way}`, async ({ city }) => {
    const page = await city.open('customer', { at: '/category-shops?id=1' });
    await screenOf(page).getByText('Bún Chả Cô Ba').first().click();
    const opener = page.locator(`app-shop ${tapped}`).first();
    const reviews = page.locator('app-shop a[href="/shops/1/reviews"]').first();
    // The next page has been open before, and needs no code any more.
    await reviews.click();
    await expect(page).toHaveURL('/shops/1/reviews');
    await page.goBack();
    await opener.waitFor();
    let arrive = () => {};
    const late = new Promise<void>((resolve) => (arrive = resolve));
    await page.route('**/*.js', (route) => late.then(() => route.continue()));
    const code = page.waitForResponse('**/*.js');
    await opener.click();
    await (way === 'back' ? page.goBack() : reviews.click());
    await expect(page).toHaveURL(way === 'back' ? /category-shops/ : '/shops/1/reviews');
    arrive();
    await code;
    await page.waitForTimeout(700);
    await expect(page.locator(kind)).toHaveCount(0);
  });

test('a notification that leads to a page beneath keeps what is being written', async ({ city }) => {
  const page = await city.open('customer');
  const listening = new Promise<WebSocketRoute>((resolve) => {
    void page.routeWebSocket('**/sandbox/push*', resolve);
  });
  await page.goto('/shops/1');
  for (const next of ['/shops/1/reviews', '/users/'])
    await screenOf(page).locator(`a[href^="${next}"]`).first().click();
  await press(page, 'Report');
  const report = page.locator('ion-modal').getByRole('textbox');
  await report.fill('Not a review');
  const push = { notification: { title: 'Bún Chả Cô Ba', body: 'Two for one' }, data: { path: '/shops/1' } };
  (await listening).send(JSON.stringify(push));
  await page.locator('ion-toast').getByRole('button', { name: 'Open' }).click();
  await expect(page).toHaveURL('/shops/1');
  await page.waitForTimeout(700);
  await expect(report).toHaveValue('Not a review');
});

test('"back" leads to the site before only once nothing lies over the shop', async ({ city }) => {
  const page = await city.open('customer');
  const blog = { contentType: 'text/html', body: `<a href="${city.origin}/shops/1">The best noodles</a>` };
  await page.route('http://blog.test/', (route) => route.fulfill(blog));
  await page.goto('http://blog.test/');
  await page.getByRole('link').click();
  await screenOf(page).locator('app-product-item, app-product-cart-image-item').first().click();
  await screenOf(page).locator('app-product-comments button').first().click();
  const windows = page.locator('ion-modal');
  await expect(windows).toHaveCount(2);
  for (const left of [1, 0]) {
    await Promise.race([page.goBack(), expect(windows).toHaveCount(left)]);
    await expect(windows).toHaveCount(left);
    await expect(page).toHaveURL('/shops/1');
  }
  await page.goBack();
  await expect(page).toHaveURL('http://blog.test/');
});

test('what a modal covers takes no focus', async ({ city }) => {
  const page = await city.open('customer', { at: '/shops/1' });
  await screenOf(page).locator('app-product-item, app-product-cart-image-item').first().click();
  await screenOf(page).locator('app-product-comments button').first().click();
  await screenOf(page).locator('app-image-item img').first().click();
  const viewer = page.locator('app-photo-views-modal');
  await expect(viewer).toBeVisible();
  await page.locator('ion-modal.modal-sheet').evaluate((sheet: HTMLElement) => sheet.focus());
  await expect(viewer).toBeVisible();
});

test('a sheet stands on the keyboard, with its field above its buttons', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const page = await city.open('owner', { at: '/chats/room-pot/orders/48203', viewport: { width: 360, height: 640 } });
  const sheet = page.locator('app-order-cancel-modal');
  const keyboardLeaves = (height: number) =>
    page.evaluate((value) => {
      Object.defineProperty(visualViewport, 'height', { value, configurable: true });
      visualViewport!.dispatchEvent(new Event('resize'));
    }, height);
  const ends = async (part: string) => {
    const { y, height } = (await sheet.locator(part).boundingBox())!;
    return Math.round(y + height);
  };
  const cancel = screenOf(page).locator('app-owner-order-actions').getByRole('button', { name: 'Cancel order' });
  await expect(cancel).toBeEnabled();
  // The keyboard is up already, from a message.
  await keyboardLeaves(350);
  await cancel.click();
  await expect(sheet.getByRole('textbox')).toBeFocused();
  await expect.poll(() => ends('footer')).toBeLessThanOrEqual(350);
  await keyboardLeaves(290);
  await expect.poll(() => ends('footer')).toBeLessThanOrEqual(290);
  expect(await ends('textarea')).toBeLessThanOrEqual((await ends('footer')) - 52);
});

test('signing in without an answer says so, once', async ({ city }) => {
  city.forgive('502 POST /api/login');
  const page = await city.open(undefined, { at: '/session/login' });
  await field(page, 'E-mail').fill('customer@tovelo.test');
  await field(page, 'Password').fill('tovelo1234');
  const failures = [
    { status: 200, contentType: 'text/html', body: '<!doctype html><h1>Hotel Wi-Fi</h1>' },
    { status: 502, contentType: 'text/html', body: '<h1>Bad Gateway</h1>' },
  ];
  for (const answer of failures) {
    await page.route('**/api/login', (route) => route.fulfill(answer), { times: 1 });
    await press(page, 'Sign in');
    await told(page, 'The network is not good');
    await expect(page.locator('ion-toast')).toHaveCount(1);
    await expect(page.locator('ion-toast')).toHaveCount(0);
  }
  await press(page, 'Sign in');
  await expect(page).toHaveURL('/myinfo');
});

test('the keyboard focus keeps its place after each step, and on return to the page', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const owner = await city.open('owner', { at: '/order' });
  const card = screenOf(owner).locator('app-owner-order-item').filter({ hasText: '#48203' });
  await card.locator('.button.main').focus({ timeout: 60_000 });
  const step = async () => {
    await owner.keyboard.press('Enter');
    const question = owner.getByRole('alertdialog');
    // It takes the focus once it has appeared.
    await expect(question).toBeFocused();
    await question.getByRole('button', { name: 'Confirm' }).press('Enter');
    await expect(owner.locator('ion-alert, ion-loading')).toHaveCount(0);
  };
  await step();
  await expect(card.locator('.button.main')).toBeFocused();
  await card.locator('.card-link').press('Enter');
  await expect(owner).toHaveURL(/chats/);
  await owner.goBack();
  await expect(card.locator('.card-link')).toBeFocused();

  // With the last step the order's card disappears.
  await card.locator('.button.main').focus();
  await step();
  await expect(card).toHaveCount(0);
  await expect(screenOf(owner).locator('app-owner-order-item :focus')).toHaveCount(1);
});
