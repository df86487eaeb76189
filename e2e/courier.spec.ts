import type { Page } from '@playwright/test';

import { expect, screenOf, test } from './city';

const agree = (page: Page) => page.getByRole('alertdialog').getByRole('button', { name: 'Confirm' }).click();

/** The driver in charge, once there is one. */
const driverOf = (page: Page) =>
  screenOf(page)
    .locator('app-ride-view details')
    .filter({ has: page.locator('a[href^="tel:+84"]') });

async function placeOrder(page: Page): Promise<void> {
  await screenOf(page).getByRole('button', { name: 'Place order' }).click();
  await agree(page);
}

test('a shop calls couriers, gets another driver, and calls one off in time', async ({ city }) => {
  test.slow();
  const scene = (name: string) => fetch(`${city.origin}/sandbox/scene/${name}`, { method: 'POST' });
  await scene('lunchtime');
  const [owner, mina] = await Promise.all([
    city.open('owner', { at: '/chats/room-new/orders/48202' }),
    city.open('customer', { at: '/chats/room-way/orders/48201' }),
  ]);
  const bar = screenOf(owner).locator('app-owner-order-actions');

  // From the shop's own deliverers to the courier, at the price that it asks.
  await bar.getByRole('button', { name: 'See more' }).click();
  await owner.getByRole('button', { name: 'Change to Lalamove delivery' }).click();
  await expect(owner.getByRole('alertdialog')).toContainText('Lalamove delivery quote : 16,000');
  await agree(owner);
  await bar.getByRole('button', { name: 'Lalamove' }).click();

  const notes = screenOf(owner).getByLabel('Driver requirements');
  await expect(screenOf(owner).getByRole('button', { name: 'Please check the required' })).toBeDisabled();
  await notes.fill('Ring twice');
  await screenOf(owner).getByRole('button', { name: 'Insulated bag' }).first().click();
  await agree(owner);
  await expect(screenOf(owner).locator('.price')).toContainText('21,000');
  await expect(notes).toHaveValue('Ring twice');
  await placeOrder(owner);

  // Whoever keeps the shop waiting for a quarter of an hour is replaced, once.
  const name = driverOf(owner).locator('summary');
  const change = driverOf(owner).getByRole('button', { name: 'Change' });
  await expect(change).toBeDisabled();
  const first = (await name.textContent()) ?? '';
  await scene('later');
  await expect(screenOf(owner).getByRole('button', { name: 'Cancel order' })).toBeDisabled();
  await change.click();
  await owner.getByRole('radio', { name: 'DRIVER LATE' }).click();
  await agree(owner);
  await expect(screenOf(owner).locator('app-ride-view')).toContainText('No driver assigned yet');
  await expect(name).not.toHaveText(first);
  await expect(change).toBeDisabled();

  // Mina's is called off, called again, and picked up: then she sees it, too.
  await owner.goto('/chats/lalamove-orders/chats/room-way/orders/48201');
  await placeOrder(owner);
  await expect(driverOf(owner)).toBeVisible();
  await screenOf(owner).getByRole('button', { name: 'Cancel order' }).click();
  await agree(owner);
  await placeOrder(owner);
  await expect(driverOf(owner)).toBeVisible();
  const strip = screenOf(mina).locator('app-delivery-progress');
  await expect(strip).not.toContainText('Pickup has been completed');
  await scene('later');
  await expect(strip).toContainText('Pickup has been completed');
});
