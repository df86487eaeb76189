import { Cart } from '@/core/records/cart';
import { OrderType } from '@/core/records/order';
import { Shop } from '@/core/records/shop';

import { grandTotal, orderTypes } from './cart-terms';

const cart: Cart = { ...new Cart(), sub_total: 100_000, discount_amount: 10_000 };
const shopOf = (fields: Partial<Shop>) => Object.assign(new Shop(), { pre_delivery_price: 15_000, ...fields });

it.each<[string, OrderType | undefined, Partial<Shop>, number, number]>([
  ['a delivery', 'delivery', {}, 105_000, 10_000],
  ['no way chosen yet', undefined, {}, 105_000, 10_000],
  ['a delivery that the shop pays from just this amount', 'delivery', { limit_free_price: 90_000 }, 90_000, 10_000],
  ['a delivery one đồng below that', 'delivery', { limit_free_price: 90_001 }, 105_000, 10_000],
  ['packing with its own discount', 'packing', { packing_discount_price: 5000 }, 85_000, 15_000],
  ['a table', 'reservation', {}, 90_000, 10_000],
  ['a visit to the customer', 'reservation', { can_pickup: true }, 105_000, 10_000],
])('reckons %s', (_name, trx, shop, total, discount) => {
  expect(grandTotal(cart, shopOf(shop), trx)).toEqual({ grandTotal: total, discountAmount: discount });
});

it('offers what the shop does, and closes what it does not do now', () => {
  const shop = shopOf({ is_delivery: true, is_order: false, can_packing: true, is_packing_order: true });
  const open = (isBlock: boolean) => orderTypes(shop, isBlock).map(({ value, disabled }) => [value, !disabled]);
  expect(open(false)).toEqual([
    ['delivery', false],
    ['packing', true],
  ]);
  expect(open(true)).toEqual([
    ['delivery', false],
    ['packing', false],
  ]);
});
