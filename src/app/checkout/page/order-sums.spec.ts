import { OrderType } from '@/core/records/order';

import { courierTerms } from './courier-terms';
import { isBrought, orderSums } from './order-sums';

const order = { sub_total: 200_000, discount_amount: 20_000, ship_price: 15_000 };
const points = { use_point: 400, payment_point: 10_000 };

describe('what an order costs', () => {
  it.each<[OrderType, boolean, number]>([
    ['delivery', false, 195_000],
    ['packing', false, 180_000],
    ['reservation', false, 180_000],
    ['reservation', true, 195_000],
  ])('%s with pick-up %s', (type, isPickup, total) => {
    expect(orderSums(order, isBrought(type, isPickup))).toMatchObject({ grand_total: total, ship_price: 15_000 });
  });

  it('goes below zero with points and a voucher, and is refused only when it is placed', () => {
    expect(orderSums(order, true, points, { price: 200_000 })).toEqual({
      ship_price: 15_000,
      use_point: 400,
      payment_point: 10_000,
      grand_total: -15_000,
    });
  });

  it.each([
    ['from the free amount on', 200_000, true, 0],
    ['below it', 200_001, true, 30_000],
    ['where there is none', 0, true, 30_000],
    ['for whoever comes by', 0, false, 0],
  ])("a courier's price %s", (_, limit_free_price, hasFee, ship_price) => {
    const quotation = { status: 'success', shop_id: 1, delivery_price: 30_000 };
    expect(courierTerms(quotation, { limit_free_price }, order, hasFee).ship_price).toBe(ship_price);
  });
});
