import { salesState } from '../city/hours';
import { isManager, isSupporter } from '../city/product-view';
import type { Shop } from '../city/records';
import { shopChanges } from '../city/save';
import { newShop } from '../city/shops';
import { isRunning, only, shopPage, shopRow } from '../city/shop-view';
import { stamp } from '../city/dates';
import { easy, said } from '../city/words';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { paged } from './resource';
import { runsShop } from './rights';
import { ownShop } from './shops';

/** The record as the editor takes it: Korean fields, translations beside them, hours as they are stored. */
const editable = (shop: Shop) => ({ ...shop, addition: { trx_view_at: null } });

/** All that decides whether people can order from the shop, the switches apart from the hours. */
function sellingState(shop: Shop, now: Date) {
  const schedule = { ...shop, holiday: false };
  const [doors, orders] = [salesState(schedule, now), salesState(schedule, now, 'delivery')];
  return {
    holiday: shop.holiday,
    disabled_delivery: shop.disabled_delivery,
    disabled_modify: shop.disabled_modify,
    closed_delivery: shop.closed_delivery,
    is_approve: shop.is_approve,
    is_display: shop.is_display,
    on_sale_time: doors === 'open' || doors === 'break',
    on_delivery: orders === 'open' || orders === 'break',
    on_break: doors === 'break' || orders === 'break',
    is_holiday: salesState({ ...schedule, weekly_holiday: '' }, now) === 'holiday',
    is_weekly_holiday: salesState({ ...schedule, holiday_start_static: null }, now) === 'holiday',
    master_user_id: shop.master_user_id,
  };
}

/** A shop in the list of those who run it, with what it has with the operator. */
export function managedRow(context: RequestContext, shop: Shop) {
  const { point, radius, premium_end_at_static, highlight_end_at_static, updated_at } = shop;
  return {
    ...shopRow(context.city, shop, context),
    ...sellingState(shop, context.now),
    point,
    radius,
    is_premium: isRunning(premium_end_at_static, context.now),
    premium_end_at_static,
    highlight_end_at_static,
    updated_at,
    owner: { name: context.city.people.get(shop.user_id)?.name },
  };
}

const mine = ({ city, user }: RequestContext): Shop[] => (user ? city.shops.of(user.id) : []);

/**
 * The shops on somebody's dashboard, in the order in which they picked them. Managers, who look after all, see those
 * that sell most until they pick some.
 */
export function dashboardShops(context: RequestContext): Shop[] {
  const user = signedIn(context);
  const picked = [...new Set((context.query['filter_shop'] ?? '').split(',').filter(Boolean))];
  if (picked.length) {
    return picked.flatMap((id) => {
      const shop = context.city.shops.get(id);
      return shop && runsShop(shop, user) ? [shop] : [];
    });
  }
  if (!isManager(user)) return mine(context);
  const all = context.city.shops.all().sort((a, b) => b.recent_trx_count - a.recent_trx_count);
  return all.slice(0, 5);
}

/** The shops that this person looks after: the operator's people all of them, owners and their representatives their own. */
function managed(context: RequestContext) {
  const user = signedIn(context);
  const { search_text = '', sort_key = '', sort_direction } = context.query;
  const wanted = easy(search_text);
  const helps = isSupporter(user);
  const rows = context.city.shops
    .all()
    .filter(
      (shop) =>
        (helps || runsShop(shop, user)) && easy(`${shop.name} ${said(shop, 'name', context.locale)}`).includes(wanted),
    )
    .map((shop) => ({
      ...shopPage(context.city, shop, context),
      ...sellingState(shop, context.now),
    }));
  if (sort_key === 'updated_at' || sort_key === 'name') rows.sort((a, b) => a[sort_key].localeCompare(b[sort_key]));
  return paged(sort_direction === 'desc' ? rows.reverse() : rows, context.query);
}

/** The shop in the path, unless the operator has closed it to its owner's changes. */
function openShop(context: RequestContext): Shop {
  const shop = ownShop(context);
  if (shop.disabled_modify && !isManager(context.user)) throw refuse(403, 'This action is unauthorized.');
  return shop;
}

/** A new first picture also becomes the shop's thumbnail. */
function withFace(fields: Partial<Shop>, shop?: Shop): Partial<Shop> {
  const [face] = fields.files ?? [];
  return face && face.url !== shop?.files[0]?.url ? { ...fields, thumb_url: face.url } : fields;
}

/** Shops as those who run them see and change them. */
export const ownShops = routes({
  'GET /shops': (context) => {
    const page = managed(context);
    return { ...page, shops: page.data };
  },

  'GET /shops-mass': managed,

  'GET /myshop-ids': (context) => mine(context).map(({ id }) => id),

  /** A dashboard asks with its filter, also an empty one. */
  'GET /myshops': (context) => {
    const { fields, filter_shop } = context.query;
    const shops = filter_shop === undefined ? mine(context) : dashboardShops(context);
    const rows = shops.map((shop) => managedRow(context, shop));
    return fields ? rows.map((row) => only(row, fields)) : rows;
  },

  'GET /shops/:id': (context) => editable(ownShop(context)),

  /** A new shop shows up once the operator has approved it. */
  'POST /shops': (context) => {
    const user = signedIn(context);
    const blank = newShop(user.id, context.now);
    const fields = shopChanges(
      { ...blank, id: 0 },
      context.body,
      isManager(user) ? 'manager' : 'founder',
      context.city.nextId,
    );
    if (!fields.name?.trim() || !fields.lat || !fields.lng) throw refuse(422, invalid);
    return editable(context.city.shops.add({ ...blank, ...withFace(fields), user_id: user.id }));
  },

  'PUT /shops/:id': (context) => {
    const shop = openShop(context);
    const fields = shopChanges(shop, context.body, isManager(context.user) ? 'manager' : 'owner', context.city.nextId);
    if (fields.name !== undefined && !fields.name.trim()) throw refuse(422, invalid);
    return editable(context.city.shops.change(shop, { ...withFace(fields, shop), updated_at: stamp(context.now) }));
  },

  'PUT /shops/:id/sales-status': (context) => {
    const shop = openShop(context);
    const asked = shopChanges(shop, context.body, 'owner', context.city.nextId);
    const { holiday = shop.holiday, disabled_delivery = shop.disabled_delivery } = asked;
    context.city.shops.change(shop, { holiday, disabled_delivery, updated_at: stamp(context.now) });
    return managedRow(context, shop);
  },
});
