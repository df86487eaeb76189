import type { Page } from '@playwright/test';

import { expect, screenOf, test, told } from './city';

const field = (page: Page, name: string) => screenOf(page).getByRole('textbox', { name });
const segment = (page: Page, name: string) => screenOf(page).getByRole('tab', { name });
const save = (page: Page) => screenOf(page).getByRole('button', { name: 'Save' }).click();

test('an owner puts a dish on the menu, a customer orders it in Vietnamese, and it sells out', async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/shops/1/products' });
  await screenOf(owner).getByRole('button', { name: 'Bún chả', exact: true }).click();
  await screenOf(owner).getByRole('link', { name: 'Add menu' }).click();

  await field(owner, 'Name (Required)').fill('게살 국수');
  await save(owner);
  await told(owner, 'Please enter a price');
  await expect(field(owner, 'Price (Required)')).toBeFocused();
  await field(owner, 'Price (Required)').fill('95000');
  await field(owner, 'Discount rate').fill('150');
  await save(owner);
  await expect(field(owner, 'Discount rate')).toBeFocused();
  await field(owner, 'Discount rate').fill('0');
  const buffer = await owner.screenshot({ clip: { x: 0, y: 0, width: 60, height: 60 } });
  await screenOf(owner).locator('input[type=file]').setInputFiles({ name: 'soup.png', mimeType: 'image/png', buffer });

  await segment(owner, 'Options Settings').click();
  await screenOf(owner).getByRole('button', { name: 'Add option set' }).click();
  await field(owner, 'Name of option set').fill('양');
  // An option set needs a type: saving leads back to the tab where it is missing.
  await segment(owner, 'Basic Info').click();
  await save(owner);
  await expect(segment(owner, 'Options Settings')).toHaveAttribute('aria-selected', 'true');
  await screenOf(owner).getByRole('button', { name: 'Type' }).click();
  await owner.getByRole('button', { name: 'One choice' }).click();
  for (const [i, [name, price]] of [
    ['보통', ''],
    ['곱빼기', '15000'],
  ].entries()) {
    await screenOf(owner).getByRole('button', { name: 'Add Options' }).click();
    await field(owner, 'Option name').nth(i).fill(name);
    await field(owner, 'Additional price').nth(i).fill(price);
  }
  await save(owner);
  await expect(owner).toHaveURL(/products\/\d+$/);

  // The owner corrects the machine's translation.
  await segment(owner, 'Language').click();
  await screenOf(owner).getByRole('button', { name: 'Translation' }).first().click();
  const inVietnamese = field(owner, 'Vietnamese').first();
  await expect(inVietnamese).not.toHaveValue('');
  await inVietnamese.fill('Bún riêu cua');
  await save(owner);
  await told(owner, 'Change completed');

  const customer = await city.open('customer', { at: '/shops/1', lang: 'vi' });
  const dish = screenOf(customer).locator('app-product-cart-item').filter({ hasText: 'Bún riêu cua' });
  await expect(dish.locator('img')).toHaveAttribute('src', /uploads/);
  await dish.locator('.open').click();
  await customer.getByRole('radio', { name: '곱빼기' }).check();
  await customer.locator('app-product-modal footer .main').click();
  await expect(customer.locator('app-product-modal')).toHaveCount(0);
  await customer.goto('/cart-basic');
  const next = screenOf(customer).locator('.action-bar .main');
  await next.click();
  await expect(customer).toHaveURL('/checkout/delivery');
  await screenOf(customer).getByPlaceholder('Số nhà, tòa nhà, khách sạn').fill('Tầng 3');
  // So soon after a page has loaded, its live connection is still being made. Whoever orders then is told to try again.
  await expect(async () => {
    await next.click();
    await customer.getByRole('alertdialog').locator('button').last().click({ timeout: 10_000 });
  }).toPass();
  await expect(customer).toHaveURL('/order');

  // The list under the editor shows the new dish. One tap there, and it is sold out.
  await owner.goBack();
  await expect(owner).toHaveURL(/products\?categoryId=100$/);
  const sold = owner.waitForResponse(/is-display/);
  await screenOf(owner).getByRole('switch', { name: '게살 국수' }).click();
  await sold;
  await customer.goto('/shops/1');
  await dish.locator('.open').click();
  await expect(customer.locator('app-product-modal footer .main')).toBeDisabled();
});

test('a shop without a menu says so, and so do its dishes, also where the answer leaves it out', async ({ city }) => {
  const page = await city.open();
  await page.route(/-page\/.+\/index/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), product_categories_data: undefined } });
  });
  for (const at of ['/shops/1', '/products/1000/shop/1']) {
    await page.goto(at);
    await expect(screenOf(page).getByText("There's no information for menu")).toBeVisible();
  }
});

test('a dish that is hidden in its editor is no longer for sale on its page', async ({ city }) => {
  city.forgive('404 GET /api/product-page/…/…/index');
  const page = await city.open('owner', { at: '/products/1003/shop/1' });
  await screenOf(page).locator('a[href="/shop-manage/shops/1/products/1003"]').click();
  await screenOf(page).getByRole('switch', { name: 'Hidden' }).click();
  await save(page);
  await told(page, 'Change completed');
  await page.goBack();
  await expect(screenOf(page).getByRole('button', { name: 'Try again' })).toBeVisible();
});
