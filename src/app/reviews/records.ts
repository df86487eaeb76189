import { Id } from '@/core/records/common';

/** A customer's review of a shop. */
export interface ShopComment {
  id?: Id;
  shop_id?: Id;
  shop_name?: string;
  user_id?: Id;
  user_name?: string;
  rating?: number;
  comment?: string;
  thumb_url?: string;
}
