import type { City } from '../city/city';
import { daysFrom, momentOf, stamp } from '../city/dates';
import type { AppProduct, Banner, Shop } from '../city/records';
import { word } from '../city/save';
import { isRunning } from '../city/shop-view';
import { compose, said } from '../city/words';
import type { AppOrder, Book } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { moveBizMoney } from './ledger';
import { paged } from './resource';
import { theirShop } from './rights';
import { staff } from './shop-manage';
import { recordsOfShops } from './shop-transactions';
import { ownShop } from './shops';

/** Shops pay with what they have, in its currency. */
const offeredTo = (city: City, shop?: Shop): AppProduct[] =>
  city.appProducts.all().filter(({ currency }) => !shop || currency === shop.currency);

const needsBanner = ({ category }: AppProduct): boolean => !['premium', 'highlight'].includes(category);

const view = (ask: Ask, order: AppOrder) => {
  const shop = ask.city.shops.get(order.shop_id);
  const product = ask.city.appProducts.get(order.product_id);
  return {
    ...order,
    shop: shop && { id: shop.id, name: said(shop, 'name', ask.locale) },
    product: product && { id: product.id, name: said(product, 'name', ask.locale), period: product.period },
    user: { name: ask.city.people.get(order.user_id)?.name },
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

type World = Pick<Ask, 'city' | 'book' | 'now'>;

/** The shop's own that was chosen, or one that the operator has yet to make. */
function bannerOf({ city }: World, shop: Shop, { category }: AppProduct, asked: string): Banner {
  if (asked && asked !== '0') {
    const banner = city.banners.get(asked);
    if (banner?.shop_id !== shop.id || banner.position !== category || !banner.picture) throw refuse(422, invalid);
    return banner;
  }
  return city.banners.add(bannerFor(shop, category));
}

/** For as long as it was bought, after what still runs. */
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
  const order = world.book.appOrders.add({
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

/** What the shops' past payments for advertising were for. */
export function openPurchases(book: Book, city: City): void {
  for (const { shop_id, category, point, created_at } of book.shopTransactions.all()) {
    const shop = city.shops.get(shop_id);
    const product = city.appProducts.all().find(({ price }) => price === -point);
    if (category !== 'advertising' || !shop || !product) continue;
    const dates = placement(null, product, momentOf(created_at));
    const banner =
      city.banners.of(product.category).find((one) => one.shop_id === shop_id) ??
      city.banners.add({ ...bannerFor(shop, product.category), picture: () => shop.thumb_url });
    city.banners.change(banner, { display_end_at: dates.display_end_at_static });
    book.appOrders.add({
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
  // It waits for its first banner.
  if (pizzeria && product)
    purchase({ city, book, now: daysFrom(new Date(), -0.2) }, pizzeria, product, pizzeria.user_id);
}

/** Shops pay the operator to be seen more. */
export const appOrders = routes({
  'GET /display-app-products': (ask) => {
    staff(ask);
    const asked = ask.query['selected_shop_id'];
    return offeredTo(ask.city, asked ? theirShop(ask, asked) : undefined).map((product) => {
      const { translations: _, ...fields } = product;
      const [name, description] = (['name', 'description'] as const).map((field) => said(product, field, ask.locale));
      return { ...fields, name, description };
    });
  },

  'GET /shops/:id/banners': (ask) => {
    const shop = ownShop(ask);
    return ask.city.banners
      .all()
      .filter(({ shop_id }) => shop_id === shop.id)
      .map(({ id, name, below, position, picture, display_end_at }) => ({
        id,
        name: name[ask.locale],
        position,
        display_end_at_local: display_end_at,
        title: name[ask.locale],
        subtitle: below[ask.locale],
        files: picture ? [{ id, url: picture(ask.locale) }] : [],
      }));
  },

  'GET /app-orders-mass': (ask) => {
    const found = recordsOfShops(ask, ask.book.appOrders.all(), ({ product_id }) => {
      const product = ask.city.appProducts.get(product_id);
      return product ? said(product, 'name', ask.locale) : '';
    });
    const { data, ...page } = paged(found, ask.query);
    return { ...page, data: data.map(({ record }) => view(ask, record)) };
  },

  'GET /app-orders/:id': (ask) => {
    signedIn(ask);
    const order = ask.book.appOrders.get(ask.params['id']);
    if (!order) return {};
    theirShop(ask, order.shop_id);
    return view(ask, order);
  },

  'POST /app-orders': (ask) => {
    const { body } = ask;
    const shop = theirShop(ask, body['shop_id']);
    const product = offeredTo(ask.city, shop).find(({ id }) => String(id) === word(body['product_id']));
    if (!product) throw refuse(422, invalid);
    if (shop.point < product.price) throw refuse(422, '비즈머니가 부족합니다', 'require_shop_point');
    const order = purchase(ask, shop, product, signedIn(ask).id, word(body['banner_id']));
    return view(ask, order);
  },
});
