import { Id } from './common';

/** A shop's voucher. */
export interface Coupon {
  id?: Id;
  shop_id?: Id;
  type?: string;
  name?: string;
  en_name?: string | null;
  vi_name?: string | null;
  ja_name?: string | null;
  zh_name?: string | null;
  th_name?: string | null;
  code?: string;
  description?: string;
  currency?: string;
  /** The amount that it takes off. */
  price?: number | null;
  /** The order amount from which it counts. */
  limit_price?: number | null;
  qty?: number | string;
  user_qty?: number | null;
  is_display?: boolean;
  display_start_at?: string | null;
  display_end_at?: string | null;
  /** Usable for `period_day` days, or from `use_start_at` to `use_end_at`. */
  use_type?: 'day' | 'period';
  period_day?: number | string;
  use_start_at?: string | null;
  use_end_at?: string | null;
  created_at?: string;
  shop?: { name?: string } | null;
  /** Those that one customer holds. */
  user_coupons?: UserCoupon[];
}

/** A voucher that a customer holds. */
export interface UserCoupon {
  id?: Id;
  user_id?: Id;
  coupon?: Coupon;
  name?: string;
  currency?: string;
  price?: number | null;
  limit_price?: number | null;
  use_start_at?: string | null;
  use_end_at?: string | null;
  created_at?: string;
  user_name?: string;
  shop_name?: string;
  /** "pending" until it is used. */
  status?: string;
  /** Can still be used. */
  is_use?: boolean;
  /** The only shop that takes it; without one all do. */
  shop_id?: Id | null;
  shop?: { name?: string };
  /** Not for this order. */
  disabled?: boolean;
}
