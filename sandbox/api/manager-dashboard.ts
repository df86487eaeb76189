import { said } from '../city/words';
import { labelIn } from './code-groups';
import { routes, type Ask } from './context';
import { running } from './manage-todos';
import { openJoins } from './owner-joins';

const nameOf = ({ city, locale }: Ask, shopId: number) => {
  const shop = city.shops.get(shopId);
  return shop && said(shop, 'name', locale);
};

/** All that waits for the operator's people. */
export const managerDashboard = routes({
  'GET /shop-manage/dashboard': (ask) => ({
    todo_reception_processing: running(ask),
    app_orders: ask.book.appOrders
      .all()
      .filter(({ status }) => status === 'pending')
      .reverse()
      .map(({ id, product_id, shop_id, created_at, status }) => {
        const product = ask.city.appProducts.get(product_id);
        return {
          id,
          product_name: product && said(product, 'name', ask.locale),
          shop_id,
          shop_name: nameOf(ask, shop_id),
          created_at,
          status,
          status_name: labelIn('default-status', status),
        };
      }),
    request_points: ask.book.chargeRequests
      .all()
      .filter(({ status }) => status === 'pending' || status === 'temporary-completed')
      .reverse()
      .map(({ id, shop_id, payment_price, payment_currency, payment_method, created_at, status }) => ({
        id,
        shop_name: nameOf(ask, shop_id),
        payment_price,
        payment_currency,
        payment_method_name: labelIn('payment-method', payment_method),
        created_at,
        status,
        status_name: labelIn('default-status', status),
      })),
    owner_joins: openJoins(ask),
  }),
});
