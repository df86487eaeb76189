import { afterAll, beforeAll, expect, it } from 'vitest';

import { isInside, soldAt } from '../city/sale-areas';
import { openCity, sleeplessShop, wish, type TestCity } from '../testing';

let city: TestCity;
const ask = (...asked: Parameters<TestCity['ask']>) => city.ask(...asked);

beforeAll(async () => {
  city = await openCity('owner', 'owner2', 'manager', 'customer');
  sleeplessShop(city);
});

afterAll(() => city.close());

const oldTown = { lat: 15.8799, lng: 108.3299 };
const corners = [
  { lat: 0, lng: 0 },
  { lat: 0, lng: 4 },
  { lat: 4, lng: 4 },
  { lat: 1, lng: 2 },
];

it.each([
  [{ lat: 0.5, lng: 2 }, true],
  [{ lat: 2, lng: 2 }, false],
  [{ lat: 2, lng: 3.5 }, true],
  [{ lat: 2, lng: -1 }, false],
])('knows whether %o lies within a border', (point, inside) => {
  expect(isInside(point, corners)).toBe(inside);
});

async function hoiAn() {
  const { body } = await ask('GET', '/shop-area-options?shop_id=1', { as: 'owner' });
  return body.find(({ city_code }: { city_code: string }) => city_code === 'hoian').items[0].path_array;
}

it('takes orders from a new area once the operator has approved it, at its own fee', async () => {
  const dish = city.city.products.of(1)[0];
  const ship = { ...oldTown, address: '90 Nguyễn Thị Minh Khai' };
  const order = () => ask('POST', '/orders/place-order-v2', { as: 'customer', body: { ...wish(dish.id), ship } });
  expect((await order()).status).toBe(422);

  const area = { shop_id: 1, name: 'Hội An', delivery_type: 'app', path_array: await hoiAn(), is_display: true };
  const fees = { ship_price: '45000', each_distance_price: 0, limit_free_price: 0 };
  const { body: added } = await ask('POST', '/shop-areas', {
    as: 'owner',
    body: { ...area, ...fees, is_approve: true },
  });
  // The operator looks at it first.
  expect(added.is_approve).toBe(false);
  expect((await order()).status).toBe(422);

  await ask('PUT', `/shop-areas/${added.id}`, { as: 'manager', body: { ...added, is_approve: true } });
  expect(await order()).toMatchObject({ status: 200, body: { order: { ship_price: 45_000 } } });

  await ask('DELETE', `/shop-areas/${added.id}`, { as: 'owner' });
  expect((await order()).status).toBe(422);
});

it('a shop delivers nowhere while its only area is hidden', () => {
  const shop = city.city.shops.get(1)!;
  const [area] = shop.sale_areas;
  const seen = (changes: object) =>
    !!soldAt({ ...shop, sale_areas: [{ ...area, ...changes }] }, { ...shop, now: new Date() });
  expect([seen({}), seen({ is_display: false }), seen({ is_approve: false })]).toEqual([true, false, true]);
});

it('a shop delivers to an area only at its hours, by the clock of the shop', () => {
  const shop = city.city.shops.get(1)!;
  const [area] = shop.sale_areas;
  const hours = { sales_time_start: '2026-05-01T02:30:00.000Z', sales_time_end: '2026-05-01T13:00:00.000Z' };
  const at = (time: string) =>
    soldAt({ ...shop, sale_areas: [{ ...area, ...hours }] }, { ...shop, now: new Date(time) });
  expect(at('2026-06-01T02:29:00Z')).toBeUndefined();
  expect(at('2026-06-01T02:30:00Z')).toBeDefined();
  expect(at('2026-06-01T13:00:00Z')).toBeUndefined();
});

it("charges an agency's prices, whatever the owner sends", async () => {
  const { body } = await ask('GET', '/agency-areas/shops/1', { as: 'owner' });
  const [source] = body.agency_areas;
  const wanted = { shop_id: 1, name: 'Agency', delivery_type: 'agency', agency_area_id: source.id, ship_price: 1 };
  const { body: area } = await ask('POST', '/shop-areas', { as: 'owner', body: wanted });
  expect(area).toMatchObject({ ship_price: source.ship_price, path_array: source.path_array });
  await ask('DELETE', `/shop-areas/${area.id}`, { as: 'owner' });
});

it.each([
  ['', 401],
  ['owner2', 403],
  ['owner', 200],
  ['manager', 200],
])('lets "%s" keep the areas: %i', async (as, status) => {
  const [area] = city.city.shops.get(1)!.sale_areas;
  const asked = [
    ask('GET', '/shop-areas/shops/1', { as }),
    ask('GET', '/shop-area-options?shop_id=1', { as }),
    ask('GET', '/agency-areas/shops/1', { as }),
    ask('PUT', `/shop-areas/${area.id}`, { as, body: area }),
  ];
  expect(new Set((await Promise.all(asked)).map((answer) => answer.status))).toEqual(new Set([status]));
});

it.each([
  ['the default area taken away', 'DELETE', {}],
  ['no borders', 'PUT', { path_array: [] }],
  ['a border that is none', 'PUT', { path_array: [{ lat: 'x' }, { lat: 1, lng: 1 }, { lat: 2, lng: 1 }] }],
  ['a fee that is no number', 'PUT', { ship_price: 'much' }],
])('refuses %s', async (_, method, fault) => {
  const [area] = city.city.shops.get(1)!.sale_areas;
  const { status } = await ask(method, `/shop-areas/${area.id}`, { as: 'owner', body: { ...area, ...fault } });
  expect(status).toBe(422);
  expect(city.city.shops.get(1)!.sale_areas[0]).toEqual(area);
});
