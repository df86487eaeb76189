import { OrderItem } from '@/core/records/order';

type Line = Pick<OrderItem, 'qty' | 'product' | 'product_price'>;

/** What the line cost without its options. Amounts may arrive as text. */
export const lineAmount = ({ product_price, product, qty }: Line): number =>
  (Number(product_price ?? 0) || Number(product?.price ?? 0)) * qty;

export const optionAmount = ({ price }: { price?: number | string | null }, { qty }: Pick<Line, 'qty'>): number =>
  Number(price ?? 0) * qty;

/** What the line would cost today, with its options. */
export const amountNow = ({ product, options = [], qty }: Pick<OrderItem, 'qty' | 'product' | 'options'>): number =>
  product ? options.reduce((sum, { price }) => sum + Number(price ?? 0), Number(product.price ?? 0)) * qty : 0;
