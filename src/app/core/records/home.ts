import { Id, Paged, RecordFile } from './common';
import { Product } from './product';
import { Shop } from './shop';

export interface ShopCategory {
  id: Id;
  /** Markup: it may hold a line break. */
  name: string;
  type: '1_food' | '2_other';
  image_url?: string;
  badge_text?: string;
  badge_color?: string;
}

export interface HomeBanner {
  id: Id;
  position: string;
  files: RecordFile[];
  url?: string;
  type?: 'extra' | 'direct' | 'product' | 'shop';
  type_url?: string;
  product_id?: Id;
  shop_id?: Id;
}

/** The operator's business details. */
export interface HomeAppInfo {
  biz_name?: string;
  biz_address?: string;
  biz_ceo_name?: string;
  biz_number?: string;
}

export interface Titled {
  id: Id;
  title: string;
}

export interface HomeIndex {
  mart_list?: Shop[];
  shop_page?: Partial<Paged<Shop>>;
  shop_categories?: ShopCategory[];
  last_notices?: Titled[];
  last_promotions?: Titled[];
  menu_categories?: { id: Id; name: string }[];
  tag_words?: string[];
  app_info?: HomeAppInfo;
  home_banners?: HomeBanner[];
}

export interface HomeShopsProducts {
  all_promotion_shops?: Shop[];
  all_promotion_shop_total?: number;
  is_order_shops?: Shop[];
  is_order_shop_total?: number;
  rank_products?: Product[];
  rank_product_total?: number;
  shop_comments?: unknown[];
  shop_comment_total?: number;
  cheap_products?: Product[];
  cheap_product_total?: number;
  new_shops?: Shop[];
  new_shop_total?: number;
}
