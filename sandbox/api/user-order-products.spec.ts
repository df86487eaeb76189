import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'customer2');
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
});
afterAll(() => city.close());

const path = '/user-order-products/shops/1/order/products';
const ordered = async (as?: string) => (await city.ask('GET', path, { as })).body.page_data.data as { id: number }[];

it('knows what somebody has ordered in a shop, each dish once, until they forget it', async () => {
  const [mina] = city.city.people.of('customer@tovelo.test');
  const orders = city.tables.orders.of(mina.id).filter(({ shop_id, status }) => shop_id === 1 && status);
  const ids = new Set(orders.flatMap(({ items }) => items).map(({ product_id }) => product_id));
  const rows = await ordered('customer');
  expect(rows.map(({ id }) => id).sort()).toEqual([...ids].sort());
  expect(rows[0].id).toBe(orders.at(-1)!.items[0].product_id);
  expect(await ordered()).toEqual([]);

  expect((await city.ask('DELETE', path)).status).toBe(401);
  await city.ask('DELETE', path, { as: 'customer2' });
  expect(await ordered('customer')).toHaveLength(rows.length);
  await city.ask('DELETE', path, { as: 'customer' });
  expect(await ordered('customer')).toEqual([]);
});

it('has all goods of a group of which the tab shows twelve', async () => {
  const { shop_tab } = (await city.ask('GET', '/shop-tabs/361')).body;
  const [group] = shop_tab.shop_tab_groups;
  const { page_data, shop_tab_group } = (await city.ask('GET', `/shop-tab-groups/${group.id}/products?width=390`)).body;
  expect(group.products).toHaveLength(12);
  expect(page_data.total).toBeGreaterThan(12);
  expect(page_data.data.slice(0, 12)).toEqual(group.products);
  expect(shop_tab_group.name).toBe(group.name);
  expect((await city.ask('GET', '/shop-tab-groups/111/products')).status).toBe(404);
});
