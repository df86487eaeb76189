import { daysFrom, stamp } from '../city/dates';
import { aside, likeliest, likeness, likenessOf, likenessOfProduct } from '../city/likeness';
import { filtered, inOrder, mixed, productsAround, rowsAround, shopMarks, shopsAround } from '../city/lists';
import { isOnMenu, productAcross, type Found } from '../city/product-view';
import type { Shop } from '../city/records';
import { shopRow, type Asker } from '../city/shop-view';
import { said } from '../city/words';
import { tagsOf } from './home';
import { paged } from './resource';
import { routes, type RequestContext } from './context';

/** The place that the query names, or else where the asker is. */
function askedPlace(context: RequestContext): RequestContext {
  const [lat, lng] = [Number(context.query['lat'] || NaN), Number(context.query['lng'] || NaN)];
  return Number.isFinite(lat + lng) ? { ...context, lat, lng } : context;
}

const askedText = ({ query }: RequestContext): string => (query['search_text'] ?? '').trim();

/** By its name, what it is known for, and the dishes that it sells. */
const likenessOfShop = ({ city }: RequestContext, shop: Shop, like: (text: string) => number): number =>
  Math.max(
    likenessOf(like, shop),
    aside(likenessOf(like, shop, 'tags')),
    ...city.products.of(shop.id).map((product) => (isOnMenu(city, product) ? aside(likenessOf(like, product)) : 0)),
  );

function foundShops(context: RequestContext) {
  const like = likeness(askedText(context));
  const shops = likeliest(shopsAround(context.city, context), (shop) => likenessOfShop(context, shop, like));
  const likes = new Map(shops.map((one) => [one.row.id, one.like]));
  const rows = shops.map(({ row }) => shopRow(context.city, row, context));
  return inOrder(rows, 'sort_num').sort((a, b) => likes.get(b.id)! - likes.get(a.id)!);
}

/** By their names, the kinds of dishes that they are, and what they are made of. */
function foundProducts(context: RequestContext, industry: string) {
  const like = likeness(askedText(context));
  const kinds = new Map(context.city.menuKinds.all().map((kind) => [kind.id, aside(likenessOf(like, kind))]));
  const products = productsAround(context.city, context, () => true);
  return likeliest(products, ({ product, shop }) => {
    const likes = Math.max(likenessOfProduct(like, product), kinds.get(product.menu_id) ?? 0);
    // Side dishes come after the meals: somebody who searches for noodles wants a meal first.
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

const pageOf = (context: RequestContext, found: Ranked[], size?: number) => {
  const { data, ...rest } = paged(found, context.query, size);
  return {
    ...rest,
    data: data.map(({ row, like }) => ({ ...productAcross(row, context), score: Math.round(like * 100) })),
  };
};

/** The products that were found and pass the chosen filters, in the chosen order. */
function chosenProducts(context: RequestContext): Ranked[] {
  const { industry = 'food', filter_is_order, sort_column = '', product_filter_etc: marks = '' } = context.query;
  const found = foundProducts(context, industry);
  const shops = new Set(found.map(({ row }) => row.shop));
  const fitting = new Set(
    filtered(
      [...shops].map((shop) => shopRow(context.city, shop, context)),
      { marks },
    ).map(({ id }) => id),
  );
  const order = Object.hasOwn(productOrders, sort_column) ? productOrders[sort_column] : productOrders['sort_num'];
  return found
    .filter(({ row }) => fitting.has(row.shop.id))
    .filter(({ row }) => filter_is_order !== 'true' || productAcross(row, context).is_order)
    .map((one) => ({ one, rank: order.rank(one, context) }))
    .sort((a, b) => a.rank - b.rank)
    .map(({ one }) => one);
}

const asWord = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1).toLowerCase();

/** Keeps a searched word as a suggestion for others. Only called when it has found something. */
function remember({ tables, locale, now }: RequestContext, text: string): void {
  tables.searches.push({ word: asWord(text), locale, at: now });
}

const preview = 5;

export const search = routes({
  'GET /search': (asked) => {
    const context = askedPlace(asked);
    const shops = foundShops(context);
    const [food, goods] = [foundProducts(context, 'food'), foundProducts(context, 'mart')];
    if (shops.length || food.length || goods.length) remember(context, askedText(context));
    return {
      shop_data: paged(shops, context.query, preview),
      product_data: pageOf(context, food, preview),
      mart_product_data: pageOf(context, goods, preview),
    };
  },

  /** The map also asks here: with `is_location` for shops that deliver now, with `filter_shop_ids` for certain ones. */
  'GET /search/shops': (asked) => {
    const context = askedPlace(asked);
    const { filter_category_id: category, filter_shop_ids = '', is_location } = context.query;
    const ids = filter_shop_ids.split(',').filter(Boolean);
    const rows = askedText(context)
      ? foundShops(context)
      : inOrder(rowsAround(context.city, context), ids.length ? '' : 'distance');
    const fitting = filtered(rows, { category, isOrder: is_location === 'true' });
    return paged(
      fitting.filter(({ id }) => !ids.length || ids.includes(String(id))),
      context.query,
      30,
    );
  },

  'GET /search/products-v2': (asked) => {
    const context = askedPlace(asked);
    return pageOf(context, chosenProducts(context));
  },

  'GET /search/search-filter-options': () => ({
    // Without "can be ordered now", which has a button of its own.
    product_filter_etc_options: Object.entries(shopMarks)
      .filter(([value]) => value !== 'is_order')
      .map(([value, { label }]) => ({ value, label, byDefault: false })),
    sort_column_options: Object.entries(productOrders).map(([value, { label }]) => ({ value, label })),
  }),

  /** What people look for: the latest searches, and otherwise what they order. */
  'GET /search-rank-groups-rankings': (context) => {
    const dishes = productsAround(context.city, context, (product) => !product.is_side && !product.is_drink);
    if (!dishes.length) return {};
    const kinds = context.city.menuKinds
      .all()
      .map((kind) => ({ id: kind.id, name: said(kind, 'name', context.locale) }));
    const orders = ({ product }: Found) => product.order_items_count;
    const week = counted(
      dishes,
      ({ product }) => kinds.filter(({ id }) => id === product.menu_id).map(({ name }) => name),
      orders,
    );
    const month = counted(
      mixed(dishes, 2),
      ({ product }) => said(product, 'name', context.locale).split(/[,、，]/, 1),
      orders,
    );
    const created_at = stamp(context.now).slice(0, 10);
    return {
      trending: { data: trending(context) },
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

function trending(context: RequestContext) {
  const today = context.tables.searches.filter(
    ({ locale, at }) => locale === context.locale && at >= daysFrom(context.now, -1),
  );
  const searched = counted(
    today,
    ({ word }) => [word],
    () => 1,
  );
  const known = counted(
    shopsAround(context.city, context),
    (shop) =>
      tagsOf(said(shop, 'tags', context.locale))
        .slice(0, 2)
        .map(asWord),
    (shop) => shop.recent_trx_count,
  );
  const words = new Map([...known, ...searched].map(([keyword, score]) => [keyword, { keyword, score, diff: 0 }]));
  for (const [keyword, diff] of searched) words.get(keyword)!.diff = diff;
  return [...words.values()].sort((a, b) => b.diff - a.diff || b.score - a.score).slice(0, 10);
}
