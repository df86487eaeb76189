import { Shop } from './shop';

/** A shop as lists get it: with texts that the backend has made for the user's language, place and time. */
export type ShopListItem = Partial<Shop> & {
  on_sale?: boolean;
  industry_label?: string;
  direct_coupon_formated_price?: string;
  is_new?: boolean;
  is_test?: boolean;
  has_coupon?: boolean;
  score?: number;
  sort_num?: number;
  is_card?: boolean;
  is_point?: boolean;
  event_count?: number;
  is_highlight?: boolean;
  videos_count?: number;
};
