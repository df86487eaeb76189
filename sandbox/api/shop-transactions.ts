import { said } from '../city/words';
import { routes } from './context';
import { paged } from './resource';
import { recordsOfShops } from './rights';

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
