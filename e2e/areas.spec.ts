import type { Page } from '@playwright/test';

import { confirm, expect, screenOf, test, told } from './city';

const areasOf = (page: Page) => screenOf(page).locator('app-area-card');

async function save(page: Page) {
  await areasOf(page).last().getByRole('button', { name: 'Save' }).click();
  await confirm(page);
  await told(page, 'saved');
  // The cover takes the focus once more as it goes.
  await expect(page.locator('ion-loading')).toHaveCount(0);
}

test('a shop begins to deliver in another town, and somebody there orders', async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/shop-sale-areas' });
  await screenOf(owner).getByLabel('Store', { exact: true }).click();
  await owner.locator('app-choice-popover').getByText('Bún Chả Cô Ba').click();
  await expect(owner).toHaveURL(/selectedShopId=1$/);
  await expect(areasOf(owner)).toHaveCount(1);

  await screenOf(owner).getByRole('button', { name: 'Add' }).click();
  await expect(areasOf(owner)).toHaveCount(2);
  const area = areasOf(owner).last();
  await area.getByLabel('Select area template').click();
  await owner.locator('app-choice-popover').getByText('Hoi An', { exact: true }).click();
  await area.getByLabel('Name', { exact: true }).fill('Old town');
  await area.getByRole('button', { name: 'Delivery fee setting' }).click();
  await area.getByLabel('Basic delivery charge').fill('45000');
  await area.getByLabel('Amount added each time').fill('0');
  await save(owner);
  await expect(area).toContainText('Pending');
  // What is left open the backend fills in, and that is nobody else's change.
  await area.getByRole('button', { name: 'Other settings' }).click();
  for (const least of ['85000', '', '90000']) {
    await area.getByLabel('Minimum', { exact: true }).fill(least);
    await save(owner);
  }
  await expect(area.getByRole('button', { name: 'Save' })).toBeDisabled();

  const manager = await city.open('manager', { at: '/shop-manage/shop-sale-areas?selectedShopId=1' });
  await expect(areasOf(manager)).toHaveCount(2);
  const asked = areasOf(manager).last();
  await expect(asked.getByLabel('Name', { exact: true })).toHaveValue('Old town');
  await asked.getByRole('switch', { name: 'Approved' }).click();
  await asked.getByLabel('Business start').click();
  // The time that the wheel shows counts, even if nobody turns it.
  await expect(asked.getByLabel('Business start')).toContainText('00:00');
  // On a busy machine the wheel may stop on its way.
  await expect(async () => {
    await manager.locator('app-time-popover').getByRole('button', { name: '08', exact: true }).first().click();
    await expect(asked.getByLabel('Business start')).toContainText('08:', { timeout: 2000 });
  }).toPass();
  await manager.keyboard.press('Escape');
  await save(manager);

  const geolocation = { latitude: 15.8799, longitude: 108.3299 };
  const customer = await city.open('customer', { at: '/shops/1', geolocation });
  const dish = screenOf(customer).locator('app-product-cart-item').filter({ hasText: 'Extra grilled pork' });
  await dish.getByRole('button', { name: 'Add to cart' }).click();
  await dish.getByRole('button', { name: 'One more' }).click();
  await expect(dish.locator('app-button-quantity')).toContainText('2');
  await customer.goto('/cart-basic');
  const button = screenOf(customer).locator('.action-bar .main');
  await button.click();
  await expect(customer).toHaveURL('/checkout/delivery');
  // Two plates of 45,000, and 45,000 for the delivery.
  await expect(button).toContainText('135,000');
  await screenOf(customer).getByPlaceholder('Detailed address').fill('Gate');
  // Just after the start the app may not be connected yet, and says so: people tap again.
  await expect(async () => {
    await button.click();
    await expect(customer.getByRole('alertdialog')).toBeVisible({ timeout: 3000 });
  }).toPass();
  await confirm(customer);
  await expect(customer).toHaveURL('/order');
});
