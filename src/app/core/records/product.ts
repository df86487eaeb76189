import type { CartItem } from './cart';
import { Id, RecordFile, TranslationRow } from './common';

export interface ProductOption {
  id?: Id;
  name?: string;
  price: number;
  discount_price?: number | null;
}

export interface ProductOptionSet {
  id?: Id;
  name?: string;
  options: ProductOption[];
}

export interface Product {
  id?: Id;
  shop_id?: Id;
  shop_name?: string;
  name?: string;
  description?: string;
  thumb_url?: string;
  files?: RecordFile[];
  price: number;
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
  videos_count?: number;
  /** What the cart holds of it: put there by the lists of this app, never sent. */
  cartItem?: CartItem;
}

export class ProductCategory {
  id?: Id;
  shop_id?: Id;
  name?: string;
  desc?: string;
  sort?: number;
  is_limit_time?: boolean;
  sales_time_start_local?: string | null;
  sales_time_end_local?: string | null;
  is_hidden?: boolean;
  is_delete?: boolean;
  is_header?: boolean;
  products: Product[] = [];
  translations: TranslationRow[] = [];
}
