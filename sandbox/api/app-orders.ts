import type { City } from '../city/city';
import { daysFrom, momentOf, stamp } from '../city/dates';
import type { AppProduct, Banner, Shop } from '../city/records';
import { word } from '../city/save';
import { isRunning } from '../city/shop-view';
import { compose, said } from '../city/words';
import type { AppOrder, Tables } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { moveBizMoney } from './ledger';
import { paged } from './resource';
import { recordsOfShops, theirShop } from './rights';
import { staff } from './shop-manage';
import { ownShop } from './shops';

/** Shops pay with their biz money, so only products in its currency are offered. */
const offeredTo = (city: City, shop?: Shop): AppProduct[] =>
  city.appProducts.all().filter(({ currency }) => !shop || currency === shop.currency);

const needsBanner = ({ category }: AppProduct): boolean => !['premium', 'highlight'].includes(category);

const view = (context: RequestContext, order: AppOrder) => {
  const shop = context.city.shops.get(order.shop_id);
  const product = context.city.appProducts.get(order.product_id);
  return {
    ...order,
    shop: shop && { id: shop.id, name: said(shop, 'name', context.locale) },
    product: product && { id: product.id, name: said(product, 'name', context.locale), period: product.period },
    user: { name: context.city.people.get(order.user_id)?.name },
  };
};

const bannerFor = (shop: Shop, position: string): Omit<Banner, 'id'> => ({
  name: compose((locale) => said(shop, 'name', locale)),
  below: compose((locale) => said(shop, 'tags', locale)),
  position,
  picture: null,
  display_end_at: null,
  type: 'shop',
  type_url: '',
  shop_id: shop.id,
  product_id: null,
});

type World = Pick<RequestContext, 'city' | 'tables' | 'now'>;

/** The shop's banner that was chosen, or a new one that the operator has yet to make. */
function bannerOf({ city }: World, shop: Shop, { category }: AppProduct, asked: string): Banner {
  if (asked && asked !== '0') {
    const banner = city.banners.get(asked);
    if (banner?.shop_id !== shop.id || banner.position !== category || !banner.picture) throw refuse(422, invalid);
    return banner;
  }
  return city.banners.add(bannerFor(shop, category));
}

/** The dates of a placement: it follows the one that still runs. */
function placement(end: string | null, { period }: AppProduct, now: Date) {
  const start = end && isRunning(end, now) ? end : stamp(now);
  return {
    display_start_at_static: start,
    display_end_at_static: stamp(daysFrom(momentOf(start), period * 7)),
  };
}

/** Shows the shop where it paid to be seen, and says from when to when. */
function place(world: World, shop: Shop, product: AppProduct, asked: string): Partial<AppOrder> {
  const { city, now } = world;
  if (needsBanner(product)) {
    const banner = bannerOf(world, shop, product, asked);
    if (!banner.picture) return { banner_id: banner.id, status: 'pending' };
    const dates = placement(banner.display_end_at, product, now);
    city.banners.change(banner, { display_end_at: dates.display_end_at_static });
    return { banner_id: banner.id, ...dates };
  }
  const field = product.category === 'premium' ? 'premium_end_at_static' : 'highlight_end_at_static';
  const dates = placement(shop[field], product, now);
  city.shops.change(shop, { [field]: dates.display_end_at_static });
  return dates;
}

function purchase(world: World, shop: Shop, product: AppProduct, user_id: number, banner = ''): AppOrder {
  const order = world.tables.appOrders.add({
    shop_id: shop.id,
    user_id,
    product_id: product.id,
    banner_id: null,
    status: 'completed',
    sub_total: product.price,
    display_start_at_static: null,
    display_end_at_static: null,
    ...place(world, shop, product, banner),
    created_at: stamp(world.now),
  });
  moveBizMoney(world, shop, { category: 'advertising', point: -product.price, note: `#${order.id}` });
  return order;
}

/** Adds the purchases behind the shops' past payments for advertising. */
export function openPurchases(tables: Tables, city: City): void {
  for (const { shop_id, category, point, created_at } of tables.shopTransactions.all()) {
    const shop = city.shops.get(shop_id);
    const product = city.appProducts.all().find(({ price }) => price === -point);
    if (category !== 'advertising' || !shop || !product) continue;
    const dates = placement(null, product, momentOf(created_at));
    const banner =
      city.banners.of(product.category).find((one) => one.shop_id === shop_id) ??
      city.banners.add({ ...bannerFor(shop, product.category), picture: () => shop.thumb_url });
    city.banners.change(banner, { display_end_at: dates.display_end_at_static });
    tables.appOrders.add({
      ...dates,
      shop_id,
      user_id: shop.user_id,
      product_id: product.id,
      banner_id: banner.id,
      status: 'completed',
      sub_total: product.price,
      created_at,
    });
  }
  const pizzeria = city.shops.all().find(({ shop_category_id }) => shop_category_id === 6);
  const product = city.appProducts.all().find(({ category }) => category === 'home-middle');
  // A purchase without a banner yet.
  if (pizzeria && product)
    purchase({ city, tables, now: daysFrom(new Date(), -0.2) }, pizzeria, product, pizzeria.user_id);
}

/** Shops pay the operator to be seen more. */
export const appOrders = routes({
  'GET /display-app-products': (context) => {
    staff(context);
    const asked = context.query['selected_shop_id'];
    return offeredTo(context.city, asked ? theirShop(context, asked) : undefined).map((product) => {
      const { translations: _, ...fields } = product;
      const [name, description] = (['name', 'description'] as const).map((field) =>
        said(product, field, context.locale),
      );
      return { ...fields, name, description };
    });
  },

  'GET /shops/:id/banners': (context) => {
    const shop = ownShop(context);
    return context.city.banners
      .all()
      .filter(({ shop_id }) => shop_id === shop.id)
      .map(({ id, name, below, position, picture, display_end_at }) => ({
        id,
        name: name[context.locale],
        position,
        display_end_at_local: display_end_at,
        title: name[context.locale],
        subtitle: below[context.locale],
        files: picture ? [{ id, url: picture(context.locale) }] : [],
      }));
  },

  'GET /app-orders-mass': (context) => {
    const found = recordsOfShops(context, context.tables.appOrders.all(), ({ product_id }) => {
      const product = context.city.appProducts.get(product_id);
      return product ? said(product, 'name', context.locale) : '';
    });
    const { data, ...page } = paged(found, context.query);
    return { ...page, data: data.map(({ record }) => view(context, record)) };
  },

  'GET /app-orders/:id': (context) => {
    signedIn(context);
    const order = context.tables.appOrders.get(context.params['id']);
    if (!order) return {};
    theirShop(context, order.shop_id);
    return view(context, order);
  },

  'POST /app-orders': (context) => {
    const { body } = context;
    const shop = theirShop(context, body['shop_id']);
    const product = offeredTo(context.city, shop).find(({ id }) => String(id) === word(body['product_id']));
    if (!product) throw refuse(422, invalid);
    if (shop.point < product.price) throw refuse(422, '비즈머니가 부족합니다', 'require_shop_point');
    const order = purchase(context, shop, product, signedIn(context).id, word(body['banner_id']));
    return view(context, order);
  },
});
