import { Id, RecordFile } from './common';
import { Shop } from './shop';

/** Advertising that the operator sells to shops. */
export interface AppProduct {
  id: Id;
  name: string;
  category: 'home' | 'home-middle' | 'order-top' | 'premium' | 'highlight';
  /** In weeks. */
  period: number;
  price: number;
  currency: string;
  /** Markup. */
  description: string;
  thumb_url: string;
}

/** A shop's purchase of such a product, paid with its biz money. */
export class AppOrder {
  id?: Id;
  status?: string;
  shop_id?: Id;
  shop?: Partial<Shop> | null;
  product_id?: Id;
  product?: Pick<AppProduct, 'name' | 'period'> | null;
  /** "0" asks for a new banner. */
  banner_id?: Id;
  sub_total?: number;
  user?: { name?: string } | null;
  display_start_at_static?: string | null;
  display_end_at_static?: string | null;
  created_at?: string;
}

export interface ShopBanner {
  id: Id;
  name: string;
  position: string;
  /** Empty while the banner is being made. */
  display_end_at_local?: string | null;
  title?: string;
  subtitle?: string;
  files?: RecordFile[];
}
