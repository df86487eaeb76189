import { salesState } from '../city/hours';
import { isManager, isSupporter } from '../city/product-view';
import type { Shop } from '../city/records';
import { shopChanges } from '../city/save';
import { newShop } from '../city/shops';
import { isRunning, only, shopPage, shopRow } from '../city/shop-view';
import { stamp } from '../city/dates';
import { easy } from '../city/streets';
import { said } from '../city/words';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { paged } from './resource';
import { runsShop } from './rights';
import { ownShop } from './shops';

/** The record as the editor takes it: Korean fields, translations beside them, hours as they are stored. */
const editable = (shop: Shop) => ({ ...shop, addition: { trx_view_at: null } });

/** Whatever decides if it can be ordered from. The switches are told apart from the hours. */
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
export function managedRow(ask: Ask, shop: Shop) {
  const { point, radius, premium_end_at_static, highlight_end_at_static, updated_at } = shop;
  return {
    ...shopRow(ask.city, shop, ask),
    ...sellingState(shop, ask.now),
    point,
    radius,
    is_premium: isRunning(premium_end_at_static, ask.now),
    premium_end_at_static,
    highlight_end_at_static,
    updated_at,
    owner: { name: ask.city.people.get(shop.user_id)?.name },
  };
}

const mine = ({ city, user }: Ask): Shop[] => (user ? city.shops.of(user.id) : []);

/**
 * The shops on somebody's dashboard, in the order in which they picked them. Managers, who look after all, see those
 * that sell most until they pick some.
 */
export function dashboardShops(ask: Ask): Shop[] {
  const user = signedIn(ask);
  const picked = [...new Set((ask.query['filter_shop'] ?? '').split(',').filter(Boolean))];
  if (picked.length) {
    return picked.flatMap((id) => {
      const shop = ask.city.shops.get(id);
      return shop && runsShop(shop, user) ? [shop] : [];
    });
  }
  if (!isManager(user)) return mine(ask);
  const all = ask.city.shops.all().sort((a, b) => b.recent_trx_count - a.recent_trx_count);
  return all.slice(0, 5);
}

/** The shops that this person looks after: the operator's people all of them, owners and their representatives their own. */
function managed(ask: Ask) {
  const user = signedIn(ask);
  const { search_text = '', sort_key = '', sort_direction } = ask.query;
  const wanted = easy(search_text);
  const helps = isSupporter(user);
  const rows = ask.city.shops
    .all()
    .filter(
      (shop) =>
        (helps || runsShop(shop, user)) && easy(`${shop.name} ${said(shop, 'name', ask.locale)}`).includes(wanted),
    )
    .map((shop) => ({
      ...shopPage(ask.city, shop, ask),
      ...sellingState(shop, ask.now),
    }));
  if (sort_key === 'updated_at' || sort_key === 'name') rows.sort((a, b) => a[sort_key].localeCompare(b[sort_key]));
  return paged(sort_direction === 'desc' ? rows.reverse() : rows, ask.query);
}

/** The shop in the path, unless the operator has closed it to its owner's changes. */
function openShop(ask: Ask): Shop {
  const shop = ownShop(ask);
  if (shop.disabled_modify && !isManager(ask.user)) throw refuse(403, 'This action is unauthorized.');
  return shop;
}

/** What customers see first is the first picture, unless the shop has one of its own. */
function withFace(fields: Partial<Shop>, shop?: Shop): Partial<Shop> {
  const [face] = fields.files ?? [];
  return face && face.url !== shop?.files[0]?.url ? { ...fields, thumb_url: face.url } : fields;
}

/** Shops as those who run them see and change them. */
export const ownShops = routes({
  'GET /shops': (ask) => {
    const page = managed(ask);
    return { ...page, shops: page.data };
  },

  'GET /shops-mass': managed,

  'GET /myshop-ids': (ask) => mine(ask).map(({ id }) => id),

  /** A dashboard asks with its filter, also an empty one. */
  'GET /myshops': (ask) => {
    const { fields, filter_shop } = ask.query;
    const shops = filter_shop === undefined ? mine(ask) : dashboardShops(ask);
    const rows = shops.map((shop) => managedRow(ask, shop));
    return fields ? rows.map((row) => only(row, fields)) : rows;
  },

  'GET /shops/:id': (ask) => editable(ownShop(ask)),

  /** A new shop shows up once the operator has approved it. */
  'POST /shops': (ask) => {
    const user = signedIn(ask);
    const blank = newShop(user.id, ask.now);
    const fields = shopChanges({ ...blank, id: 0 }, ask.body, isManager(user) ? 'manager' : 'founder', ask.city.nextId);
    if (!fields.name?.trim() || !fields.lat || !fields.lng) throw refuse(422, invalid);
    return editable(ask.city.shops.add({ ...blank, ...withFace(fields), user_id: user.id }));
  },

  'PUT /shops/:id': (ask) => {
    const shop = openShop(ask);
    const fields = shopChanges(shop, ask.body, isManager(ask.user) ? 'manager' : 'owner', ask.city.nextId);
    if (fields.name !== undefined && !fields.name.trim()) throw refuse(422, invalid);
    return editable(ask.city.shops.change(shop, { ...withFace(fields, shop), updated_at: stamp(ask.now) }));
  },

  'PUT /shops/:id/sales-status': (ask) => {
    const shop = openShop(ask);
    const asked = shopChanges(shop, ask.body, 'owner', ask.city.nextId);
    const { holiday = shop.holiday, disabled_delivery = shop.disabled_delivery } = asked;
    ask.city.shops.change(shop, { holiday, disabled_delivery, updated_at: stamp(ask.now) });
    return managedRow(ask, shop);
  },
});
