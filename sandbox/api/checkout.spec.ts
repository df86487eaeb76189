import { afterAll, beforeAll, expect, it } from 'vitest';

import { money, rounded } from '../city/money';
import { openCity, sleeplessShop, wish, type Answer, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer');
  sleeplessShop(city, { limit_free_price: 0 });
});
afterAll(() => city.close());

const info = async (type: string): Promise<Answer['body']> => {
  const { items, ship } = wish(city.city.products.of(1)[0].id);
  const body = { type, cart: { shop_id: 1, items }, order_ship: ship };
  return (await city.ask('POST', '/orders/checkout-info', { as: 'customer', body })).body;
};

it('shows the delivery fee of the total, struck out when the shop pays it', async () => {
  const { order, shop_info } = await info('delivery');
  expect(shop_info.delivery_type_label).toBe(money(order.ship_price));
  city.city.shops.change(city.city.shops.get(1)!, { limit_free_price: 1 });
  const free = await info('delivery');
  expect([free.order.ship_price, free.shop_info.delivery_type_label]).toEqual([
    0,
    `<del>${money(order.ship_price)}</del>`,
  ]);

  // A masseuse delivers nothing, and comes to those who book her.
  city.city.shops.change(city.city.shops.get(1)!, { limit_free_price: 0, is_delivery: false, can_pickup: true });
  const visit = await info('reservation');
  expect(visit.order).toMatchObject({ ship_price: order.ship_price, shop_delivery_type: 'app' });
});

it('writes and rounds each currency as people there do', () => {
  expect([money(150_000), money(28.1, 'USD'), money(1200, 'THB')]).toEqual(['150,000\u00a0₫', '$28.10', '฿1,200']);
  expect([rounded(1.254, 'USD'), rounded(1254.4, 'VND')]).toEqual([1.25, 1254]);
});
