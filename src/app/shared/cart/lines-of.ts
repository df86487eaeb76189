import { CartItem } from '@/core/records/cart';
import { Id } from '@/core/records/common';

/** What is in a cart, to be compared: its shop, and of each line the dish, its options and how many. */
export const linesOf = ({ shop_id, items }: { shop_id?: Id; items: CartItem[] }): string =>
  [
    `${shop_id}`,
    ...items.map(({ product, product_id, options = [], qty }) =>
      [product?.id ?? product_id, ...options.map(({ id }) => id), `× ${qty}`].join(' '),
    ),
  ].join('\n');
