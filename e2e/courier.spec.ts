import type { Page } from '@playwright/test';

import { expect, screenOf, signIn, test, told } from './city';

const agree = (page: Page, answer = 'Confirm') =>
  page.getByRole('alertdialog').getByRole('button', { name: answer }).click();

/** The driver in charge, once there is one. */
const driverOf = (page: Page) =>
  screenOf(page)
    .locator('app-ride-view details')
    .filter({ has: page.locator('a[href^="tel:+84"]') });

async function placeOrder(page: Page): Promise<void> {
  await screenOf(page).getByRole('button', { name: 'Call a driver' }).click();
  await agree(page);
}

/** From the shop's own deliverers to the courier, at the price that it asks. */
async function goToCourier(page: Page, price: string): Promise<void> {
  const bar = screenOf(page).locator('app-owner-order-actions');
  await bar.getByRole('button', { name: 'See more' }).click();
  await page.getByRole('button', { name: 'Change to Lalamove delivery' }).click();
  await expect(page.getByRole('alertdialog')).toContainText(`Lalamove delivery quote : ${price}`);
  await agree(page);
  await bar.getByRole('button', { name: 'Lalamove' }).click();
}

/** Another phone of the shop has its own people bring the order after all. */
async function takeBack(origin: string, id: number): Promise<void> {
  const { 'tovelo:token': token } = await signIn(origin, 'owner');
  await fetch(`${origin}/api/orders/${id}/change-shop-delivery-type`, {
    method: 'PUT',
    headers: { authorization: `Bearer ${String(token)}`, 'content-type': 'application/json' },
    body: JSON.stringify({ order: { shop_delivery_type: 'app', ship_price: 0 } }),
  });
}

test('a shop calls couriers, gets another driver, and calls one off in time', async ({ city }) => {
  test.slow();
  const scene = (name: string) => fetch(`${city.origin}/sandbox/scene/${name}`, { method: 'POST' });
  await scene('lunchtime');
  const [owner, mina] = await Promise.all([
    city.open('owner', { at: '/chats/room-new/orders/48202' }),
    city.open('customer', { at: '/chats/room-way/orders/48201' }),
  ]);

  await goToCourier(owner, '16,000');

  const notes = screenOf(owner).getByLabel('Note for the driver');
  await expect(screenOf(owner).getByRole('button', { name: 'Please check the required' })).toBeDisabled();
  await notes.fill('Ring twice');
  await screenOf(owner).getByRole('button', { name: 'Insulated bag' }).first().click();
  await agree(owner);
  await expect(screenOf(owner).locator('.price')).toContainText('21,000');
  await expect(notes).toHaveValue('Ring twice');
  await placeOrder(owner);

  // A driver who keeps the shop waiting for a quarter of an hour can be replaced, once.
  const name = driverOf(owner).locator('summary');
  const change = driverOf(owner).getByRole('button', { name: 'Change' });
  await expect(change).toBeDisabled();
  const first = (await name.textContent()) ?? '';
  await scene('later');
  await expect(screenOf(owner).getByRole('button', { name: 'Cancel ride' })).toBeDisabled();
  await change.click();
  await owner.getByRole('radio', { name: 'DRIVER LATE' }).click();
  await agree(owner);
  await expect(screenOf(owner).locator('app-ride-view')).toContainText('No driver assigned yet');
  await expect(name).not.toHaveText(first);
  await expect(change).toBeDisabled();

  // The courier for Mina's order is called off, called again, and picks it up: then she sees the ride, too.
  const room = '/chats/room-way/orders/48201';
  await owner.goto(room);
  await goToCourier(owner, '16,000');
  await takeBack(city.origin, 48201);
  await placeOrder(owner);
  await told(owner, 'Somebody else has changed this meanwhile');
  await owner.goto(room);
  await goToCourier(owner, '16,000');
  await placeOrder(owner);
  await expect(driverOf(owner)).toBeVisible();
  await screenOf(owner).getByRole('button', { name: 'Cancel ride' }).click();
  await agree(owner, 'Cancel ride');
  await placeOrder(owner);
  await expect(driverOf(owner)).toBeVisible();
  const strip = screenOf(mina).locator('app-delivery-progress');
  await expect(strip).not.toContainText('Pickup has been completed');
  await scene('later');
  await expect(strip).toContainText('Pickup has been completed');
});
