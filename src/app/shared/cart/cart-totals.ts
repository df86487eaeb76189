import { Cart, CartItem } from '@/core/records/cart';
import { Product } from '@/core/records/product';

/** Rounds off what adding decimals leaves behind, or a limit that is reached exactly would be missed. */
export const exact = (amount: number) => Math.round(amount * 10_000) / 10_000;

const sum = <T>(list: T[] | undefined, amount: (entry: T) => number) =>
  (list ?? []).reduce((total, entry) => total + amount(entry), 0);

/** What one piece of a line costs with its options, before any discount. */
export function unitPrice({ product, options }: CartItem): number {
  return product ? exact((product.price ?? 0) + sum(options, ({ price }) => price ?? 0)) : 0;
}

export function subTotal(items: CartItem[]): number {
  return exact(sum(items, (item) => unitPrice(item) * item.qty));
}

/**
 * The cart's two totals. Discounts count from the order amount that the shop has set, which is compared
 * with the whole cart before discounts; a discounted option counts only on a discounted product.
 */
export function cartTotals(items: CartItem[]): Pick<Cart, 'sub_total' | 'discount_amount'> {
  const sub_total = subTotal(items);
  const discount_amount = sum(items, ({ product, options, qty }) =>
    product?.discount_price && reachesLimit(product, sub_total) ? (saving(product) + sum(options, saving)) * qty : 0,
  );
  return { sub_total, discount_amount: exact(discount_amount) };
}

/** What the goods cost after their discounts. */
export const cartAmount = (cart?: Cart) => exact((cart?.sub_total ?? 0) - (cart?.discount_amount ?? 0));

const saving = ({ price, discount_price }: { price?: number | null; discount_price?: number | null }) =>
  price && discount_price ? price - discount_price : 0;

/** A limit of null is none; a product that came without the field has no discount. */
const reachesLimit = ({ shop_discount_limit: limit }: Product, amount: number) =>
  limit !== undefined && amount >= (limit ?? 0);
