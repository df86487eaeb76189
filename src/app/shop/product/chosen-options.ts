import { Cart, CartItem } from '@/core/records/cart';
import { Id } from '@/core/records/common';
import { Product, ProductOption, ProductOptionSet } from '@/core/records/product';

/** Of each set, what is chosen: one option of a single set, any of a multi set. */
export type Choice = ReadonlyMap<ProductOptionSet, readonly (Id | undefined)[]>;

const ofType = (type: string) => (set: ProductOptionSet) => set.type === type;

/** Single sets come first, whatever their place in the record. */
export function orderedSets({ option_sets = [] }: Product): ProductOptionSet[] {
  return [...option_sets.filter(ofType('single')), ...option_sets.filter(ofType('multi'))];
}

/** What was chosen already stays as far as it can still be had. */
export function firstChoice(sets: readonly ProductOptionSet[], known: Choice = new Map()): Choice {
  const before = new Map([...known].map(([{ id }, ids]) => [id, ids]));
  return new Map(
    sets.map((set) => {
      const { options = [] } = set;
      const open = options.filter(({ disabled }) => !disabled).map(({ id }) => id);
      const kept = open.filter((id) => before.get(set.id)?.includes(id));
      return [set, kept.length || set.type !== 'single' ? kept : open.slice(0, 1)];
    }),
  );
}

/** In the order of the sets and their options: the cart tells lines apart by it. */
export function chosenOptions(choice: Choice): ProductOption[] {
  return [...choice].flatMap(([{ options = [] }, ids]) => options.filter(({ id }) => ids.includes(id)));
}

/**
 * The amount on the button that adds to the cart. It is a preview: a discount with a limit counts when the cart, as it
 * was when the dish was opened, has reached that.
 */
export function lineAmount({ product, options = [], qty }: CartItem, cart?: Cart): number {
  if (!product) return 0;
  const isReduced = (product.shop_discount_limit ?? 0) <= (cart?.sub_total ?? 0);
  const unit = (isReduced && product.discount_price) || product.price || 0;
  return (unit + options.reduce((sum, option) => sum + (option.discount_price || option.price || 0), 0)) * qty;
}
