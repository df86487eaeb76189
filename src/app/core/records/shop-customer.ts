import { Id, Locale } from './common';

/** A person as the customer of one shop, with what its people keep about them. */
export interface ShopCustomer {
  id?: Id;
  shop_id?: Id;
  shop?: { name?: string };
  user_id?: Id;
  user?: {
    name?: string;
    avatar_url?: string | null;
    locale?: Locale;
    /** Whether they accept vouchers. */
    is_coupon?: boolean;
  };
  /** The shop takes no orders from them. */
  is_block?: boolean;
  /** For the shop's people alone. */
  memo?: string | null;
  order_count?: number;
  app_events_count?: number;
  shop_likes_count?: number;
  product_likes_count?: number;
  last_order?: { items?: { product_name: string; qty: number; options?: { name: string }[] }[] } | null;
  shop_comments?: CustomerReview[];
}

interface CustomerReview {
  id?: Id;
  shop_id?: Id;
  shop_name?: string;
  user_name?: string;
  rating?: number;
  comment?: string;
  thumb_url?: string;
}
