import type { Shop } from '../city/records';
import { easy } from '../city/streets';
import { said } from '../city/words';
import { routes, signedIn, type RequestContext } from './context';
import { paged } from './resource';
import { runsShop } from './rights';

/** The records of the shops that somebody runs, newest first, in which a text stands. */
export function recordsOfShops<T extends { id: number; shop_id: number }>(
  context: RequestContext,
  records: T[],
  textOf: (record: T) => string = () => '',
): { record: T; shop: Shop }[] {
  const user = signedIn(context);
  const wanted = easy(context.query['search_text'] ?? '');
  return records.reverse().flatMap((record) => {
    const shop = context.city.shops.get(record.shop_id);
    if (!shop || !runsShop(shop, user)) return [];
    const words = `${record.id} ${shop.name} ${said(shop, 'name', context.locale)} ${textOf(record)}`;
    return easy(words).includes(wanted) ? [{ record, shop }] : [];
  });
}

export const shopTransactions = routes({
  'GET /shop-transactions-mass': (context) => {
    const found = recordsOfShops(context, context.tables.shopTransactions.all(), ({ note }) => note);
    const { data, ...page } = paged(found, context.query);
    return {
      ...page,
      data: data.map(({ record: { before, shop_id: _, ...record }, shop }) => ({
        ...record,
        shop: { id: shop.id, name: said(shop, 'name', context.locale) },
        histories: [
          {
            before_shop_point: before,
            change_shop_point: record.point,
            final_shop_point: before + record.point,
            created_at: record.created_at,
          },
        ],
      })),
    };
  },
});
