import { afterAll, beforeAll, expect, it } from 'vitest';

import type { Product } from '../city/records';
import { openCity, sleeplessShop, wish, type Answer, type TestCity } from '../testing';

let city: TestCity;
/** Noodles of which the size must be chosen, and an extra may be. */
let dish: Product;
let size: Product['option_sets'][number]['options'];
let extra: Product['option_sets'][number]['options'];

beforeAll(async () => {
  city = await openCity('customer');
  const { option_sets } = city.city.products.of(1)[0];
  sleeplessShop(city, { is_discount: false });
  dish = city.city.products.change(city.city.products.of(1)[0], { option_sets });
  [size, extra] = option_sets.map(({ options }) => options);
});
afterAll(() => city.close());

const check = async (items: unknown): Promise<Answer['body']> =>
  (await city.ask('POST', '/orders/check-cart', { body: { shop_id: 1, items } })).body.cart.items[0];
const lineOf = (...options: { id: number }[]) => [{ product: { id: dish.id }, qty: 1, options }];

it('takes a dish only with all that must be chosen', async () => {
  const cases: [object[], string][] = [
    [lineOf(size[0]), ''],
    [lineOf(size[1], extra[0]), ''],
    [lineOf(), 'display'],
    [lineOf(extra[0]), 'display'],
    [lineOf(size[0], size[1]), 'display'],
    [[{ product: { id: dish.id }, qty: 1 }], 'display'],
  ];
  for (const [items, status] of cases) {
    expect((await check(items)).status).toBe(status);
    const order = { ...wish(dish.id), items };
    expect((await city.ask('POST', '/orders/place-order-v2', { as: 'customer', body: order })).status).toBe(
      status ? 422 : 200,
    );
  }
});

it('complains about an option that is gone until the dish is chosen anew', async () => {
  for (const option of [size[0], extra[0]]) {
    const asked = option === extra[0] ? lineOf(size[0], option) : lineOf(option);
    option.disabled = true;
    const first = await check(asked);
    const again = await check([first]);
    expect([first, again]).toMatchObject([{ status: 'display' }, { status: 'display', options: first.options }]);
    option.disabled = false;
  }
  size.forEach((option) => (option.disabled = true));
  expect((await check(lineOf())).status).toBe('');
  size.forEach((option) => (option.disabled = false));
});

it('charges for a visit to the customer what its label says', async () => {
  for (const id of [34, 40, 41]) {
    const product = city.city.products.of(id)[0];
    const body = { shop_id: id, items: [{ product: { id: product.id }, qty: 1, options: [] }] };
    const { shop } = (await city.ask('POST', '/orders/check-cart', { body })).body;
    const said = Number(shop.delivery_type_label.replace(/\D/g, ''));
    expect([shop.can_pickup, shop.pre_delivery_price]).toEqual([true, said]);
  }
});
