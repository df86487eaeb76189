import { Id, RecordFile, TranslationRow } from './common';
import { Film, Product, ProductCategory } from './product';
import { User } from './user';

/** One thing that a shop gives with an order. */
export interface Promotion {
  type?: string;
  text: string;
}

/** One weekly schedule row of a shop. */
export interface ShopSaleWeek {
  id?: Id;
  type?: 'sale' | 'delivery' | 'break';
  /** 0 is Monday. */
  day_week?: number | null;
  timezone?: string;
  start_time?: string | null;
  end_time?: string | null;
  start_time_static?: string | null;
  end_time_static?: string | null;
}

/** Hours are date-times on 2019-01-01 of which only the clock part counts. */
export class Shop {
  id?: Id;
  user_id?: Id;
  master_user_id?: Id;
  name?: string;
  /** What the shop has with the operator, to be spent on orders. */
  point?: number;
  description?: string;
  menu_description?: string;
  tags?: string;
  thumb_url?: string;
  address?: string;
  telephone?: string;
  lat?: number;
  lng?: number;
  is_order?: boolean;
  shop_class?: string;
  view_type?: string;
  holiday?: boolean;
  disabled_delivery?: boolean;
  disabled_reservation?: boolean;
  /** The owner may look at it, but change nothing. */
  disabled_modify?: boolean;
  is_approve?: boolean;
  main_product_id?: Id | null;
  addition?: { trx_view_at?: string | null } | null;

  on_pre_order?: boolean;
  default_reservation_date?: string | null;
  is_question?: boolean;
  blackboard?: string;
  hygiene?: string;
  nationality?: string;
  created_at?: string;
  updated_at?: string;
  files_count?: number;
  view_count?: number;

  // How it sells.
  can_packing?: boolean;
  can_pickup?: boolean;
  can_reservation?: boolean;
  is_packing_order?: boolean;
  is_reservation_order?: boolean;
  is_distance_limit_price?: boolean;
  is_door_to_door?: boolean;
  limit_free_price?: number;
  packing_discount_price?: number;
  add_delivery_distance?: number;
  each_distance?: number;
  each_distance_price?: number;
  is_service_product?: boolean;
  service_product_id?: Id | null;
  service_product_limit?: number;
  service_product?: { name?: string } | null;

  // Listings that are paid for, each until its date.
  is_premium?: boolean;
  premium_end_at_static?: string | null;
  highlight_end_at_static?: string | null;

  // What decides whether it can be ordered from, for those who run it.
  closed_delivery?: boolean;
  on_sale_time?: boolean;
  on_delivery?: boolean;
  on_break?: boolean;
  is_holiday?: boolean;
  is_weekly_holiday?: boolean;

  // Counts.
  owner_comments_count?: number;
  likes_count?: number;
  product_likes_count?: number;
  recent_trx_text?: string;
  recent_trx_count?: number;
  all_trx_count?: number;

  // Texts that the backend writes for lists, in the user's language and for their address.
  delivery_title?: string;
  delivery_type_label?: string;
  delivery_time_text?: string;
  reply_time_text?: string;
  /** How long it takes to answer, in seconds. */
  reply_time?: number;
  free_delivery_text?: string;
  delivery_btn_label?: string;
  delivery_btn_color?: string;
  packing_btn_label?: string;
  packing_btn_color?: string;
  reservation_btn_label?: string;
  reservation_btn_color?: string;
  is_order_label?: string;
  is_order_color?: string;
  comments_count?: number;
  distance?: number;
  delivery_type?: string;
  pre_delivery_price?: number;
  is_discount?: boolean;
  add_info_label?: string;
  low_price_label?: string;

  // What a new record begins with. One that the backend has sent may lack any of it.
  shop_category_id?: Id = '1';
  calling_code? = '84';
  currency? = 'VND';
  discount? = 0;
  payment_methods?: string | string[] | null = 'meet-cash';
  limit_price? = 0;
  sales_time_start_local? = '2019-01-01 10:00:00';
  sales_time_start_static? = '2019-01-01 10:00:00';
  sales_time_end_local? = '2019-01-01 23:00:00';
  sales_time_end_static? = '2019-01-01 23:00:00';
  break_time_start_local? = '2019-01-01 16:00:00';
  break_time_start_static? = '2019-01-01 16:00:00';
  break_time_end_local? = '2019-01-01 16:00:00';
  break_time_end_static? = '2019-01-01 16:00:00';
  delivery_time_start_local? = '2019-01-01 11:00:00';
  delivery_time_start_static? = '2019-01-01 11:00:00';
  delivery_time_end_local? = '2019-01-01 23:00:00';
  delivery_time_end_static? = '2019-01-01 23:00:00';
  is_display? = true;
  ship_price? = 0;
  radius? = 7;
  rate? = 5;
  files?: RecordFile[] = [];
  product_categories?: ProductCategory[] = [];
  products?: Product[] = [];
  workers?: User[] = [];
  comments?: unknown[] = [];
  ownerships?: unknown[] = [];
  is_delivery? = true;
  disabled_chat? = true;
  is_partner? = true;
  country? = 'VN';
  industry? = 'food';
  city? = 'danang';
  timezone? = 'Asia/Seoul';
  save_point_percent? = 0.1;
  is_event_notification? = true;
  add_delivery_duration_minute? = 0;
  translations?: TranslationRow[] = [];
  videos?: Film[] = [];
  promotions?: Promotion[] = [];
  sale_time_weeks?: ShopSaleWeek[] = [];
  delivery_time_weeks?: ShopSaleWeek[] = [];
  break_time_weeks?: ShopSaleWeek[] = [];
  /** Null once the owner's account is deleted. */
  owner?: User | null = new User();
}
