import { Id, RecordFile, TranslationRow } from './common';
import { Product, ProductCategory } from './product';
import { User } from './user';

/** One weekly schedule row of a shop. */
export interface ShopSaleWeek {
  id?: Id;
  week?: number;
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

  // What the backend prepares for lists, in the user's language and for their place.
  is_order_label?: string;
  is_order_color?: string;
  comments_count?: number;
  distance?: number;
  delivery_type?: string;
  pre_delivery_price?: number;
  is_discount?: boolean;
  add_info_label?: string;
  low_price_label?: string;

  shop_category_id: Id = '1';
  calling_code = '84';
  currency = 'VND';
  discount = 0;
  payment_methods: string | string[] | null = 'meet-cash';
  limit_price = 0;
  sales_time_start_local = '2019-01-01 10:00:00';
  sales_time_start_static = '2019-01-01 10:00:00';
  sales_time_end_local = '2019-01-01 23:00:00';
  sales_time_end_static = '2019-01-01 23:00:00';
  break_time_start_local = '2019-01-01 16:00:00';
  break_time_start_static = '2019-01-01 16:00:00';
  break_time_end_local = '2019-01-01 16:00:00';
  break_time_end_static = '2019-01-01 16:00:00';
  delivery_time_start_local = '2019-01-01 11:00:00';
  delivery_time_start_static = '2019-01-01 11:00:00';
  delivery_time_end_local = '2019-01-01 23:00:00';
  delivery_time_end_static = '2019-01-01 23:00:00';
  is_display = true;
  ship_price = 0;
  radius = 7;
  rate = 5;
  files: RecordFile[] = [];
  product_categories: ProductCategory[] = [];
  products: Product[] = [];
  workers: User[] = [];
  comments: unknown[] = [];
  ownerships: unknown[] = [];
  is_delivery = true;
  disabled_chat = true;
  is_partner = true;
  country = 'VN';
  industry = 'food';
  city = 'danang';
  timezone = 'Asia/Seoul';
  save_point_percent = 0.1;
  is_event_notification = true;
  add_delivery_duration_minute = 0;
  translations: TranslationRow[] = [];
  videos: unknown[] = [];
  promotions: { text: string }[] = [];
  sale_time_weeks: ShopSaleWeek[] = [];
  delivery_time_weeks: ShopSaleWeek[] = [];
  break_time_weeks: ShopSaleWeek[] = [];
  owner: User = new User();
}
