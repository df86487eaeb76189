import type { WebSocketRoute } from '@playwright/test';

import { confirm, expect, screenOf, test, told } from './city';

test('somebody without a position is asked for an address, and then sees shops', async ({ city }) => {
  const page = await city.open(undefined, { at: '/category-shops', permissions: [] });
  const screen = screenOf(page);
  await expect(screen.getByRole('heading', { name: 'Please select an address' })).toBeVisible();
  // Without an address the app doesn't even ask for shops, whatever the category.
  const answered = page.waitForResponse('**/api/radius-shops-v4*', { timeout: 1000 }).catch(() => undefined);
  await screen.getByRole('tab', { name: 'Noodles' }).click();
  expect(await answered).toBeUndefined();
  await screen.getByRole('button', { name: 'Da Nang' }).click();
  await expect(screen.locator('app-shop-item').first()).toBeVisible();
});

test('dishes are found by price, a shop is liked and unliked, and an event gives a voucher', async ({ city }) => {
  const page = await city.open('worker', { at: '/menu-products?filterPrice=8000' });
  const screen = screenOf(page);
  const dishes = screen.locator('app-product-item');
  await expect(dishes.first()).toBeVisible();
  await expect(dishes.filter({ hasText: 'Pork belly for two' })).toHaveCount(0);
  await screen.getByRole('button', { name: 'Menu price' }).click();
  await page.getByRole('radio', { name: 'All' }).click();
  await expect(dishes.filter({ hasText: 'Pork belly for two' }).first()).toBeVisible();

  await page.goto('/shops/1');
  await screen.getByRole('button', { name: 'Favorite' }).click();
  await expect(screen.getByRole('button', { name: 'Favorite' })).toHaveAttribute('aria-pressed', 'true');
  await page.goto('/likes');
  await expect(screen.locator('app-shop-item')).toContainText('Bún Chả Cô Ba');
  await screen.getByRole('button', { name: 'Delete' }).click();
  await expect(screen.getByRole('heading', { name: 'No favorite store' })).toBeVisible();

  await page.goto('/promotions');
  await screen.getByRole('link', { name: /off your first order/ }).click();
  await screen.getByRole('button', { name: 'Get the voucher' }).click();
  await expect(page.locator('ion-toast')).toContainText('The voucher is yours');
});

test('the backend decides whether a visitor gets what an event gives', async ({ city }) => {
  city.forgive('401 POST /api/promotions/…/desc-buttons/…/action');
  const page = await city.open(undefined, { at: '/promotions/2' });
  const take = screenOf(page).getByRole('button', { name: 'Get the voucher' });
  await page.route('**/desc-buttons/*/action', (route) => route.fulfill({ json: {} }), { times: 1 });
  await take.click();
  await told(page, 'The voucher is yours');
  await take.click();
  await told(page, 'Please sign in first');
  await expect(page).toHaveURL('/session/login');
});

test('the arrow of a page is a step back, and people find the list as they left it', async ({ city }) => {
  const page = await city.open('customer');
  const screen = screenOf(page);
  await screen.getByText('Noodles').first().click();
  for (const place of [0, 1]) {
    await screen.locator('app-shop-item').nth(place).click();
    await expect(page).toHaveURL(/shops\/\d/);
    await screen.locator('ion-back-button').first().click();
    await expect(page).toHaveURL(/category-shops/);
  }
  await page.goBack();
  await expect(page).toHaveURL('/');

  await page.goForward();
  const offers = screen.getByRole('button', { name: 'Event' });
  await offers.click();
  await page.goForward();
  await expect(page).toHaveURL(/shops\/\d/);
  await page.goBack();
  await expect(offers).toHaveAttribute('aria-pressed', 'true');
});

test('the arrow of a search leads to the list before it, though an older search lies beneath', async ({ city }) => {
  const page = await city.open('customer');
  const listening = new Promise<WebSocketRoute>((resolve) => {
    void page.routeWebSocket('**/sandbox/push*', resolve);
  });
  await page.goto('/');
  const search = screenOf(page).locator('a[href^="/integrated-search"]').first();
  await search.click();
  await expect(page).toHaveURL(/searchType=1/);
  const push = { notification: { title: 'Lunch', body: 'Two for one' }, data: { path: '/category-shops' } };
  (await listening).send(JSON.stringify(push));
  await page.locator('ion-toast').getByRole('button', { name: 'Open' }).click();
  await expect(page).toHaveURL('/category-shops');
  await search.click();
  await expect(page).toHaveURL(/searchType=2/);
  await screenOf(page).locator('ion-back-button').first().click();
  await expect(page).toHaveURL('/category-shops');
});

test('"back" passes no page that was left, and a second tap on "Home" costs nothing', async ({ city }) => {
  const page = await city.open('customer', { at: '/order' });
  const screen = screenOf(page);
  const tabs = page.locator('ion-tab-button');
  await tabs.first().click();
  await expect(page).toHaveURL('/');
  await tabs.filter({ hasText: 'Order' }).click();
  await expect(page).toHaveURL('/order');
  await page.goBack();
  await expect(page).toHaveURL('/');
  await tabs.first().click();
  const shop = screen.locator('a[href="/shops/23"]').last();
  await shop.click();
  // Round about to the same shop.
  await screen.locator('a[href="/shops/23/reviews"]').first().click();
  await screen.locator('a[href^="/users/"]').first().click();
  await screen.locator('a[href="/shops/23"]').first().click();
  await expect(page).toHaveURL('/shops/23');
  await page.goBack();
  await expect(page).toHaveURL('/');
  await expect(shop).toBeInViewport();
});

test('Home is as people left it, also after an order', async ({ city }) => {
  const page = await city.open('customer');
  const screen = screenOf(page);
  // Far down in the list.
  const shop = screen.locator('a[href="/shops/23"]').last();
  await shop.click();
  const more = screen.locator('app-product-cart-item', { hasText: 'Scallops' }).locator('.corner button').last();
  for (const count of ['1', '2']) {
    await more.click();
    await expect(screen.locator('app-shop-footer .count')).toHaveText(count);
  }
  await screen.locator('app-shop-footer .action-bar').click();
  await screen.locator('.types label', { hasText: 'Pick-up' }).click();
  for (const url of [/checkout/, '/order']) {
    await screen.locator('.action-bar .main:enabled').click();
    if (url === '/order') await confirm(page);
    await expect(page).toHaveURL(url);
  }
  await page.locator('ion-tab-button').first().click();
  await expect(page).toHaveURL('/');
  await expect(shop).toBeInViewport();
});
