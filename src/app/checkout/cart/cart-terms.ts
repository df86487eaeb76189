import { Cart } from '@/core/records/cart';
import { OrderType } from '@/core/records/order';
import { Shop } from '@/core/records/shop';
import { cartAmount, exact } from '@/shared/cart/cart-totals';

export interface TrxOption {
  value: OrderType;
  label: string;
  color: string;
  disabled: boolean;
}

/** The ways to order from this shop. Those that are closed now are disabled. */
export function orderTypes(shop: Shop, isBlock: boolean): TrxOption[] {
  const option = (value: OrderType, label = '', color = '', isOpen = false): TrxOption => ({
    value,
    label,
    color,
    disabled: isBlock || !isOpen,
  });
  const { delivery_btn_label, packing_btn_label, reservation_btn_label } = shop;
  const { delivery_btn_color, packing_btn_color, reservation_btn_color } = shop;
  return [
    ...(shop.is_delivery
      ? [option('delivery', delivery_btn_label, delivery_btn_color, shop.is_order || shop.on_pre_order)]
      : []),
    ...(shop.can_packing ? [option('packing', packing_btn_label, packing_btn_color, shop.is_packing_order)] : []),
    ...(shop.can_reservation
      ? [option('reservation', reservation_btn_label, reservation_btn_color, shop.is_reservation_order)]
      : []),
  ];
}

/** The total and the discount. While no way to order is chosen, they are those of a delivery. */
export function grandTotal(
  cart: Cart | undefined,
  shop: Shop | undefined,
  trx: OrderType | undefined,
): { grandTotal: number; discountAmount: number } {
  const { sub_total = 0, discount_amount = 0 } = cart ?? {};
  const { limit_free_price: limit = 0, pre_delivery_price = 0, packing_discount_price = 0, can_pickup } = shop ?? {};
  const isFree =
    (limit > 0 && cartAmount(cart) >= limit) || trx === 'packing' || (trx === 'reservation' && !can_pickup);
  const discountAmount = discount_amount + (trx === 'packing' ? Math.max(0, packing_discount_price) : 0);
  return { grandTotal: exact(sub_total + (isFree ? 0 : pre_delivery_price) - discountAmount), discountAmount };
}

/** How far the cart is towards a free delivery; from 1 on it is free. */
export function freeDeliveryRatio(cart: Cart | undefined, shop: Shop | undefined): number {
  const limit = shop?.limit_free_price;
  return limit ? cartAmount(cart) / limit : 0;
}
