import { readDate } from '@/core/format/date';
import { nationalNumber } from '@/core/format/telephone';
import { Id } from '@/core/records/common';
import { OrderType } from '@/core/records/order';
import { User } from '@/core/records/user';

import { CardChoice } from '../card/payment-info';
import { CheckoutInfo, CheckoutOrder, PaymentMethod, PlaceOrderRequest } from './checkout-info';

export const transferAccounts = ['bank_account', 'korea_bank_account'] as const;
export type TransferAccount = (typeof transferAccounts)[number];

/**
 * What the customer has chosen and typed. It outlives the backend's answers; for what is undefined here, the last
 * answer's proposal counts.
 */
export interface Choice {
  payment_method?: PaymentMethod;
  meet_cash_method?: string;
  transfer_account?: TransferAccount;
  card?: CardChoice;
  user_coupon_id?: Id | null;
  use_point?: number;
  /** The customer promises a review, and gets a free dish for it. */
  isReviewing?: boolean;
  is_pickup?: boolean;
  comment?: string;
  isCommentSaved?: boolean;
  /** In milliseconds. */
  reservation_date?: number;
  calling_code?: string;
  telephone?: string;
}

/** The whole number, for comparing: a leading zero makes no difference. */
export const telephoneOf = ({ calling_code, telephone }: Pick<User, 'calling_code' | 'telephone'>): string =>
  `${calling_code ?? ''} ${nationalNumber(telephone?.replace(/\D/g, ''))}`;

/** Fields that are sent as the backend has prepared them. */
const prepared = [
  'currency',
  'discount',
  'packing_discount_price',
  'discount_amount',
  'grand_total',
  'sub_total',
  'ship_price',
  'shop_id',
  'status',
  'service_product_name',
  'items',
  'shop_delivery_type',
  'limit_free_price',
  'is_door_to_door',
] as const satisfies (keyof CheckoutOrder)[];

/** The order as it would be placed now, but for where it goes and what it costs. */
export function chosenOrder(type: OrderType, info: CheckoutInfo | undefined, choice: Choice): PlaceOrderRequest {
  const order = info?.order ?? ({} as CheckoutOrder);
  const shop = info?.shop_info;
  const method = choice.payment_method ?? order.payment_method;
  const isPayable = !shop?.payment_options.length || shop.payment_options.some((option) => option === method);
  const isOffered = shop?.meet_cash_method_options.some(({ value }) => value === choice.meet_cash_method);
  return {
    ...(Object.fromEntries(prepared.map((name) => [name, order[name]])) as Pick<
      CheckoutOrder,
      (typeof prepared)[number]
    >),
    type,
    // Only a way to pay that the page offers, if it offers any.
    payment_method: (isPayable && method) || '',
    meet_cash_method: isOffered ? choice.meet_cash_method! : order.meet_cash_method,
    is_pickup: type === 'reservation' && !!shop?.can_pickup && (shop.is_require_location || (choice.is_pickup ?? true)),
    room_id: '',
    comment: choice.comment ?? '',
    review_service_product_name: (choice.isReviewing && shop?.review_service_product_name) || '',
    ship: null,
    use_point: 0,
    payment_point: 0,
    user_coupon_id: choice.user_coupon_id ?? '',
    bank_account: '',
    reservation_date: choice.reservation_date ?? readDate(shop?.default_reservation_date)?.getTime() ?? null,
  };
}
