import { stamp } from '../city/dates';
import { word } from '../city/save';
import { said } from '../city/words';
import { usualSettings, type AppEvent, type Tables } from './tables';
import { invalid, refuse, routes, type RequestContext } from './context';
import { paged } from './resource';
import { shopsRun } from './rights';

const categories = ['question_purchase', 'call_purchase', 'grab_purchase'];

export const takesVouchers = ({ settings }: Tables, userId: number): boolean =>
  (settings.get(userId) ?? usualSettings).is_coupon;

/** What shops see of a visitor. Of the phone's push token they get only the beginning. */
export const visitor = (
  { tables, city }: RequestContext,
  { user_id, device_token }: Pick<AppEvent, 'user_id' | 'device_token'>,
) => ({
  user_id,
  user_name: city.people.get(user_id)?.name ?? '',
  user_is_coupon: !!user_id && takesVouchers(tables, user_id),
  device_token: device_token.slice(0, 5),
});

/** Who wanted to buy in these shops, latest first. Each order counts, whether or not the app told of it. */
export function eventsOf({ events, orders }: Tables, isAsked: (shopId: number) => boolean) {
  const placed = orders.all().filter(({ shop_id }) => isAsked(shop_id));
  return [
    ...events.all().filter(({ shop_id }) => isAsked(shop_id)),
    ...placed.map(({ id, shop_id, user_id, created_at }) => ({
      id: `order-${id}`,
      category: 'delivery_purchase',
      shop_id,
      user_id,
      device_token: '',
      created_at,
    })),
  ].sort((a, b) => Number(a.created_at < b.created_at) - Number(a.created_at > b.created_at));
}

/** Returns a function that tells whether the user runs a shop. */
export function ownShops(context: RequestContext): (shopId: number) => boolean {
  const own = new Set(shopsRun(context).map(({ id }) => id));
  return (shopId) => own.has(shopId);
}

export const appEvents = routes({
  'POST /app-events': ({ body, tables, city, device, now, user }) => {
    const category = word(body['category']);
    const shop = city.shops.get(word(body['shop_id']));
    if (!shop || ![...categories, 'order_purchase'].includes(category)) throw refuse(422, invalid);
    if (category === 'order_purchase') return {};
    tables.events.add({
      category,
      shop_id: shop.id,
      user_id: user?.id ?? null,
      device_token: user ? '' : device.slice(0, 500),
      created_at: stamp(now),
    });
    return {};
  },

  'GET /app-events': (context) => {
    const { city, tables, query, locale } = context;
    const { filter_category: category, filter_user_id: userId, search_text = '' } = query;
    const wanted = search_text.trim().toLowerCase();
    const nameOf = (shopId: number) => said(city.shops.get(shopId)!, 'name', locale);
    const found = eventsOf(tables, ownShops(context))
      .filter((event) => (!category || event.category === category) && (!userId || String(event.user_id) === userId))
      .filter(
        ({ shop_id, user_id }) =>
          !wanted || `${nameOf(shop_id)} ${city.people.get(user_id)?.name ?? ''}`.toLowerCase().includes(wanted),
      );
    const { data, ...page } = paged(found, query);
    return {
      ...page,
      data: data.map((event) => ({ ...event, ...visitor(context, event), shop_name: nameOf(event.shop_id) })),
    };
  },
});
