import type { Agency } from '../city/records';
import { said } from '../city/words';
import { refuse, routes, signedIn, type RequestContext } from './context';
import { agencyFee } from './order-record';
import { runsShop } from './rights';

const view = (agency: Agency, { locale }: RequestContext) => ({
  id: agency.id,
  name: said(agency, 'name', locale),
  thumb_url: agency.thumb_url,
});

export const agencies = routes({
  'GET /agencies/my/ids': ({ city, user }) => (user ? city.agencies.of(user.id).map(({ id }) => id) : []),

  'GET /agencies': (context) =>
    context.city.agencies
      .all()
      .filter((agency) => !context.query['filter_city'] || agency.city === context.query['filter_city'])
      .map((agency) => view(agency, context)),

  /** Who could bring this order, and for how much. */
  'GET /agencies/orders/:order_id': (context) => {
    const user = signedIn(context);
    const order = context.tables.orders.get(context.params['order_id']);
    const shop = context.city.shops.get(order?.shop_id);
    if (!order || !shop) throw refuse(404, 'Not found.');
    if (!runsShop(shop, user)) throw refuse(403, 'This action is unauthorized.');
    return context.city.agencies
      .all()
      .filter((agency) => agency.city === shop.city)
      .map((agency) => ({
        ...view(agency, context),
        on_sale: true,
        delivery_price: agencyFee(context, agency.id, order),
        currency: agency.currency,
        sales_time_start_static: agency.sales_time_start_static,
        sales_time_end_static: agency.sales_time_end_static,
      }));
  },
});
