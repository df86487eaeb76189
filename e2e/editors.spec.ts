import type { Locator, Page } from '@playwright/test';

import {
  type City,
  type Person,
  choose,
  confirm,
  expect,
  field,
  loseAnswer,
  press,
  screenOf,
  test,
  told,
} from './city';

const typed = (page: Page, name: string) => screenOf(page).getByRole('textbox', { name });
const tab = (page: Page, name: string) => screenOf(page).getByRole('tab', { name });

/** Somebody else at work, on another phone. */
async function colleague(city: City, person: Person) {
  const headers: Record<string, string> = { 'content-type': 'application/json' };
  const ask = async <T>(method: string, path: string, body?: object) => {
    const answer = await fetch(`${city.origin}/api${path}`, { method, headers, body: JSON.stringify(body) });
    return (await answer.json()) as T;
  };
  const { token } = await ask<{ token: string }>('POST', '/login', {
    email: `${person}@tovelo.test`,
    password: 'tovelo1234',
  });
  headers['authorization'] = `Bearer ${token}`;
  return ask;
}

test('an editor that was open for a while undoes nothing, and asks where two changed the same', async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/shops/1/products/1000' });
  const ask = await colleague(city, 'manager');
  const dish = () => ask<Record<string, unknown>>('GET', '/products/1000');
  const change = async (fields: object) => ask('PUT', '/products/1000', { ...(await dish()), ...fields });

  await typed(owner, 'Name (Required)').fill('새 국수');
  await change({ price: 61_000, is_stock: true, stock: 2 });
  await press(owner, 'Save');
  await told(owner, 'Change completed');
  expect(await dish()).toMatchObject({ name: '새 국수', price: 61_000, is_stock: true, stock: 2 });

  await typed(owner, 'Price (Required)').fill('70000');
  await change({ price: 65_000, is_display: false });
  await press(owner, 'Save');
  const question = owner.getByRole('alertdialog').last();
  await expect(question).toContainText('Somebody else has changed this meanwhile');
  await expect(question).toContainText('Price');
  expect(await dish()).toMatchObject({ price: 65_000 });
  await question.getByRole('button', { name: 'Save' }).click();
  await expect.poll(dish).toMatchObject({ price: 70_000, is_display: false });
});

test('an owner finds their lists in their language, and where they left them, with what they have just saved', async ({
  city,
}) => {
  const owner = await city.open('owner', { at: '/shop-manage/shops/1/products', lang: 'vi' });
  const dishes = screenOf(owner).locator('app-product-save-item');
  const [first, far] = [dishes.first(), dishes.nth(9)];
  const texts = await Promise.all([first, far].map((dish) => dish.locator('.cut-2').textContent()));
  const raise = async (dish: Locator, price: string) => {
    await dish.getByRole('link', { name: 'Sửa' }).click();
    await typed(owner, 'Giá (Bắt buộc)').fill(price);
    await press(owner, 'Lưu');
    await told(owner, 'Đã lưu thay đổi');
  };
  await raise(first, '61000');
  await screenOf(owner).locator('ion-back-button').click();
  await expect(first).toContainText('61,000');
  await raise(far, '62000');
  await owner.goBack();
  await expect(far).toContainText('62,000');
  await expect(far).toBeInViewport();
  expect(await Promise.all([first, far].map((dish) => dish.locator('.cut-2').textContent()))).toEqual(texts);

  await owner.goto('/shop-manage/shop-coupons');
  const voucher = screenOf(owner).getByRole('article').first().getByRole('link');
  const name = (await voucher.textContent())!;
  await voucher.click();
  await press(owner, 'Lưu');
  await told(owner, 'Đã lưu thay đổi');
  await screenOf(owner).locator('ion-back-button').click();
  await expect(voucher).toHaveText(name);
});

test('a picture arrives although its dish is read again and its tab of the editor has changed', async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/shops/1/products/1000' });
  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => (arrive = resolve));
  await owner.route('**/api/image-upload', (route) => arrived.then(() => route.continue()));
  const pictures = screenOf(owner).locator('app-image-upload img');
  await expect(pictures).toHaveCount(1);
  const buffer = await owner.screenshot({ clip: { x: 0, y: 0, width: 60, height: 60 } });
  await screenOf(owner).locator('input[type=file]').setInputFiles({ name: 'soup.png', mimeType: 'image/png', buffer });
  await expect(pictures).toHaveCount(2);

  const again = owner.waitForResponse('**/api/products/1000');
  await screenOf(owner).locator('ion-refresher').dispatchEvent('ionRefresh');
  await again;
  await tab(owner, 'Options Settings').click();
  await expect(screenOf(owner).locator('app-product-base')).toBeHidden();
  await expect(screenOf(owner).getByRole('button', { name: 'Save' })).toBeDisabled();
  arrive();
  await press(owner, 'Save');
  await told(owner, 'Change completed');
  await tab(owner, 'Basic Info').click();
  await expect(pictures).toHaveCount(2);
});

test('an option costs what its owner typed, or is not stored', async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/shops/1/products/1000' });
  await tab(owner, 'Options Settings').click();
  const price = typed(owner, 'Additional price').first();
  const sent: string[] = [];
  owner.on('request', (request) => request.method() === 'PUT' && sent.push(request.url()));
  for (const amount of ['10,5', '5k']) {
    await price.fill(amount);
    await press(owner, 'Save');
    await expect(price).toBeFocused();
  }
  await expect(owner.locator('ion-toast').last()).toContainText('Please check option setting');
  expect(sent).toEqual([]);
  await price.fill('15.000');
  await press(owner, 'Save');
  await told(owner, 'Change completed');
  await expect(price).toHaveValue('15000');
});

test('a dish is there once, although the answer to it was lost', async ({ city }) => {
  city.forgive('net::ERR_CONNECTION_RESET POST /api/products');
  const owner = await city.open('owner', { at: '/shop-manage/shops/1/products/new/category/100' });
  await typed(owner, 'Name (Required)').fill('한 번');
  await typed(owner, 'Price (Required)').fill('50000');
  await loseAnswer(owner, '**/api/products');
  await press(owner, 'Save');
  await told(owner, 'It may already be done');
  // Saves again with another price: the dish must not be there twice.
  await typed(owner, 'Price (Required)').fill('52000');
  await press(owner, 'Save');
  await expect(owner).toHaveURL(/products\/\d+$/);
  await expect(typed(owner, 'Price (Required)')).toHaveValue('52000');
  const ask = await colleague(city, 'owner');
  const found = await ask<{ data: unknown[] }>('GET', `/shops/1/simple-product-page?search_text=${encodeURI('한 번')}`);
  expect(found.data).toHaveLength(1);
});

test('an advertisement without an answer leads to what was bought', async ({ city }) => {
  city.forgive('net::ERR_CONNECTION_RESET POST /api/app-orders');
  const owner = await city.open('owner', { at: '/shop-manage/app-orders' });
  await screenOf(owner).getByRole('link', { name: 'Add' }).click();
  await choose(owner, 'Store', /Cô Ba Coffee/);
  await choose(owner, 'Advertisement items', /Highlight in lists/);
  await loseAnswer(owner, '**/api/app-orders');
  await press(owner, 'Purchase');
  await confirm(owner);
  await expect(owner).toHaveURL('/shop-manage/app-orders');
  await expect(screenOf(owner).getByRole('article').first()).toContainText('Highlight in lists');
});

test('a late answer leads nobody away, and "back" skips a form that was saved', async ({ city }) => {
  const owner = await city.open('owner', { at: '/shop-manage/shops/1/products' });
  await screenOf(owner).getByRole('button', { name: 'Bún chả', exact: true }).click();
  await screenOf(owner).getByRole('link', { name: 'Add menu' }).click();
  await typed(owner, 'Name (Required)').fill('늦은 국수');
  await typed(owner, 'Price (Required)').fill('50000');
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await owner.route('**/api/products', (route) => answered.then(() => route.continue()));
  await press(owner, 'Save');
  await expect(owner.locator('ion-loading')).toBeVisible();
  await owner.goBack();
  answer();
  await expect(screenOf(owner).getByText('늦은 국수')).toBeVisible();
  await owner.waitForTimeout(500);
  await expect(owner).toHaveURL(/\/shops\/1\/products(\?.*)?$/);

  await owner.goto('/ceo-home');
  await owner.goto('/shop-manage/shop-coupons');
  await screenOf(owner).locator('a[href="/shop-manage/shop-coupons/new"]').first().click();
  await screenOf(owner).getByLabel('Name').first().fill('Once');
  await field(owner, 'Period of use').fill('7');
  await choose(owner, 'Store', /./);
  await choose(owner, 'Amount', /20,000/);
  await press(owner, 'Save');
  await expect(owner).toHaveURL('/shop-manage/shop-coupons');
  await expect(screenOf(owner).getByText('Once', { exact: true })).toBeVisible();
  await owner.goBack();
  await expect(owner).toHaveURL('/ceo-home');
});
