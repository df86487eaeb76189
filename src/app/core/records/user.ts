import { Id, Locale, RecordFile } from './common';

export interface UserBenefit {
  level_name?: string;
  level_text?: string;
  need_amount_text?: string;
  /** How much of it has been ordered, from 0 to 1. */
  need_amount_value?: number;
  monthly_order_amount_text?: string;
  review_bonus_text?: string;
}

export class User {
  id?: Id;
  name?: string;
  email?: string;
  avatar_url?: string;
  /** The language that they read. */
  locale?: Locale;
  calling_code?: string;
  telephone?: string | null;
  telephone_verified_at?: string | null;
  provider?: string | null;
  benefit?: UserBenefit;
  level?: Id;
  unread_count?: number;
  unread_coupons_count?: number;
  is_order?: boolean;
  point?: number;
  comment_count?: number;
  available_coupon_count?: number;
  shop_color?: string;
  files?: RecordFile[] = [];
  roles?: { name: string }[] = [];
  has_shop_count? = 0;
  permission_names?: string[] = [];
  push_tokens?: unknown[] = [];
}

/** Where an order goes, and who receives it; also the stored delivery location. */
export class OrderShip {
  id?: Id;
  lat?: number;
  lng?: number;
  address?: string;
  short_address?: string;
  address_detail?: string;
  buyer_id?: Id;
  buyer_name?: string;
  calling_code?: string;
  telephone?: string;
  buyer?: User;
  delivery_distance_text?: string;
  delivery_duration_text?: string;
}

/** Enough to deliver to, or to look around from. */
export const isPlace = (ship: OrderShip | null): ship is OrderShip => !!ship?.lat && !!ship.lng && !!ship.short_address;

const parts = ['lat', 'lng', 'address', 'short_address', 'address_detail'] as const;

/** Coordinates come as numbers or as text; a part that is missing equals an empty one. */
export const isSamePlace = (a: OrderShip | null, b: OrderShip) =>
  !!a && parts.every((part) => String(a[part] ?? '') === String(b[part] ?? ''));

/** The notification settings that the backend keeps for a user. */
export class MySettings {
  is_push = false;
  is_notice = false;
  is_promotion = false;
  is_coupon = false;
  is_silence = false;
  toggle_is_order_voice = false;
  is_manager_noti = false;
}
