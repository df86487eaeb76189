import { isManager } from '../city/product-view';
import type { Shop } from '../city/records';
import { shopChanges } from '../city/save';
import { newShop } from '../city/shops';
import { only, shopPage, shopRow } from '../city/shop-view';
import { stamp } from '../city/dates';
import { plain } from '../city/streets';
import { said } from '../city/words';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { paged } from './resource';
import { runsShop } from './rights';
import { ownShop } from './shops';

/** The record as the editor takes it: Korean fields, translations beside them, hours as they are stored. */
const editable = (shop: Shop) => ({ ...shop, addition: { trx_view_at: null } });

const sellingState = ({ holiday, disabled_delivery, master_user_id }: Shop) => ({
  holiday,
  disabled_delivery,
  master_user_id,
});

const mine = ({ city, user }: Ask): Shop[] => (user ? city.shops.of(user.id) : []);

/** The shops that this person looks after: managers all of them, owners and their representatives their own. */
function managed(ask: Ask) {
  const user = signedIn(ask);
  const { search_text = '', sort_key = '', sort_direction } = ask.query;
  const easy = (text: string) => plain(text).toLowerCase().trim();
  const wanted = easy(search_text);
  const rows = ask.city.shops
    .all()
    .filter((shop) => runsShop(shop, user) && easy(`${shop.name} ${said(shop, 'name', ask.locale)}`).includes(wanted))
    .map((shop) => ({
      ...shopPage(ask.city, shop, ask),
      ...sellingState(shop),
      is_approve: shop.is_approve,
      is_display: shop.is_display,
    }));
  if (sort_key === 'updated_at' || sort_key === 'name') rows.sort((a, b) => a[sort_key].localeCompare(b[sort_key]));
  return paged(sort_direction === 'desc' ? rows.reverse() : rows, ask.query);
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

  'GET /myshops': (ask) => {
    const { fields } = ask.query;
    return mine(ask).map((shop) => {
      const { point, radius, premium_end_at_static, highlight_end_at_static } = shop;
      const record = {
        ...shopRow(ask.city, shop, ask),
        ...sellingState(shop),
        point,
        radius,
        premium_end_at_static,
        highlight_end_at_static,
      };
      return fields ? only(record, fields) : record;
    });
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
    const shop = ownShop(ask);
    const role = isManager(ask.user) ? 'manager' : 'owner';
    if (shop.disabled_modify && role === 'owner') throw refuse(403, 'This action is unauthorized.');
    const fields = shopChanges(shop, ask.body, role, ask.city.nextId);
    if (fields.name !== undefined && !fields.name.trim()) throw refuse(422, invalid);
    return editable(ask.city.shops.change(shop, { ...withFace(fields, shop), updated_at: stamp(ask.now) }));
  },

  'PUT /shops/:id/sales-status': (ask) => {
    const shop = ownShop(ask);
    const asked = shopChanges(shop, ask.body, 'owner', ask.city.nextId);
    const { holiday = shop.holiday, disabled_delivery = shop.disabled_delivery } = asked;
    ask.city.shops.change(shop, { holiday, disabled_delivery, updated_at: stamp(ask.now) });
    return { ...shopRow(ask.city, shop, ask), ...sellingState(shop) };
  },
});
