import { Id } from './common';
import { Product, ProductOption } from './product';

export class CartItem {
  product?: Product;
  product_id?: Id;
  qty = 0;
  /** A line without any list of options can't be matched to another. */
  options?: ProductOption[] = [];
  status?: string;
  status_text?: string;
}

/** The one cart of this device; stored and sent to the backend in this shape. */
export class Cart {
  shop_id?: Id;
  sub_total = 0;
  discount_amount = 0;
  items: CartItem[] = [];
}
