import { findProduct, isServed, optionRow, productRow, requiredSets } from '../city/product-view';
import type { Shop } from '../city/records';
import { list, record, word } from '../city/save';
import { invalid, refuse, type RequestContext } from './context';
import { say } from './texts';

type Wrong = '' | 'removed' | 'display' | 'stock';

const most = 1000;

const unknownOption = ({ id, name, price }: Record<string, unknown>) => ({
  id: word(id),
  name: word(name),
  price: Number(word(price)) || 0,
  discount_price: null,
  disabled: true,
});

/**
 * A line of a cart as the shop sells it now: fresh prices, and beside them what is wrong with it. `taken` counts
 * what the lines before it need of each product.
 */
function checkedLine(
  context: RequestContext,
  shop: Shop,
  line: Record<string, unknown>,
  id: number,
  taken: Map<number, number>,
) {
  const sent = record(line['product']);
  const found = findProduct(context.city, word(sent['id'] ?? line['product_id']));
  const qty = Math.max(0, Math.min(most, Math.trunc(Number(word(line['qty']))) || 0));
  const wrong = (status: Wrong, text = '') => ({ status, status_text: text });
  if (found?.shop.id !== shop.id) {
    // A line that isn't sold any more goes back as it was sent, so that the customer recognises it.
    return { id, qty, sent, options: list(line['options']), ...wrong('removed', say('gone', context.locale)) };
  }
  const { product } = found;
  const offered = product.option_sets.flatMap((set) => set.options);
  const asked = list(line['options']).map((sent) => ({
    sent,
    option: offered.find(({ id }) => String(id) === word(sent['id'])),
  }));
  const chosen = asked.flatMap(({ option }) => (option && !option.disabled ? option : []));
  const isComplete =
    chosen.length === asked.length &&
    requiredSets(product).every(({ options }) => chosen.filter((option) => options.includes(option)).length === 1);
  const isOnSale =
    product.is_display && isServed(context.city.menuCategories.get(product.category_id), shop, context.now);
  const row = productRow(product, shop, context);
  const needed = (taken.get(product.id) ?? 0) + qty;
  taken.set(product.id, needed);
  const state = !isOnSale
    ? wrong('display', say('offSale', context.locale))
    : product.is_stock && product.stock < needed
      ? wrong('stock', product.stock > 0 ? say('left', context.locale, product.stock) : say('soldOut', context.locale))
      : isComplete
        ? wrong('')
        : wrong('display', say('optionGone', context.locale));
  return {
    id,
    qty,
    product_id: product.id,
    product: row,
    // Options that are gone stay in the line, which counts as wrong until the customer has chosen again.
    options: asked.map(({ sent, option }) =>
      option ? optionRow(option, product, row.discount, context.locale) : unknownOption(sent),
    ),
    kept: { is_option_discount: product.is_option_discount, options: chosen },
    ...state,
  };
}

export type CheckedLine = ReturnType<typeof checkedLine>;
export type SoundLine = Extract<CheckedLine, { kept: unknown }>;

/** The cart's shop and lines; a body that is no cart is refused. */
export function checked(context: RequestContext, sent: unknown): { shop: Shop; lines: CheckedLine[] } {
  const { shop_id, items } = record(sent);
  const shop = context.city.shops.get(word(shop_id));
  if (!shop || !Array.isArray(items) || items.length > 200) throw refuse(422, invalid);
  const taken = new Map<number, number>();
  return { shop, lines: list(items).map((line, i) => checkedLine(context, shop, line, i + 1, taken)) };
}

export const isSound = (line: CheckedLine): line is SoundLine => 'kept' in line;

/** The lines as carts and orders hold them. */
export const shown = (lines: CheckedLine[]) =>
  lines.map((line) => {
    if (!isSound(line)) {
      const { sent, ...rest } = line;
      return { ...rest, product_id: sent['id'], product: sent };
    }
    const { kept: _, ...rest } = line;
    return rest;
  });
