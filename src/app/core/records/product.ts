import type { CartItem } from './cart';
import { Id, RecordFile, TranslationRow } from './common';

/** A film as a stream and as a file, and a short silent cut of it. */
export interface Film {
  id?: Id;
  hls_url?: string;
  hls_thumb_url?: string;
  mp_thumb_url?: string;
  poster_thumb_url?: string;
}

export interface ProductOption {
  id?: Id;
  name?: string;
  /** What it adds to the price of the dish; owners may leave it empty. */
  price?: number | null;
  discount_price?: number | null;
  disabled?: boolean;
  sort?: number | null;
  translations?: TranslationRow[];
}

export interface ProductOptionSet {
  id?: Id;
  name?: string;
  /** Of a "single" set one option is always chosen; of a "multi" set any number. */
  type?: 'single' | 'multi';
  options: ProductOption[];
  selected_options?: ProductOption[];
  sort?: number | null;
  translations?: TranslationRow[];
}

export interface Product {
  id?: Id;
  shop_id?: Id;
  shop_name?: string;
  name?: string;
  /** The shop's own number for it. */
  sku?: string;
  description?: string;
  thumb_url?: string;
  files?: RecordFile[];
  /** None for what is free. */
  price?: number;
  discount_price?: number | null;
  /** The order amount from which the shop's discounts count. */
  shop_discount_limit?: number | null;
  discount?: number;
  discount_except?: boolean;
  currency?: string;
  option_sets_count?: number;
  option_sets?: ProductOptionSet[];
  is_order?: boolean;
  is_stock?: boolean;
  stock?: number;
  is_new?: boolean;
  is_freeze?: boolean;
  is_header?: boolean;
  limit_price?: number | null;
  category_id?: Id;
  owner_id?: Id;
  is_drink?: boolean;
  is_edit?: boolean;
  /** Translations, under the name that they have in orders. */
  product_translations?: TranslationRow[];
  videos?: Film[];
  videos_count?: number;
  files_count?: number;
  /** The record's own pictures take the place of those that the list had. */
  is_file_reset?: boolean;
  likes_count?: number;
  order_items_count?: number;
  score?: number;
  rate?: number;
  up_comments_count?: number;
  down_comments_count?: number;
  exist_comments_count?: number;
  /** The following fields are only sent to the owner. */
  locale_name?: string;
  sort?: number;
  is_main?: boolean;
  is_hidden?: boolean;
  is_display?: boolean;
  is_translate?: boolean;
  tags?: string;
  /** The product's line in the cart: added by the lists of this app, never sent. */
  cartItem?: CartItem;
}

export interface ProductCategory {
  id?: Id;
  category_id?: Id;
  shop_id?: Id;
  name?: string;
  desc?: string;
  sort?: number;
  /** The short name on tiles. */
  grid_name?: string;
  thumb_url?: string;
  products_count?: number;
  new_products_count?: number;
  is_limit_time?: boolean;
  sales_time_start?: string | null;
  sales_time_end?: string | null;
  sales_time_start_static?: string | null;
  sales_time_end_static?: string | null;
  sales_time_start_local?: string | null;
  sales_time_end_local?: string | null;
  is_hidden?: boolean;
  is_delete?: boolean;
  is_header?: boolean;
  products?: Product[];
  translations?: TranslationRow[];
}
