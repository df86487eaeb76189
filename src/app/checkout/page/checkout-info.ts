import { CartItem } from '@/core/records/cart';
import { Id } from '@/core/records/common';
import { UserCoupon } from '@/core/records/coupon';
import { OrderType } from '@/core/records/order';
import { OrderShip } from '@/core/records/user';

import { PaymentInfo } from '../card/payment-info';

export type PaymentMethod = 'online-card' | 'meet-cash' | 'meet-card' | 'bank-transfer' | 'gcash';

/** An offer to pay a part with points. */
export interface PointOption {
  use_point: number;
  /** The points' worth in the order's currency. */
  payment_point: number;
}

/** The delivery address with its recipient, and how far and how long the way is. */
export interface CheckoutShip extends OrderShip {
  delivery_distance_text?: string;
  delivery_distance_value?: number | string;
  delivery_duration_text?: string;
  delivery_duration_value?: number | string;
}

/** The order as the backend has prepared and priced it. */
export interface CheckoutOrder {
  currency: string;
  discount: number;
  packing_discount_price: number;
  discount_amount: number;
  grand_total: number;
  sub_total: number;
  payment_method: PaymentMethod | '' | null;
  ship_price: number;
  shop_id: Id;
  status: number;
  service_product_name: string | null;
  items: CartItem[];
  type: OrderType;
  shop_delivery_type: string | null;
  limit_free_price: number;
  is_door_to_door: boolean;
  meet_cash_method: string | null;
  ship: CheckoutShip;
}

export interface CheckoutShopInfo {
  shop_name: string;
  /** The time zone of its hours and bookings; the phone's when it is missing. */
  timezone?: string;
  is_partner: boolean;
  is_delay: boolean;
  disabled_other_discount: boolean;
  can_pickup: boolean;
  is_require_location: boolean;
  location_label: string;
  limit_price: number;
  limit_free_price: number;
  is_order: boolean;
  on_pre_order: boolean;
  message: string;
  default_reservation_date: string | null;
  disabled_reservation_date: boolean;
  support_lang: string;
  payment_options: PaymentMethod[];
  meet_cash_method_options: { value: string; label: string }[];
  bank_account: string | null;
  korea_bank_account: string | null;
  gcash_account: string | null;
  review_service_product_name: string | null;
  is_point: boolean;
  point_options: PointOption[];
  delivery_title: string;
  /** May hold markup. */
  delivery_type_label: string;
  btn_color: string;
  btn_label: string;
}

export interface CheckoutInfo {
  order: CheckoutOrder;
  shop_info: CheckoutShopInfo;
  user_info: { user_coupons: UserCoupon[] };
  /** False for a place that the shop doesn't serve. */
  is_order_available: boolean;
  order_label: string;
  payment_info: PaymentInfo;
}

/** What is sent to place an order. */
export interface PlaceOrderRequest extends Omit<CheckoutOrder, 'ship'> {
  is_pickup: boolean;
  /** The id of the order's conversation, which also identifies this attempt to order. */
  room_id: string;
  comment: string;
  review_service_product_name: string;
  ship: (CheckoutShip & { is_verify: boolean }) | null;
  use_point: number;
  payment_point: number;
  user_coupon_id: Id | null;
  bank_account: string;
  /** In milliseconds; none for as soon as possible. */
  reservation_date: number | null;
}
