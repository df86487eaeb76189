import { UserCoupon } from '@/core/records/coupon';
import { OrderType } from '@/core/records/order';
import { exact } from '@/shared/cart/cart-totals';

import { CheckoutOrder, PointOption } from './checkout-info';

/** Whether somebody goes to the customer, which costs the delivery fee. */
export const isBrought = (type: OrderType, isPickup: boolean) =>
  type === 'delivery' || (type === 'reservation' && isPickup);

/**
 * What the order costs with all that the customer has chosen. Points and a voucher may bring it below zero:
 * such an order is shown, and refused when it is placed.
 */
export function orderSums(
  { sub_total = 0, ship_price = 0, discount_amount = 0 }: Partial<CheckoutOrder>,
  hasFee: boolean,
  points?: PointOption | null,
  coupon?: UserCoupon,
) {
  const { use_point = 0, payment_point = 0 } = points ?? {};
  const goods = sub_total - discount_amount - payment_point - (coupon?.price ?? 0);
  return { ship_price, use_point, payment_point, grand_total: exact(goods + (hasFee ? ship_price : 0)) };
}
