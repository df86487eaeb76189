import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

import { bill, totals, type Line, type Terms } from './totals';

// The app reckons with the same cases.
const cases = JSON.parse(
  readFileSync(new URL('../../src/app/shared/cart/totals-cases.json', import.meta.url), 'utf8'),
) as { name: string; items: Line[]; sub_total: number; discount_amount: number }[];

it.each(cases)('reckons $name', ({ items, sub_total, discount_amount }) => {
  expect(totals(items)).toEqual({ sub_total, discount_amount });
});

const goods: Line[] = [{ qty: 2, product: { price: 50_000, discount_price: 45_000, shop_discount_limit: 0 } }];
const usual: Terms = {
  type: 'delivery',
  is_pickup: false,
  fee: 15_000,
  limit_free_price: 0,
  is_courier: false,
  packing_discount_price: 5_000,
};

it.each<[string, Partial<Terms>, { ship_price: number; grand_total: number }]>([
  ['a delivery', {}, { ship_price: 15_000, grand_total: 105_000 }],
  ['a delivery that the shop pays', { limit_free_price: 90_000 }, { ship_price: 0, grand_total: 90_000 }],
  ['a delivery just below that', { limit_free_price: 90_001 }, { ship_price: 15_000, grand_total: 105_000 }],
  [
    'a courier, free by the full price',
    { is_courier: true, limit_free_price: 100_000 },
    { ship_price: 0, grand_total: 90_000 },
  ],
  ['goods to take away', { type: 'packing' }, { ship_price: 0, grand_total: 85_000 }],
  ['a booking', { type: 'reservation' }, { ship_price: 0, grand_total: 90_000 }],
  ['a booking at home', { type: 'reservation', is_pickup: true }, { ship_price: 15_000, grand_total: 105_000 }],
  ['points and a voucher', { payment_point: 20_000, voucher: 30_000 }, { ship_price: 15_000, grand_total: 55_000 }],
  ['more off than it costs', { voucher: 200_000 }, { ship_price: 15_000, grand_total: -95_000 }],
])('bills %s', (_, terms, sums) => {
  expect(bill(goods, { ...usual, ...terms })).toMatchObject(sums);
});

it('lets the shop pay the way from exactly its limit on, also in cents', () => {
  const dish = { price: 10.2, discount_price: 8, shop_discount_limit: 0 };
  const sums = bill([{ qty: 1, product: dish }], { ...usual, fee: 2, limit_free_price: 8 });
  expect(sums).toMatchObject({ ship_price: 0, grand_total: 8 });
});
