import { CartItem } from '@/core/records/cart';
import { Product } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';

/** The product as the cart keeps it, without `cartItem`: that would nest deeper with every change. */
export function unmarked({ cartItem: _mark, ...product }: Product): Product {
  return product;
}

/**
 * What the cart holds of a listed product: its first line, or a line of quantity 0 to start from. The
 * quantity and the options are the cart's, the product is the list's.
 */
export function markOf(product: Product, items: CartItem[]): CartItem {
  const line = items.find((item) => sameId(item.product?.id, product.id)) ?? {
    ...new CartItem(),
    product_id: product.id,
  };
  return { ...line, product: unmarked(product) };
}
