import type { Page } from '@playwright/test';

import { type City, type Person, confirm, expect, screenOf, signIn, test } from './city';

/** The customer's cart holds so many plates of grilled pork, at 45,000 each. */
async function withPork(city: City, plates: number, customer: Person = 'customer', phone = {}): Promise<Page> {
  const page = await city.open(customer, { at: '/shops/1', ...phone });
  const dish = screenOf(page).locator('app-product-cart-item').filter({ hasText: 'Extra grilled pork' });
  await dish.getByRole('button', { name: 'Add to cart' }).click();
  for (let i = 1; i < plates; i++) await dish.getByRole('button', { name: 'One more' }).click();
  await expect(dish.locator('app-button-quantity')).toContainText(String(plates));
  await page.goto('/cart-basic');
  return page;
}

const button = (page: Page) => screenOf(page).locator('.action-bar .main');

async function order(page: Page): Promise<void> {
  await button(page).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();
}

/** What the shop sees of the order that came last. */
async function atShop(city: City) {
  const owner = await city.open('owner', { at: '/order' });
  return screenOf(owner).locator('app-owner-order-item').first();
}

test('a delivery paid in cash, with a voucher and points', async ({ city }) => {
  const page = await withPork(city, 5);
  const screen = screenOf(page);
  await button(page).click();
  await expect(page).toHaveURL('/checkout/delivery');
  // 225,000, a tenth off, and 15,000 for the way.
  await expect(button(page)).toContainText('217,500');
  // What was typed is still there after a look at the cart.
  const door = screen.getByPlaceholder('Detailed address');
  const place = 'https://maps.app.goo.gl/Xy7Kq2LmNp8RsTuV9';
  await door.fill(place);
  const request = screen.getByPlaceholder('Requests (optional)');
  await request.fill('No onions');
  await screen.getByRole('button', { name: 'back' }).click();
  await expect(page).toHaveURL('/cart-basic');
  await button(page).click();
  await expect(door).toHaveValue(place);
  await expect(request).toHaveValue('No onions');

  await screen.getByRole('button', { name: /^Voucher/ }).click();
  await page.locator('app-checkout-coupon-modal .rows button').filter({ hasText: 'First order voucher' }).click();
  await expect(button(page)).toContainText('167,500');
  await screen.getByRole('button', { name: /^Points/ }).click();
  await page.locator('app-checkout-point-modal .rows button').filter({ hasText: '5,000' }).first().click();
  await expect(button(page)).toContainText('162,500');

  await order(page);
  await expect(page).toHaveURL('/order');
  await expect(screen.locator('app-user-process-order-item')).toHaveCount(1);
  const card = await atShop(city);
  await expect(card).toContainText('162,500');
  await expect(card).toContainText(place);
  await expect(card.getByRole('link', { name: 'Call' })).toBeInViewport({ ratio: 1 });
  // What was spent is gone, and so is the cart.
  await page.goto('/cart-basic');
  await expect(screen.getByText('Cart is empty')).toBeVisible();
});

test('a pick-up paid by card, refused first', async ({ city }) => {
  city.forgive('422 POST /api/payments/one-pay');
  // Somebody who has no card with us yet.
  const page = await withPork(city, 2, 'customer2');
  const screen = screenOf(page);
  await screen.getByText('Pick-up').click();
  await button(page).click();
  await expect(page).toHaveURL('/checkout/packing');
  const amount = '85,000';

  for (const card of ['is declined', 'pays']) {
    await screen.getByRole('radio', { name: 'Pay online' }).check();
    await expect(button(page)).toContainText(amount);
    await order(page);
    await page.getByRole('radio', { name: card }).check();
    await page.getByRole('button', { name: `Pay ${amount}` }).click();
    if (card === 'is declined') await expect(page).toHaveURL('/checkout/packing');
  }
  await expect(page).toHaveURL('/order');
  await expect(screen.locator('app-user-process-order-item')).toHaveCount(1);
  await expect(await atShop(city)).toContainText(amount);
});

test('an office that lets no sockets through orders lunch, and sees what the shop says', async ({ city }) => {
  const page = await withPork(city, 2);
  await page.routeWebSocket(/\.ws\?/, () => {});
  await page.reload();
  const screen = screenOf(page);
  await screen.getByText('Pick-up').click();
  await button(page).click();
  const cloud = screen.getByRole('button', { name: 'Disconnected' });
  await cloud.waitFor();
  await expect(cloud).toHaveCount(0);
  await order(page);

  const card = await atShop(city);
  await card.locator('.button.main').click();
  await confirm(card.page());
  await expect(screen.locator('app-user-process-order-item')).toContainText('Order confirmed');
});

test('a table for tomorrow', async ({ city }) => {
  const page = await withPork(city, 2);
  const screen = screenOf(page);
  await screen.getByText('Booking').click();
  await button(page).click();
  await expect(page).toHaveURL('/checkout/reservation');
  const when = screen.getByRole('button', { name: /Reservation date/ });
  await expect(when).toContainText('Now');
  await when.click();

  const wheel = page.locator('app-reservation-modal');
  const options = (column: number) =>
    wheel.locator('ion-picker-column').nth(column).locator('ion-picker-column-option');
  const day = options(0).nth(1);
  const name = (await day.textContent())!.trim();
  await expect(async () => {
    await day.click();
    // On a busy machine the wheel may turn back after a tap.
    await expect(day).toHaveClass(/active/, { timeout: 3000 });
  }).toPass();
  await wheel.getByRole('button', { name: 'Select' }).click();
  await expect(when).not.toContainText('Now');

  await order(page);
  await expect(page).toHaveURL('/order');
  const [, date] = /(\d+)$/.exec(name)!;
  await expect(await atShop(city)).toContainText(new RegExp(`-0?${date} `));
});

test('a booking is for the same time on phones everywhere', async ({ city }) => {
  const page = await withPork(city, 2, 'customer', { timezoneId: 'America/New_York' });
  const screen = screenOf(page);
  await screen.getByText('Booking').click();
  await button(page).click();
  await screen.getByRole('button', { name: /Reservation date/ }).click();
  const wheel = page.locator('app-reservation-modal');
  await expect(wheel).toContainText('Local time of the store');
  await wheel.getByRole('button', { name: 'Select' }).click();
  await order(page);
  const time = screen.locator('app-user-process-order-item .times b');
  const [, month, day, clock] = /^(\d+)-(\d+) (\d+:\d+)$/.exec((await time.textContent())!)!;
  const hours = (Date.parse(`${new Date().getFullYear()}-${month}-${day} ${clock} GMT+7`) - Date.now()) / 3_600_000;
  expect(((hours % 8760) + 8760) % 8760).toBeLessThan(30);

  const owner = await city.open('owner', { at: '/order', timezoneId: 'Asia/Seoul' });
  const card = screenOf(owner).locator('app-owner-order-item').first();
  const booked = `${month}-${day} ${clock}`;
  await expect(card).toContainText(booked);
  await card.locator('.card-link').click();
  await screenOf(owner).locator('app-owner-order-actions').getByRole('button', { name: 'See more' }).click();
  await owner.locator('app-more-modal').getByRole('button', { name: 'Change reservation' }).click();
  await owner.locator('app-reservation-date-modal').getByRole('button', { name: 'Select' }).click();
  await confirm(owner);
  await expect(screenOf(owner).locator('app-chat-noti-message-item').last()).toContainText(
    `${month}-${day} ${clock.padStart(5, '0')}`,
  );
  await expect(time).toHaveText(booked);
});

test('another address keeps the voucher and the requests', async ({ city }) => {
  const page = await withPork(city, 5);
  const screen = screenOf(page);
  await button(page).click();
  await screen.getByPlaceholder('Requests (optional)').fill('No onions');
  const voucher = screen.getByRole('button', { name: /^Voucher/ });
  await voucher.click();
  await page.locator('app-checkout-coupon-modal .rows button').filter({ hasText: 'First order voucher' }).click();
  await expect(button(page)).toContainText('167,500');

  await screen.getByText('Change', { exact: true }).first().click();
  await screen.getByRole('button', { name: 'Office' }).click();
  await expect(page).toHaveURL('/checkout/delivery');
  await expect(screen.getByText('35 Thai Phien')).toBeVisible();
  await expect(button(page)).not.toContainText('167,500');
  await expect(voucher).toContainText('First order voucher');
  await expect(screen.getByPlaceholder('Requests (optional)')).toHaveValue('No onions');
  await button(page).click();
  await expect(page.getByRole('alertdialog')).toContainText('Now');
});

test('a chosen card is in sight although the checkout was loaded under another page', async ({ city }) => {
  const { 'tovelo:token': token } = await signIn(city.origin, 'owner');
  // The first payment method is chosen beforehand.
  await fetch(`${city.origin}/api/shops/1`, {
    method: 'PUT',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${token as string}` },
    body: JSON.stringify({ payment_methods: 'online-card,meet-cash' }),
  });
  const page = await withPork(city, 5, 'customer', { permissions: [] });
  const screen = screenOf(page);
  await button(page).click();
  await screen.getByText('Change', { exact: true }).first().click();
  await screen.getByRole('button', { name: 'My address' }).click();
  await expect(screen.getByRole('link', { name: 'Add new address' })).toBeVisible();
  const filled = page.waitForResponse('**/checkout-info');
  await screen.getByRole('button', { name: 'Office' }).first().click();
  await confirm(page);
  await filled;
  const back = screen.getByRole('button', { name: 'back' });
  await back.click();
  // A page that is still leaving has an arrow, too.
  await expect(page.getByRole('link', { name: 'Add new address' })).toHaveCount(0);
  // At once it would be a double tap, which leads back only once.
  await page.waitForTimeout(500);
  await back.click();
  await expect(page).toHaveURL('/checkout/delivery');
  const chosen = screen.locator('app-checkout-payment').getByRole('button', { pressed: true });
  await chosen.scrollIntoViewIfNeeded();
  await expect(chosen).toHaveAccessibleName(/0001$/);
  await expect(screen.locator('app-card-design').first()).toBeInViewport();
});

test('a card that asks for a code is added where the browser has kept the app', async ({ city }) => {
  const page = await city.open('customer', { at: '/my-payments', serviceWorkers: 'allow' });
  await page.waitForFunction(() => !!navigator.serviceWorker.controller);
  await screenOf(page).getByRole('button', { name: 'Add card' }).click();
  await page.getByRole('button', { name: 'International Card' }).click();
  await page.getByLabel('asks for a code first').check();
  await page.getByRole('button', { name: 'Pay' }).click();
  await page.getByLabel('Code').fill('123456');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByRole('button', { name: '5200 00xx' })).toBeVisible();
});

test('a second tap on “Confirm” reaches nothing beneath the question', async ({ city }) => {
  const page = await withPork(city, 5);
  await button(page).click();
  const screen = screenOf(page);
  await screen.getByPlaceholder('Detailed address').fill('2F');
  const cash = screen.getByRole('radio', { name: 'Pay by cash', includeHidden: true });
  await cash.check();
  const other = screen.getByText('Pay online', { exact: true });
  await button(page).click();
  const answer = page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' });
  await expect(answer).toBeInViewport();
  const at = (await answer.boundingBox())!;
  const [x, y] = [at.x + at.width / 2, at.y + at.height / 2];
  const beneath = (await other.boundingBox())!;
  await screen.locator('ion-content').evaluate(
    async (content, by) => {
      const { getScrollElement } = content as HTMLElement & { getScrollElement(): Promise<HTMLElement> };
      (await getScrollElement.call(content)).scrollBy(0, by);
    },
    beneath.y + beneath.height / 2 - y,
  );
  let isCash = false;
  await page.route('**/place-order-v2', async (route) => {
    isCash = (route.request().postDataJSON() as { payment_method: string }).payment_method === 'meet-cash';
    isCash &&= await cash.isChecked();
    await route.continue();
  });
  await answer.click();
  await page.mouse.click(x, y);
  await expect(page).toHaveURL('/order');
  expect(isCash).toBe(true);
});
