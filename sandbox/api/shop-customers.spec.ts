import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, sleeplessShop, wish, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'owner', 'owner2', 'manager');
});
afterAll(() => city.close());

const block = (is_block: boolean) =>
  city.ask('PUT', '/shop-customers/1', { as: 'owner', body: { is_block, memo: 'Rings twice' } });

it('keeps what a shop knows about its customers to its own people', async () => {
  const statuses = ['owner', 'manager', 'owner2', 'customer', undefined].map(
    async (as) => (await city.ask('GET', '/shop-customers/1', { as })).status,
  );
  expect(await Promise.all(statuses)).toEqual([200, 200, 403, 403, 401]);
  const put = await city.ask('PUT', '/shop-customers/1', { as: 'owner2', body: { is_block: true, memo: '' } });
  expect(put.status).toBe(403);
  // Mr Hùng has never dealt with the shop: it learns nothing about him.
  expect((await city.ask('GET', '/shop-customers/shops/1/users/5', { as: 'owner' })).body).toEqual({});
});

it('takes no orders from people whom the shop has blocked', async () => {
  sleeplessShop(city);
  const [dish] = city.city.products.of(1);
  const order = () => city.ask('POST', '/orders/place-order-v2', { as: 'customer', body: wish(dish.id) });
  const cart = () =>
    city.ask('POST', '/orders/check-cart', {
      as: 'customer',
      body: { shop_id: 1, items: [{ product: { id: dish.id }, qty: 1, options: [] }] },
    });
  await block(true);
  expect((await cart()).body.is_block).toBe(true);
  expect((await order()).status).toBe(422);
  await block(false);
  expect((await cart()).body.is_block).toBe(false);
  expect((await order()).status).toBe(200);
});

it('lists an order, a call and a like with who did it', async () => {
  await city.ask('POST', '/app-events', { as: 'customer', body: { category: 'call_purchase', shop_id: 1 } });
  await city.ask('POST', '/shops/1/likes', { as: 'customer' });
  await city.ask('POST', '/shops/1/likes', { as: 'customer' });
  const of = async (path: string, as = 'owner') =>
    (await city.ask('GET', `${path}filter_user_id=1`, { as })).body as { total: number; data: object[] };
  const events = await of('/app-events?');
  const lately = { user_name: 'Mina Park', shop_id: 1 };
  expect(events.data.slice(0, 2)).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ ...lately, category: 'call_purchase' }),
      expect.objectContaining({ ...lately, category: 'delivery_purchase' }),
    ]),
  );
  expect(await of('/shop-likes-mass?')).toMatchObject({ total: 1, data: [{ user_name: 'Mina Park', shop_id: 1 }] });
  expect((await of('/shop-likes-mass?', 'owner2')).total).toBe(0);
});
