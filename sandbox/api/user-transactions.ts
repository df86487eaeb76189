import { daysFrom, stamp } from '../city/dates';
import { said } from '../city/words';
import type { PlacedOrder } from './book';
import { routes, signedIn, type Ask } from './context';
import { paged } from './resource';

const spent = (ask: Ask, order: PlacedOrder) => ({
  id: order.id,
  user_transaction_category_name: '포인트사용',
  status: order.status === 0 ? 'canceled' : 'completed',
  status_name: order.status === 0 ? '취소' : '완료',
  shop: { name: said(ask.city.shops.get(order.shop_id)!, 'name', ask.locale) },
  point: -order.use_point,
  created_at: order.created_at,
});

/** What somebody had before the city began, in a few steps that lead to today's balance. */
function earned(ask: Ask, total: number) {
  const shops = ask.city.shops.all().slice(0, 4);
  const part = Math.floor(total / 5000) * 1000;
  return shops.map((shop, i) => ({
    id: i + 1,
    user_transaction_category_name: i % 2 ? '리뷰적립' : '주문적립',
    status: 'completed',
    status_name: '완료',
    shop: { name: said(shop, 'name', ask.locale) },
    point: i ? part : total - 3 * part,
    created_at: stamp(daysFrom(ask.now, -3 - 4 * i)),
  }));
}

export const userTransactions = routes({
  'GET /user-transactions-mass': (ask) => {
    const user = signedIn(ask);
    const orders = ask.book.orders.of(user.id).filter(({ use_point }) => use_point > 0);
    const out = orders.filter(({ status }) => status !== 0).reduce((sum, { use_point }) => sum + use_point, 0);
    const total = user.point + out;
    return paged(
      [...orders.reverse().map((order) => spent(ask, order)), ...(total ? earned(ask, total) : [])],
      ask.query,
    );
  },
});
