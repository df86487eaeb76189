import type { Agency } from '../city/records';
import { said } from '../city/words';
import { refuse, routes, signedIn, type Ask } from './context';
import { agencyFee } from './order-record';
import { runsShop } from './rights';

const view = (agency: Agency, { locale }: Ask) => ({
  id: agency.id,
  name: said(agency, 'name', locale),
  thumb_url: agency.thumb_url,
});

export const agencies = routes({
  'GET /agencies/my/ids': ({ city, user }) => (user ? city.agencies.of(user.id).map(({ id }) => id) : []),

  'GET /agencies': (ask) =>
    ask.city.agencies
      .all()
      .filter((agency) => !ask.query['filter_city'] || agency.city === ask.query['filter_city'])
      .map((agency) => view(agency, ask)),

  /** Who could bring this order, and for how much. */
  'GET /agencies/orders/:order_id': (ask) => {
    const user = signedIn(ask);
    const order = ask.book.orders.get(ask.params['order_id']);
    const shop = ask.city.shops.get(order?.shop_id);
    if (!order || !shop) throw refuse(404, 'Not found.');
    if (!runsShop(shop, user)) throw refuse(403, 'This action is unauthorized.');
    return ask.city.agencies
      .all()
      .filter((agency) => agency.city === shop.city)
      .map((agency) => ({
        ...view(agency, ask),
        on_sale: true,
        delivery_price: agencyFee(ask, agency.id, order),
        currency: agency.currency,
        sales_time_start_static: agency.sales_time_start_static,
        sales_time_end_static: agency.sales_time_end_static,
      }));
  },
});
