import { said } from '../city/words';
import { labelIn } from './code-groups';
import { routes, type RequestContext } from './context';
import { running } from './manage-todos';
import { openJoins } from './owner-joins';

const nameOf = ({ city, locale }: RequestContext, shopId: number) => {
  const shop = city.shops.get(shopId);
  return shop && said(shop, 'name', locale);
};

/** All that waits for the operator's people. */
export const managerDashboard = routes({
  'GET /shop-manage/dashboard': (context) => ({
    todo_reception_processing: running(context),
    app_orders: context.tables.appOrders
      .all()
      .filter(({ status }) => status === 'pending')
      .reverse()
      .map(({ id, product_id, shop_id, created_at, status }) => {
        const product = context.city.appProducts.get(product_id);
        return {
          id,
          product_name: product && said(product, 'name', context.locale),
          shop_id,
          shop_name: nameOf(context, shop_id),
          created_at,
          status,
          status_name: labelIn('default-status', status),
        };
      }),
    request_points: context.tables.chargeRequests
      .all()
      .filter(({ status }) => status === 'pending' || status === 'temporary-completed')
      .reverse()
      .map(({ id, shop_id, payment_price, payment_currency, payment_method, created_at, status }) => ({
        id,
        shop_name: nameOf(context, shop_id),
        payment_price,
        payment_currency,
        payment_method_name: labelIn('payment-method', payment_method),
        created_at,
        status,
        status_name: labelIn('default-status', status),
      })),
    owner_joins: openJoins(context),
  }),
});
