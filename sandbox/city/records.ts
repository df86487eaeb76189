import type { Id, Locale, RecordFile, TranslationRow } from '../../src/app/core/records/common';
import type { ShopArea } from '../../src/app/core/records/shop-area';

/** One text in the six languages. */
export type Text = Record<Locale, string>;

export interface Point {
  lat: number;
  lng: number;
}

/** Catalogue records keep their Korean texts in their own fields, the other languages beside them. */
export interface Translated {
  name: string;
  translations: TranslationRow[];
}

export interface Person {
  id: number;
  email: string;
  password: string;
  name: string;
  /** The language that they write in. */
  locale: Locale;
  avatar_url: string;
  calling_code: string;
  telephone: string;
  telephone_verified_at: string | null;
  provider: string | null;
  /** Their id at that provider. */
  provider_id?: string;
  roles: { name: string }[];
  level: number;
  point: number;
  created_at: string;
}

/** A row of a shop's weekly schedule; Monday is 0. */
export interface WeekRow {
  type: 'sale' | 'delivery' | 'break';
  day_week: number;
  start_time_static: string;
  end_time_static: string;
  timezone: string;
}

export interface Video {
  id: number;
  hls_url: string;
  hls_thumb_url: string;
  mp_thumb_url: string;
  poster_thumb_url: string;
}

export interface ShopWorker {
  user_id: number;
  is_approve: boolean;
}

/** Where a shop delivers, and on which terms. What is empty there is as the shop has it. */
export interface SaleArea extends Required<ShopArea> {
  id: number;
  shop_id: number;
  lat: number;
  lng: number;
}

export type ShopClass = 'reply_good' | 'partner' | 'normal';

/** The stored shop. What depends on the hour, the caller's place or language is added by `shop-view.ts`. */
export interface Shop extends Translated, Point {
  id: number;
  user_id: number;
  master_user_id: number;
  manager_user_id: number | null;
  description: string;
  menu_description: string;
  tags: string;
  blackboard: string;
  shop_category_id: number;
  shop_class: ShopClass;
  industry: string;
  country: string;
  city: string;
  street: string;
  timezone: string;
  currency: string;
  lang: string;
  nationality: string;
  address: string;
  calling_code: string;
  telephone: string;
  radius: number;
  thumb_url: string;
  files: RecordFile[];
  videos: Video[];
  view_type: '' | 'shop-tabs';
  only_category: boolean;

  is_display: boolean;
  is_approve: boolean;
  is_partner: boolean;
  holiday: boolean;
  disabled_delivery: boolean;
  disabled_reservation: boolean;
  disabled_chat: boolean;
  disabled_modify: boolean;
  is_test: boolean;

  // Kept for the operator and the shop's own people; customers don't see it.
  is_order_fee: boolean;
  is_discounted_fee: boolean;
  closed_delivery: boolean;
  disabled_watch: boolean;
  disabled_modify_owner: boolean;
  disabled_other_discount: boolean;
  level: number;
  hygiene: string;
  /** In seconds. */
  delivery_time: number | null;
  fixed_delivery_time: boolean;
  kakaotalk_id: string;
  blog_url: string;
  movie_url: string;
  main_product_id: number | null;
  is_recent: boolean;
  is_event_notification: boolean;
  /** Questions only while the shop is open. */
  is_sale_question: boolean;
  is_master_noti: boolean;
  order_possible_cnt: number | null;

  /** Clock times by the shop's own clock; the date before them means nothing. Equal ones mean all day. */
  sales_time_start_static: string;
  sales_time_end_static: string;
  delivery_time_start_static: string;
  delivery_time_end_static: string;
  /** Equal start and end: no break. */
  break_time_start_static: string;
  break_time_end_static: string;
  holiday_start_static: string | null;
  holiday_end_static: string | null;
  /** Closed weekdays, "0" Monday to "6" Sunday, joined by commas; an empty list of weeks means every week. */
  weekly_holiday: string;
  weekly_holiday_weeks: string;
  sale_time_weeks: WeekRow[];
  delivery_time_weeks: WeekRow[];
  break_time_weeks: WeekRow[];
  new_end_at_static: string | null;
  partner_end_at_static: string | null;
  /** Bought: until then the shop stands among the premium ones, or stands out where it is. */
  premium_end_at_static: string | null;
  highlight_end_at_static: string | null;

  is_delivery: boolean;
  can_packing: boolean;
  can_reservation: boolean;
  can_pickup: boolean;
  is_require_location: boolean;
  /** "app": the shop or the app's deliverers; "lalamove": a courier with its own price; "etc": agreed in the room. */
  delivery_type: 'app' | 'lalamove' | 'etc';
  is_door_to_door: boolean;
  agency_id: number | null;
  workers: ShopWorker[];
  sale_areas: SaleArea[];
  cooking_minute: number;
  add_delivery_duration_minute: number;
  ship_price: number;
  add_delivery_distance: number;
  each_distance: number;
  each_distance_price: number;
  min_ship_price: number;
  max_ship_price: number;
  limit_price: number;
  is_distance_limit_price: boolean;
  /** From this amount delivery is free; 0 means never. */
  limit_free_price: number;
  packing_discount_price: number;

  payment_methods: string;
  is_card: boolean;
  is_point: boolean;
  point: number;
  bank_account: string;
  korea_bank_account: string;
  gcash_account: string;
  is_discount: boolean;
  /** Percent off every product that isn't excluded, counted from `discount_limit` on. */
  discount: number;
  discount_limit: number;
  is_service_product: boolean;
  service_product_id: number | null;
  service_product_limit: number;
  is_review_service: boolean;
  review_service_product_id: number | null;
  save_point_percent: number;

  view_count: number;
  likes_count: number;
  recent_trx_count: number;
  all_trx_count: number;
  /** Average seconds until the shop answers an order. */
  reply_time: number;
  created_at: string;
  updated_at: string;
}

/** A part of a shop's menu. */
export interface MenuCategory extends Translated {
  id: number;
  shop_id: number;
  desc: string;
  sort: number;
  is_hidden: boolean;
  is_delete: boolean;
  is_limit_time: boolean;
  sales_time_start_static: string | null;
  sales_time_end_static: string | null;
  product_list_type: 'grid' | 'list' | null;
  thumb_url: string;
}

export interface Option extends Translated {
  id: number;
  price: number;
  discount_price: number | null;
  disabled: boolean;
  sort: number;
}

export interface OptionSet extends Translated {
  id: number;
  type: 'single' | 'multi';
  sort: number;
  options: Option[];
}

export interface Product extends Translated {
  id: number;
  shop_id: number;
  category_id: number;
  /** The platform's own classification, across shops. */
  menu_id: number;
  description: string;
  tags: string;
  sku: string | null;
  price: number;
  /** Percent off this product alone; the shop's discount applies where it is 0. */
  discount: number;
  /** A fixed price instead of a percentage. */
  discount_value: number | null;
  discount_except: boolean;
  is_option_discount: boolean;
  currency: string;
  thumb_url: string;
  files: RecordFile[];
  videos: Video[];
  option_sets: OptionSet[];
  is_display: boolean;
  is_hidden: boolean;
  is_delete: boolean;
  /** Somebody has checked the translations. */
  is_translate: boolean;
  is_stock: boolean;
  stock: number;
  is_new: boolean;
  is_freeze: boolean;
  is_drink: boolean;
  is_side: boolean;
  is_main: boolean;
  main_sort: number;
  sort: number;
  size_desc: string | null;
  make_company: string | null;
  unit: string | null;
  likes_count: number;
  order_items_count: number;
  created_at: string;
}

/** A tile of the home tab, and the category of a shop. */
export interface ShopCategory extends Translated {
  id: number;
  type: '1_food' | '2_other';
  image_url: string;
  badge_text: string;
  badge_color: string;
}

/** The platform's classification of dishes. */
export interface MenuKind extends Translated {
  id: number;
}

export interface Area extends Point {
  id: number;
  parent_id: number | null;
  depth: 0 | 1 | 2;
  code: string;
  /** A key of the text tables. */
  name: string;
  timezone: string;
  calling_code: string;
  currency: string;
  address: string;
  short_address: string;
  /** Kilometres around the point that are served; 0 where nobody delivers yet. */
  radius: number;
}

export interface Agency extends Translated, Point {
  id: number;
  owner_id: number;
  thumb_url: string;
  city: string;
  address: string;
  calling_code: string;
  telephone: string;
  currency: string;
  base_ship_price: number;
  add_delivery_distance: number;
  each_distance: number;
  each_distance_price: number;
  sales_time_start_static: string;
  sales_time_end_static: string;
  workers: ShopWorker[];
}

export interface ProductVerdict {
  product_id: number;
  /** Null when the author didn't say. */
  up: boolean | null;
  comment: string;
  translations?: Partial<Text>;
}

export interface Review {
  id: number;
  shop_id: number;
  user_id: number;
  user_name: string;
  order_id: Id;
  parent_id: number | null;
  rating: number;
  /** As the author wrote it, in `locale`. */
  comment: string;
  locale: Locale;
  translations: Partial<Text>;
  files: RecordFile[];
  verdicts: ProductVerdict[];
  /** What could be better: places in the list of suggestions. */
  selected_options: number[];
  is_owner: boolean;
  is_blind: boolean;
  is_pin: boolean;
  is_pending: boolean;
  created_at: string;
}

/** A voucher that a shop (or, without one, the operator) gives out. */
export interface Voucher extends Translated {
  id: number;
  shop_id: number | null;
  /** Given for this word, not for a tap. */
  code: string | null;
  price: number;
  currency: string;
  limit_price: number | null;
  /** "shop" is sent by the shop, "shop_coupon" taken by customers, "event" given by the operator. */
  type: 'shop' | 'shop_coupon' | 'event';
  /** Good for so many days from when somebody gets it, or in a period. */
  use_type: 'day' | 'period';
  period_day: number | null;
  use_start_at: string | null;
  use_end_at: string | null;
  /** How many there are, and how many of them one customer may get; null for any number. */
  qty: number | null;
  user_qty: number | null;
  is_display: boolean;
  display_start_at: string | null;
  display_end_at: string | null;
  created_at: string;
  disabled: boolean;
  /** Deleted for new customers; those who have one keep it. */
  is_deleted: boolean;
}

/** A voucher in somebody's hands. */
export interface IssuedVoucher {
  id: number;
  voucher_id: number;
  user_id: number;
  use_start_at: string | null;
  use_end_at: string | null;
  used_at: string | null;
  created_at: string;
}

export interface Notice {
  id: number;
  /** For customers, for owners, or an answer to what many ask. */
  category: 'user' | 'owner' | 'help';
  title: Text;
  description: Text;
  created_at: string;
}

export interface PromotionButton {
  id: number;
  type: 'action' | 'app-link' | 'site-link';
  navigate_path: string;
  toast_confirm: string;
  alert_type: '' | 'confirm' | 'prompt';
  alert_title: string;
  alert_desc: string;
  prompt_placeholder: string;
}

export interface Promotion {
  id: number;
  title: Text;
  description: Text;
  thumb_url: string;
  files: RecordFile[];
  /** The voucher that an "action" button gives. */
  voucher_id: number | null;
  buttons: PromotionButton[];
  created_at: string;
}

/** What the operator sells to shops, and for how many weeks. */
export interface AppProduct extends Translated {
  id: number;
  category: 'home' | 'home-middle' | 'order-top' | 'premium' | 'highlight';
  period: number;
  price: number;
  currency: string;
  /** Markup. */
  description: string;
  thumb_url: string;
}

export interface Banner {
  id: number;
  name: Text;
  below: Text;
  position: string;
  /** Drawn for the caller's language; none while it is being made. */
  picture: ((locale: Locale) => string) | null;
  /** Until when a shop's banner shows; null for the operator's own, which stay. */
  display_end_at: string | null;
  type: 'extra' | 'direct' | 'product' | 'shop';
  type_url: string;
  product_id: number | null;
  shop_id: number | null;
}

/** An article of the operator about a shop, and its parts, each of which may be about another one. */
export interface Post {
  id: number;
  parent_id: number | null;
  name: Text;
  subname: Text;
  description: Text;
  shop_id: number | null;
  /** Null when the operator itself speaks. */
  created_user_id: number | null;
  created_at: string;
}
