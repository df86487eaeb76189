import type { Route } from '@playwright/test';

import { expect, screenOf, test, told } from './city';

test('an owner looks after a customer on a bad line, and nobody else does', async ({ city }) => {
  city.forgive('403 GET /api/shop-customers/…');
  const owner = await city.open('owner', { at: '/shop-manage/shop-customers' });
  await screenOf(owner).getByRole('searchbox').fill('mina');
  await screenOf(owner).getByRole('searchbox').press('Enter');
  await expect(owner).toHaveURL(/searchText=mina$/);
  const row = screenOf(owner).getByRole('link', { name: /Mina Park Bún Chả/ });
  await row.click();
  await expect(owner).toHaveURL(/shop-customers\/\d+$/);
  const page = new URL(owner.url()).pathname;

  await screenOf(owner).getByRole('button', { name: 'Change' }).click();
  await screenOf(owner).getByRole('textbox').fill('Rings twice');
  const block = screenOf(owner).getByRole('switch', { name: 'Blocked from ordering' });
  let failures = 0;
  owner.on('requestfailed', (request) => void (failures += Number(request.url().includes('/api/shop-customers/'))));
  await owner.context().setOffline(true);
  await block.click();
  // The note and the switch are saved one after the other, and each is looked up once it has failed.
  await expect.poll(() => failures).toBe(4);
  await expect(block).toBeChecked({ checked: false });
  await expect(screenOf(owner).getByRole('textbox')).toHaveValue('Rings twice');
  await owner.context().setOffline(false);
  await screenOf(owner).getByRole('textbox').focus();
  // On a phone the second tap comes before the first is answered.
  const answer = async (route: Route) => {
    await new Promise((resolve) => setTimeout(resolve, 500));
    await route.continue();
  };
  await owner.route('**/api/shop-customers/**', answer, { times: 1 });
  await block.dblclick();
  await told(owner, "This customer can't order any more");
  await expect(block).toBeChecked();
  await expect(screenOf(owner).getByText('Rings twice')).toBeVisible();
  await owner.goBack();
  await expect(row).toContainText('Blocked from ordering');
  await row.click();

  const customer = await city.open('customer', { at: '/shops/1' });
  const dish = screenOf(customer).locator('app-product-cart-item').filter({ hasText: 'Extra grilled pork' });
  await dish.getByRole('button', { name: 'Add to cart' }).click();
  await expect(dish.locator('app-button-quantity')).toBeVisible();
  await customer.goto('/cart-basic');
  const refusal = screenOf(customer).getByText(/can't take your order/);
  await expect(refusal).toBeVisible();

  await block.click();
  await told(owner, 'This customer can order again');
  await customer.reload();
  await expect(screenOf(customer).locator('.action-bar .main')).toBeVisible();
  await expect(refusal).toHaveCount(0);

  await screenOf(owner).getByRole('button', { name: 'Send a voucher' }).click();
  await expect(owner).toHaveURL('/shop-manage/send-coupon/shops/1/users/1');
  await owner.goBack();
  await owner.goBack();
  await expect(row).not.toContainText('Blocked from ordering');

  const stranger = await city.open('owner2', { at: page });
  await expect(screenOf(stranger).getByText('This could not be loaded')).toBeVisible();
  await expect(screenOf(stranger).getByText('Rings twice')).toHaveCount(0);
});
