import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, sleeplessShop, type TestCity } from '../testing';

let city: TestCity;
const ask = (...asked: Parameters<TestCity['ask']>) => city.ask(...asked);
const seen = async (id: number, lang = 'en') =>
  (await ask('GET', `/product-display-v2/${id}`, { headers: { locale: lang } })).body;

beforeAll(async () => {
  city = await openCity('owner', 'owner2', 'manager', 'supporter');
  sleeplessShop(city);
});

afterAll(() => city.close());

const texts = { en: 'Soup', vi: 'Canh', ja: 'スープ', zh: '汤', th: 'ซุป' };
const soup = {
  shop_id: 1,
  category_id: 100,
  name: '국',
  price: '50000',
  is_display: true,
  files: [{ uid: 'x', status: 'complete', url: '/uploads/soup.png' }],
  option_sets: [
    {
      name: '맵기',
      type: 'single',
      options: [
        { name: '매운맛', sort: 1 },
        { name: '순한맛', sort: 0 },
      ],
      translations: [],
    },
  ],
  description: '뜨거운 국',
  translations: [
    { column: 'name', ...texts },
    { column: 'description', ...texts },
  ],
};

it('shows the next customer what the owner has stored', async () => {
  const { body } = await ask('POST', '/products', { as: 'owner', body: soup });
  const { id } = body.product;
  expect(await seen(id, 'vi')).toMatchObject({
    name: 'Canh',
    price: 50_000,
    is_order: true,
    thumb_url: '/uploads/soup.png',
    option_sets: [{ name: '맵기', options: [{ name: '순한맛', price: 0 }, { name: '매운맛' }] }],
  });

  await ask('PUT', `/products/${id}/is-display`, { as: 'owner', body: { is_display: false } });
  expect((await seen(id)).is_order).toBe(false);
});

it("lets the operator's supporters help with every menu", async () => {
  const { body } = await ask('POST', '/products', { as: 'owner', body: soup });
  const path = `/products/${body.product.id}`;
  const changed = await ask('PUT', path, { as: 'supporter', body: { ...soup, price: 60_000 } });
  // The editor gets the Korean texts, also for somebody who reads English.
  expect(changed.body.product).toMatchObject({ name: '국', description: '뜨거운 국', price: 60_000 });
  expect((await ask('PUT', path, { as: 'owner2', body: soup })).status).toBe(403);
  expect((await seen(body.product.id)).price).toBe(60_000);
});

it.each([
  [{ discount_value: 40_000 }, 40_000, 20],
  [{ discount_value: null, discount: 10 }, 45_000, 10],
  [{ discount: 0, discount_except: true }, null, 0],
])('takes %o off the price', async (discounts, discount_price, discount) => {
  const { body } = await ask('POST', '/products', { as: 'owner', body: { ...soup, ...discounts } });
  expect(body.product).toMatchObject({ discount_price });
  expect(await seen(body.product.id)).toMatchObject({ discount_price, discount });
});

it.each([
  ['no name', { name: ' ' }],
  ['a discount above the price', { discount_value: 50_000 }],
  ["another shop's category", { category_id: 130 }],
])('stores nothing with %s', async (_, fault) => {
  const count = city.city.products.of(1).length;
  expect((await ask('POST', '/products', { as: 'owner', body: { ...soup, ...fault } })).status).toBe(422);
  expect(city.city.products.of(1)).toHaveLength(count);
});

it.each([
  ['', 401],
  ['owner2', 403],
  ['owner', 200],
  ['manager', 200],
])('lets "%s" keep the menu: %i', async (as, status) => {
  const asked = [
    ask('GET', '/shops/1/simple-product-page', { as }),
    ask('GET', '/products?category_id=100', { as }),
    ask('GET', '/product-categories/100', { as }),
    ask('PUT', '/product-categories/100', { as, body: { sort: 1 } }),
    ask('POST', '/product-categories', { as, body: { shop_id: 1, name: '새로운' } }),
    ask('POST', '/product-categories/100/product-display', { as, body: { is_display: true } }),
  ];
  expect(new Set((await Promise.all(asked)).map((answer) => answer.status))).toEqual(new Set([status]));
});

it('lets only managers delete for good or sign translations off', async () => {
  const [{ id }] = city.city.products.of(1);
  const body = { is_delete: true, is_translate: true };
  expect((await ask('PUT', `/products/${id}`, { as: 'owner', body })).body.product.is_delete).toBe(false);
  expect((await ask('PUT', `/product-translations/products/${id}`, { as: 'owner', body })).status).toBe(403);
  expect((await ask('PUT', `/products/${id}`, { as: 'manager', body })).body.product.is_delete).toBe(true);
  expect(await seen(id)).toMatchObject({ message: 'Not found.' });
  await ask('PUT', `/products/${id}`, { as: 'manager', body: { is_delete: false } });
});

it('finds a dish by its barcode and by its name in any language', async () => {
  const { body } = await ask('POST', '/products', { as: 'owner', body: { ...soup, sku: '8801234567893' } });
  for (const text of ['8801234567893', 'ซุป', 'canh']) {
    const found = await ask('GET', `/shops/1/simple-product-page?search_text=${text}`, { as: 'owner' });
    expect(found.body.data).toContainEqual(expect.objectContaining({ id: body.product.id, locale_name: 'Soup' }));
  }
});

it('serves a part of the menu only at its hours, and hides it whole', async () => {
  const { id, category_id } = city.city.products.of(1)[0];
  const hour = (ahead: number) => {
    const time = new Date(Date.now() + (7 + ahead) * 3_600_000).toISOString();
    return time.slice(0, 19).replace('T', ' ');
  };
  const change = (body: object) => ask('PUT', `/product-categories/${category_id}`, { as: 'owner', body });

  await change({ is_limit_time: true, sales_time_start: hour(2), sales_time_end: hour(4) });
  expect((await seen(id)).is_order).toBe(false);
  await change({ sales_time_start: hour(-1) });
  expect((await seen(id)).is_order).toBe(true);
  await change({ is_limit_time: false, is_hidden: true });
  expect(await seen(id)).toMatchObject({ message: 'Not found.' });
});
