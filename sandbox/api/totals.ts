import type { OrderType } from '../../src/app/core/records/order';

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

export interface Terms {
  type: OrderType;
  /** The shop's people go to a customer who has booked. */
  is_pickup: boolean;
  /** The delivery fee, and the amount of goods from which the shop pays it; 0 for never. */
  fee: number;
  limit_free_price: number;
  /** A courier's price is compared with what the goods cost before their discount. */
  is_courier: boolean;
  packing_discount_price: number;
  payment_point?: number;
  voucher?: number;
}

/** What an order costs in all. It may come out below zero: `agreement` refuses that. */
export function bill(lines: Line[], terms: Terms) {
  const { sub_total, discount_amount } = totals(lines);
  const packing_discount_price = terms.type === 'packing' ? terms.packing_discount_price : 0;
  const isBrought = terms.type === 'delivery' || (terms.type === 'reservation' && terms.is_pickup);
  const limit = terms.limit_free_price;
  const isFree = limit > 0 && (terms.is_courier ? sub_total : exact(sub_total - discount_amount)) >= limit;
  const ship_price = isBrought && !isFree ? terms.fee : 0;
  const off = exact(discount_amount + packing_discount_price);
  const { payment_point = 0, voucher = 0 } = terms;
  return {
    sub_total,
    discount_amount: off,
    packing_discount_price,
    ship_price,
    payment_point,
    grand_total: exact(sub_total + ship_price - off - payment_point - voucher),
  };
}
