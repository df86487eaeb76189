import { deliveryFee, distance } from '../city/delivery';
import { canEdit } from '../city/product-view';
import type { Agency } from '../city/records';
import { said } from '../city/words';
import { refuse, routes, signedIn, type Ask } from './context';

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
    signedIn(ask);
    const order = ask.book.orders.get(ask.params['order_id']);
    const shop = ask.city.shops.get(order?.shop_id);
    if (!order || !shop) throw refuse(404, 'Not found.');
    if (!canEdit(shop, ask)) throw refuse(403, 'This action is unauthorized.');
    const { lat = shop.lat, lng = shop.lng } = order.ship;
    const km = distance(shop, { lat: Number(lat), lng: Number(lng) });
    return ask.city.agencies
      .all()
      .filter((agency) => agency.city === shop.city)
      .map((agency) => ({
        ...view(agency, ask),
        on_sale: true,
        delivery_price: deliveryFee({ ...agency, ...noLimits, ship_price: agency.base_ship_price }, km),
        currency: agency.currency,
        sales_time_start_static: agency.sales_time_start_static,
        sales_time_end_static: agency.sales_time_end_static,
      }));
  },
});

const noLimits = { min_ship_price: 0, max_ship_price: 0 };
