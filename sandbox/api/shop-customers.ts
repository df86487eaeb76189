import { reviewView } from '../city/review-view';
import type { Shop } from '../city/records';
import { word } from '../city/save';
import { said } from '../city/words';
import { eventsOf, takesVouchers } from './app-events';
import type { Tables, CustomerNote, PlacedOrder } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { customersOf } from './figures';
import { lineRow } from './order-record';
import { paged } from './resource';
import { recordsOfShops, shopsRun, theirShop } from './rights';

/** What a shop keeps about a customer; begun empty when first asked for. */
export const noteOn = ({ customerNotes }: Tables, shop_id: number, user_id: number): CustomerNote =>
  customerNotes.of(shop_id).find((note) => note.user_id === user_id) ??
  customerNotes.add({ shop_id, user_id, is_block: false, memo: '' });

/** Whether the shop takes no orders from who asks. */
export const isBlocked = ({ tables, user }: RequestContext, { id }: Shop): boolean =>
  tables.customerNotes.of(id).some(({ user_id, is_block }) => is_block && user_id === user?.id);

/** Everybody who has dealt with a shop, with what they ordered there. */
function dealings({ tables, city }: RequestContext, shop: Shop): Map<number, PlacedOrder[]> {
  const people = customersOf(tables, shop.id);
  const others = [
    ...tables.events.of(shop.id),
    ...tables.likes.of(shop.id),
    ...tables.customerNotes.of(shop.id),
    ...tables.questions.all().filter(({ shop_id }) => shop_id === shop.id),
    ...city.reviews.of(shop.id).filter(({ parent_id }) => !parent_id),
  ];
  for (const { user_id } of others) if (user_id && !people.has(user_id)) people.set(user_id, []);
  return people;
}

const placed = (orders: PlacedOrder[]) => orders.filter(({ status }) => status !== 0);

function row({ tables, city, locale }: RequestContext, note: CustomerNote, orders: PlacedOrder[]) {
  const { id, name, avatar_url, locale: language } = city.people.get(note.user_id)!;
  return {
    ...note,
    shop: { id: note.shop_id, name: said(city.shops.get(note.shop_id)!, 'name', locale) },
    user: { id, name, avatar_url, locale: language, is_coupon: takesVouchers(tables, id) },
    order_count: placed(orders).length,
  };
}

function record(context: RequestContext, note: CustomerNote) {
  const { tables, city } = context;
  const isTheirs = ({ user_id }: { user_id: number | null }) => user_id === note.user_id;
  const orders = tables.orders.of(note.user_id).filter(({ shop_id }) => shop_id === note.shop_id);
  const likes = tables.likes.of(note.shop_id).filter(isTheirs);
  const last = placed(orders).at(-1);
  return {
    ...row(context, note, orders),
    app_events_count: eventsOf(tables, (shopId) => shopId === note.shop_id).filter(isTheirs).length,
    shop_likes_count: likes.filter(({ product_id }) => product_id === null).length,
    product_likes_count: likes.filter(({ product_id }) => product_id !== null).length,
    last_order: last && {
      items: last.items.map((line) => {
        const { product, qty, options } = lineRow(context, line);
        return { product_name: product?.name ?? '', qty, options: options.map(({ name }) => ({ name })) };
      }),
    },
    shop_comments: city.reviews
      .of(note.shop_id)
      .filter((review) => isTheirs(review) && !review.parent_id)
      .sort((a, b) => b.created_at.localeCompare(a.created_at))
      .slice(0, 10)
      .map((review) => reviewView(city, review, context)),
  };
}

function theirs(context: RequestContext): CustomerNote {
  signedIn(context);
  const note = context.tables.customerNotes.get(context.params['id']);
  if (!note) throw refuse(404, 'Not found.');
  theirShop(context, note.shop_id);
  return note;
}

/** What shops know about their customers, for the shops' own people. */
export const shopCustomers = routes({
  'GET /shop-customers': (context) => {
    const { tables, city } = context;
    const known = shopsRun(context)
      .flatMap((shop) =>
        [...dealings(context, shop)].map(([id, orders]) => ({ ...noteOn(tables, shop.id, id), orders })),
      )
      .sort((a, b) => (a.orders.at(-1)?.id ?? 0) - (b.orders.at(-1)?.id ?? 0));
    const found = recordsOfShops(context, known, ({ user_id }) => city.people.get(user_id)?.name ?? '');
    const { data, ...page } = paged(found, context.query);
    return { ...page, data: data.map(({ record: { orders, ...note } }) => row(context, note, orders)) };
  },

  'GET /shop-customers/shops/:shop_id/users/:user_id': (context) => {
    const shop = theirShop(context, context.params['shop_id']);
    const userId = Number(context.params['user_id']);
    return dealings(context, shop).has(userId) ? record(context, noteOn(context.tables, shop.id, userId)) : {};
  },

  'GET /shop-customers/:id': (context) => record(context, theirs(context)),

  'PUT /shop-customers/:id': (context) => {
    const note = theirs(context);
    const { is_block = note.is_block } = context.body;
    const memo = word(context.body['memo'] ?? note.memo);
    if (typeof is_block !== 'boolean' || memo.length > 191) throw refuse(422, invalid);
    return record(context, context.tables.customerNotes.change(note, { is_block, memo }));
  },
});
