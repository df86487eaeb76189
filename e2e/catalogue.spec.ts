import type { Page } from '@playwright/test';

import { choose, confirm, expect, field, screenOf, test, told } from './city';

const segment = (page: Page, name: string) => screenOf(page).getByRole('tab', { name });

async function save(page: Page) {
  await screenOf(page).getByRole('button', { name: 'Save' }).click();
  await confirm(page);
}

const today = new Intl.DateTimeFormat('en', { weekday: 'long', timeZone: 'Asia/Ho_Chi_Minh' }).format(new Date());

test('a newcomer opens a shop with hours and a weekly holiday, and customers see it', async ({ city }) => {
  const owner = await city.open('customer2', { at: '/shop-manage/shops' });
  await screenOf(owner).getByRole('link', { name: 'Register my store' }).click();
  await choose(owner, 'City', 'Da Nang');
  await choose(owner, 'Category', 'Noodles');
  // Choosing the same value again must reset neither the deliveries nor the category.
  await choose(owner, 'Service', 'Restaurant');
  await choose(owner, 'City', 'Da Nang');
  await field(owner, 'Business name').fill('Bếp Linh');

  // What is missing comes into view, and nothing typed is lost.
  await save(owner);
  await expect(field(owner, 'Phone number')).toBeFocused();
  await field(owner, 'Phone number').fill('905112202');
  await screenOf(owner).getByRole('button', { name: 'Change' }).click();
  await screenOf(owner).getByRole('searchbox').fill('bach dang');
  await screenOf(owner).getByRole('searchbox').press('Enter');
  await screenOf(owner).getByRole('button', { name: 'Bach Dang, Hai Chau, Da Nang', exact: true }).click();
  await screenOf(owner).getByRole('searchbox', { name: 'Detailed address' }).fill('Ground floor');
  await screenOf(owner).getByRole('button', { name: 'Confirm' }).click();
  await expect(screenOf(owner).getByText('Ground floor, ')).toBeVisible();
  await expect(field(owner, 'Business name')).toHaveValue('Bếp Linh');
  await save(owner);
  await expect(owner).toHaveURL(/shops\/\d+$/);
  const shop = new URL(owner.url()).pathname.split('/').pop()!;

  await expect(segment(owner, 'Store information')).toHaveAttribute('aria-selected', 'true');
  await expect(screenOf(owner).getByRole('switch', { name: 'Delivery available' })).toBeChecked();
  await field(owner, 'Business start').click();
  // On a busy machine the wheel may stop on its way.
  await expect(async () => {
    await owner.locator('app-time-popover').getByRole('button', { name: '8', exact: true }).click();
    await expect(field(owner, 'Business start')).toHaveText('08:00 AM', { timeout: 2000 });
  }).toPass();
  await owner.keyboard.press('Escape');
  // Once it has gone, the page goes back to its field.
  await expect(owner.locator('app-time-popover')).toHaveCount(0);
  await choose(owner, 'Weekly days off', today);
  await save(owner);
  await told(owner, 'Change completed');
  // "Back" skips the form of the new shop.
  await screenOf(owner).getByRole('button', { name: 'back' }).click();
  await expect(owner).toHaveURL('/shop-manage/shops');
  await expect(screenOf(owner).getByRole('link', { name: 'Bếp Linh' })).toContainText('Approval required');

  const customer = await city.open('customer');
  const row = screenOf(customer).locator(`a[href="/shops/${shop}"]`);
  await customer.goto('/category-shops?shop_category_id=1');
  await expect(screenOf(customer).locator('app-shop-item').first()).toBeVisible();
  await expect(row).toHaveCount(0);

  const manager = await city.open('manager', { at: `/shop-manage/shops/${shop}` });
  await segment(manager, 'Manager').click();
  await screenOf(manager).getByRole('switch', { name: 'Approved' }).click();
  await save(manager);
  await told(manager, 'Change completed');

  await customer.goto(`/shops/${shop}`);
  await expect(screenOf(customer).getByRole('heading', { name: 'Bếp Linh' }).first()).toBeVisible();
  await expect(screenOf(customer).getByText('Day off').first()).toBeVisible();
  await customer.goto(`/shops/${shop}/details`);
  await expect(screenOf(customer).getByText('08:00').first()).toBeVisible();
});
