import { Id, RecordFile } from '@/core/records/common';
import { Product } from '@/core/records/product';

/** What the author thinks of one ordered dish; fields that the backend put in go back with it. */
export interface ProductVerdict {
  product_name?: string;
  /** Never both. */
  selected_up?: boolean;
  selected_down?: boolean;
  comment?: string;
}

/** Something that the owner could do better; fields that the backend put in go back with it. */
export interface Suggestion {
  title?: string;
  checked?: boolean;
}

/** A customer's review of a shop, or the shop's answer to one: that has a `parent_id`. */
export interface ShopComment {
  id?: Id;
  shop_id?: Id;
  shop_name?: string;
  shop_owner_id?: Id;
  shop_master_id?: Id;
  user_id?: Id;
  user_name?: string;
  /** Empty for a review without an order. */
  order_id?: Id;
  parent_id?: Id;
  /** Of an answer: the review that it answers. */
  ancestors?: ShopComment[];
  /** Of a review: the shop's answer. */
  descendants?: ShopComment[];
  rating?: number;
  /** May hold markup, which comes from its author. */
  comment?: string;
  trans_text?: string;
  origin_comment?: string;
  files?: RecordFile[];
  thumb_url?: string;
  order_items?: { product?: Product | null }[];
  created_at?: string;
  /** For the shop's owner alone. */
  is_owner?: boolean;
  /** Hidden by the operator. */
  is_blind?: boolean;
  is_pin?: boolean;
  /** Whether who asked may edit it. */
  is_edit?: boolean;
  /** Waits for its release. */
  is_pending?: boolean;
  product_comments?: ProductVerdict[];
  selected_options?: Suggestion[];
}

/** What the backend takes to store a review; empty texts where there is no order, or nothing to answer. */
export interface ShopCommentBody {
  comment: string;
  rating: number;
  order_id: Id;
  parent_id: Id;
  shop_id: Id;
  is_owner?: boolean;
  product_comments: ProductVerdict[];
  selected_options: Suggestion[];
  files: RecordFile[];
}

export interface SortOption {
  value: string;
  label: string;
  byDefault?: boolean;
}

/** The rating and the counts of a shop's reviews. */
export interface ShopCommentInfo {
  shop_name?: string;
  rate?: number;
  rating_count?: Partial<Record<`rating_${1 | 2 | 3 | 4 | 5}`, number>>;
  comments_count?: number;
  owner_comments_count?: number;
  pending_comments_count?: number;
  shop_comment_sort_options?: SortOption[];
}

/** A line about one dish. */
export interface ProductComment {
  comment?: string;
  /** 5 for a thumb up, 1 for one down. */
  rating?: number;
  created_at?: string;
}

/** A product as its own page has it, with what people said about it. */
export interface ReviewedProduct extends Product {
  shop_comment_files?: { url?: string; shop_comment_id: Id }[];
  exist_comments?: ProductComment[];
}

/** What one user tells the operator about another. */
export interface Complaint {
  id?: Id;
  complaint_user_id: Id;
  comment_id?: Id;
  shop_id?: Id | null;
  description?: string;
}
