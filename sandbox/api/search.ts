import { daysFrom, stamp } from '../city/dates';
import { aside, likeliest, likeness, likenessOf, likenessOfProduct } from '../city/likeness';
import { filtered, inOrder, mixed, productsAround, rowsAround, shopMarks, shopsAround } from '../city/lists';
import { isOnMenu, productAcross, type Found } from '../city/product-view';
import type { Shop } from '../city/records';
import { shopRow, type Asker } from '../city/shop-view';
import { said } from '../city/words';
import { tagsOf } from './home';
import { paged } from './resource';
import { routes, type Ask } from './context';

/** The place that the query names, or else where the asker is. */
function askedPlace(ask: Ask): Ask {
  const [lat, lng] = [Number(ask.query['lat'] || NaN), Number(ask.query['lng'] || NaN)];
  return Number.isFinite(lat + lng) ? { ...ask, lat, lng } : ask;
}

const askedText = ({ query }: Ask): string => (query['search_text'] ?? '').trim();

/** By its name, what it is known for, and the dishes that it sells. */
const likenessOfShop = ({ city }: Ask, shop: Shop, like: (text: string) => number): number =>
  Math.max(
    likenessOf(like, shop),
    aside(likenessOf(like, shop, 'tags')),
    ...city.products.of(shop.id).map((product) => (isOnMenu(city, product) ? aside(likenessOf(like, product)) : 0)),
  );

function foundShops(ask: Ask) {
  const like = likeness(askedText(ask));
  const shops = likeliest(shopsAround(ask.city, ask), (shop) => likenessOfShop(ask, shop, like));
  const likes = new Map(shops.map((one) => [one.row.id, one.like]));
  const rows = shops.map(({ row }) => shopRow(ask.city, row, ask));
  return inOrder(rows, 'sort_num').sort((a, b) => likes.get(b.id)! - likes.get(a.id)!);
}

/** By their names, the kinds of dishes that they are, and what they are made of. */
function foundProducts(ask: Ask, industry: string) {
  const like = likeness(askedText(ask));
  const kinds = new Map(ask.city.menuKinds.all().map((kind) => [kind.id, aside(likenessOf(like, kind))]));
  const products = productsAround(ask.city, ask, () => true);
  return likeliest(products, ({ product, shop }) => {
    const likes = Math.max(likenessOfProduct(like, product), kinds.get(product.menu_id) ?? 0);
    // Somebody who wants noodles means a meal first, not more of them beside it.
    return product.is_side && shop.industry === 'food' ? aside(likes) : likes;
  }).filter(({ row }) => row.shop.industry === industry);
}

type Ranked = ReturnType<typeof foundProducts>[number];

const productOrders: Record<string, { label: string; rank: (one: Ranked, asker: Asker) => number }> = {
  sort_num: { label: '정확도 순', rank: ({ like }) => -like },
  order: { label: '주문 많은 순', rank: ({ row }) => -row.product.order_items_count },
  like: { label: '찜 많은 순', rank: ({ row }) => -row.product.likes_count },
  price: { label: '가격 낮은 순', rank: ({ row }) => row.product.price },
  distance: { label: '가까운 순', rank: ({ row }, asker) => productAcross(row, asker).distance },
};

const pageOf = (ask: Ask, found: Ranked[], size?: number) => {
  const { data, ...rest } = paged(found, ask.query, size);
  return {
    ...rest,
    data: data.map(({ row, like }) => ({ ...productAcross(row, ask), score: Math.round(like * 100) })),
  };
};

/** Now deliverable, from shops that bear all the marks, in the order that was chosen. */
function chosenProducts(ask: Ask): Ranked[] {
  const { industry = 'food', filter_is_order, sort_column = '', product_filter_etc: marks = '' } = ask.query;
  const found = foundProducts(ask, industry);
  const shops = new Set(found.map(({ row }) => row.shop));
  const fitting = new Set(
    filtered(
      [...shops].map((shop) => shopRow(ask.city, shop, ask)),
      { marks },
    ).map(({ id }) => id),
  );
  const order = Object.hasOwn(productOrders, sort_column) ? productOrders[sort_column] : productOrders['sort_num'];
  return found
    .filter(({ row }) => fitting.has(row.shop.id))
    .filter(({ row }) => filter_is_order !== 'true' || productAcross(row, ask).is_order)
    .map((one) => ({ one, rank: order.rank(one, ask) }))
    .sort((a, b) => a.rank - b.rank)
    .map(({ one }) => one);
}

const asWord = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();

/** Only what finds something becomes a word for others. */
function remember({ book, locale, now }: Ask, text: string): void {
  book.searches.push({ word: asWord(text), locale, at: now });
}

const preview = 5;

export const search = routes({
  'GET /search': (asked) => {
    const ask = askedPlace(asked);
    const shops = foundShops(ask);
    const [food, goods] = [foundProducts(ask, 'food'), foundProducts(ask, 'mart')];
    if (shops.length || food.length || goods.length) remember(ask, askedText(ask));
    return {
      shop_data: paged(shops, ask.query, preview),
      product_data: pageOf(ask, food, preview),
      mart_product_data: pageOf(ask, goods, preview),
    };
  },

  /** On the map only those that come now; it also names shops by their ids. */
  'GET /search/shops': (asked) => {
    const ask = askedPlace(asked);
    const { filter_category_id: category, filter_shop_ids = '', is_location } = ask.query;
    const ids = filter_shop_ids.split(',').filter(Boolean);
    const rows = askedText(ask) ? foundShops(ask) : inOrder(rowsAround(ask.city, ask), ids.length ? '' : 'distance');
    const fitting = filtered(rows, { category, isOrder: is_location === 'true' });
    return paged(
      fitting.filter(({ id }) => !ids.length || ids.includes(String(id))),
      ask.query,
      30,
    );
  },

  'GET /search/products-v2': (asked) => {
    const ask = askedPlace(asked);
    return pageOf(ask, chosenProducts(ask));
  },

  'GET /search/search-filter-options': () => ({
    // What comes now has a button of its own.
    product_filter_etc_options: Object.entries(shopMarks)
      .filter(([value]) => value !== 'is_order')
      .map(([value, { label }]) => ({ value, label, byDefault: false })),
    sort_column_options: Object.entries(productOrders).map(([value, { label }]) => ({ value, label })),
  }),

  /** What people look for: the latest searches, and otherwise what they order. */
  'GET /search-rank-groups-rankings': (ask) => {
    const dishes = productsAround(ask.city, ask, (product) => !product.is_side && !product.is_drink);
    if (!dishes.length) return {};
    const kinds = ask.city.menuKinds.all().map((kind) => ({ id: kind.id, name: said(kind, 'name', ask.locale) }));
    const orders = ({ product }: Found) => product.order_items_count;
    const week = counted(
      dishes,
      ({ product }) => kinds.filter(({ id }) => id === product.menu_id).map(({ name }) => name),
      orders,
    );
    const month = counted(
      mixed(dishes, 2),
      ({ product }) => said(product, 'name', ask.locale).split(/[,、，]/, 1),
      orders,
    );
    const created_at = stamp(ask.now).slice(0, 10);
    return {
      trending: { data: trending(ask) },
      weekly: { created_at, data: week.map(([keyword]) => ({ keyword })) },
      monthly: { created_at, data: month.map(([keyword]) => ({ keyword })) },
    };
  },
});

/** The words of many records, the heaviest first. */
function counted<T>(rows: T[], wordsOf: (row: T) => string[], weight: (row: T) => number): [string, number][] {
  const counts = new Map<string, number>();
  for (const row of rows) {
    for (const word of wordsOf(row)) counts.set(word, (counts.get(word) ?? 0) + weight(row));
  }
  return [...counts].sort((a, b) => b[1] - a[1]).slice(0, 10);
}

function trending(ask: Ask) {
  const today = ask.book.searches.filter(({ locale, at }) => locale === ask.locale && at >= daysFrom(ask.now, -1));
  const searched = counted(
    today,
    ({ word }) => [word],
    () => 1,
  );
  const known = counted(
    shopsAround(ask.city, ask),
    (shop) =>
      tagsOf(said(shop, 'tags', ask.locale))
        .slice(0, 2)
        .map(asWord),
    (shop) => shop.recent_trx_count,
  );
  const words = new Map([...known, ...searched].map(([keyword, score]) => [keyword, { keyword, score, diff: 0 }]));
  for (const [keyword, diff] of searched) words.get(keyword)!.diff = diff;
  return [...words.values()].sort((a, b) => b.diff - a.diff || b.score - a.score).slice(0, 10);
}
