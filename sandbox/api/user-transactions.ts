/*
 * Answers a signed-in customer with one page of their point moves, each with its Korean category
 * and status names. The signed-in id picks the rows, and the shop's name is said in the language
 * of the request.
 */
import { said } from '../city/words';
import type { PointMove } from './tables';
import { routes, signedIn } from './context';
import { paged } from './resource';

const categories: Record<PointMove['category'], string> = { order: '포인트사용', review: '리뷰적립' };
const states: Record<PointMove['status'], string> = { completed: '완료', canceled: '취소' };

export const userTransactions = routes({
  'GET /user-transactions-mass': (context) => {
    // Reversing comes before paging, so page one starts at the end of the whole list.
    const { data, ...page } = paged(context.tables.pointMoves.of(signedIn(context).id).reverse(), context.query);
    return {
      ...page,
      data: data.map(({ id, shop_id, category, status, point, created_at }) => {
        // When no shop has this id, the answer leaves out the shop field, as spreading undefined
        // adds nothing.
        const shop = context.city.shops.get(shop_id);
        return {
          id,
          user_transaction_category_name: categories[category],
          status,
          status_name: states[status],
          ...(shop && { shop: { name: said(shop, 'name', context.locale) } }),
          point,
          created_at,
        };
      }),
    };
  },
});
