import { Id } from '@/core/records/common';
import { Product, ProductCategory } from '@/core/records/product';

export interface ShopTabBanner {
  id?: Id;
  thumb_url?: string;
  /** "coupon", "event" or "promotion"; only the last one has a path. */
  link_type?: string;
  link_path?: string;
}

/** Goods of a tab under a name of their own. */
export interface ShopTabGroup {
  id?: Id;
  shop_id?: Id;
  name?: string;
  desc?: string;
  row_count?: number;
  products?: Product[];
}

export interface ShopTab {
  id?: Id;
  name?: string;
  /** Which goods the tab's grid shows; without it there is none. */
  product_type?: string;
  shop_tab_groups?: ShopTabGroup[];
  shop_tab_banners?: ShopTabBanner[];
  shop_tab_product_categories?: Pick<ProductCategory, 'id' | 'grid_name'>[];
}

export interface ShopTabView {
  shop_tab: ShopTab;
  /** Whether more than the tab's name is here. */
  loaded?: boolean;
}
