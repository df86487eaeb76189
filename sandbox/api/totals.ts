interface Priced {
  price: number;
  discount_price?: number | null | undefined;
}

export interface Line {
  qty: number;
  product?: (Priced & { shop_discount_limit?: number | null }) | null;
  options?: Priced[];
}

const exact = (amount: number) => Math.round(amount * 10_000) / 10_000;
const saved = ({ price, discount_price }: Priced) => (discount_price ? price - discount_price : 0);
const all = <T>(rows: T[] = [], amount: (row: T) => number) => rows.reduce((sum, row) => sum + amount(row), 0);

/**
 * What the goods of a cart cost. Discounts count once the whole cart, before any of them, reaches the shop's limit;
 * an option's discount needs a discounted product. The backend reckons for itself and believes no total it is sent.
 */
export function totals(lines: Line[]): { sub_total: number; discount_amount: number } {
  const sub_total = exact(
    all(lines, ({ product, options, qty }) =>
      product ? (product.price + all(options, ({ price }) => price)) * qty : 0,
    ),
  );
  const discount_amount = all(lines, ({ product, options, qty }) => {
    const limit = product?.shop_discount_limit;
    if (!product?.discount_price || limit === undefined || sub_total < (limit ?? 0)) return 0;
    return (saved(product) + all(options, saved)) * qty;
  });
  return { sub_total, discount_amount: exact(discount_amount) };
}
