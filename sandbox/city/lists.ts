import type { City } from './city';
import { isAvailable, isOnMenu, type Found } from './product-view';
import type { Point, Product, Shop } from './records';
import { soldAt } from './sale-areas';
import { salesNow, shopRow, type Asker, type ShopRow } from './shop-view';

/** The shops that come to where the asker is. */
export const shopsAround = (city: City, here: Point & { now: Date }): Shop[] =>
  city.shops.all().filter((shop) => shop.is_display && shop.is_approve && soldAt(shop, here));

export const rowsAround = (city: City, asker: Asker): ShopRow[] =>
  shopsAround(city, asker).map((shop) => shopRow(city, shop, asker));

const classes: ShopRow['shop_class'][] = ['premium', 'reply_good', 'partner', 'normal'];

/** The first number that counts orders the list; the next ones break ties. */
type Rank = (row: ShopRow) => number[];

const minutes = (row: ShopRow) => parseInt(row.delivery_time_text) || 999;

export const shopOrders: Record<string, { label: string; rank: Rank }> = {
  sort_num: {
    label: '기본순',
    rank: (row) => [classes.indexOf(row.shop_class), row.on_sale ? 0 : 1, row.is_order ? 0 : 1, row.sort_num],
  },
  delivery_time: { label: '배달 빠른 순', rank: (row) => [minutes(row), row.distance] },
  delivery_price: {
    label: '배달비 낮은 순',
    rank: (row) => [row.is_delivery && row.delivery_type !== 'etc' ? row.pre_delivery_price : Infinity, row.distance],
  },
  order: { label: '주문 많은 순', rank: (row) => [-row.all_trx_count] },
  rate: { label: '별점 높은 순', rank: (row) => [row.comments_count ? -row.rate : 0, -row.comments_count] },
  distance: { label: '가까운 순', rank: (row) => [row.distance] },
  like: { label: '찜 많은 순', rank: (row) => [-row.likes_count] },
};

function byRank<T>(rank: (row: T) => number[]): (a: T, b: T) => number {
  return (a, b) => {
    const [first, second] = [rank(a), rank(b)];
    const at = first.findIndex((value, i) => value !== second[i]);
    return at < 0 ? 0 : (first[at] ?? 0) < (second[at] ?? 0) ? -1 : 1;
  };
}

export const inOrder = (rows: ShopRow[], column: string): ShopRow[] => {
  const order = Object.hasOwn(shopOrders, column) ? shopOrders[column] : shopOrders['sort_num'];
  const ranked = rows.map((row) => ({ row, rank: order?.rank(row) ?? [] }));
  return ranked.sort(byRank(({ rank }) => rank)).map(({ row }) => row);
};

/** The "other" filters, each a key of the text tables and what it keeps. */
export const shopMarks: Record<string, { label: string; keeps: (row: ShopRow) => boolean }> = {
  is_order: { label: '지금배달가능', keeps: (row) => row.is_order },
  free_delivery: { label: '무료배달', keeps: (row) => row.limit_free_price > 0 },
  can_packing: { label: '포장', keeps: (row) => row.can_packing },
  has_coupon: { label: '쿠폰', keeps: (row) => row.has_coupon },
  is_card: { label: '온라인결제', keeps: (row) => row.is_card },
  is_door_to_door: { label: '문앞배송', keeps: (row) => row.is_door_to_door },
  is_new: { label: '신규', keeps: (row) => row.is_new },
};

export interface ShopFilters {
  category?: string;
  isOrder?: boolean;
  isEvent?: boolean;
  deliveryPrice?: string;
  rate?: string;
  limitPrice?: string;
  payments?: string;
  marks?: string;
}

/** A limit from a query: empty and unreadable ones don't filter. */
const limit = (text?: string): number | undefined =>
  text?.trim() && Number.isFinite(Number(text)) ? Number(text) : undefined;

export function filtered(rows: ShopRow[], filters: ShopFilters): ShopRow[] {
  const category = filters.category && filters.category !== '0' ? filters.category : undefined;
  const [price, rate, least] = [filters.deliveryPrice, filters.rate, filters.limitPrice].map(limit);
  const payments = (filters.payments ?? '').split(',').filter(Boolean);
  const marks = (filters.marks ?? '').split(',').filter((mark) => Object.hasOwn(shopMarks, mark));
  return rows.filter(
    (row) =>
      (!category || String(row.shop_category_id) === category) &&
      (!filters.isOrder || row.is_order) &&
      (!filters.isEvent || row.event_count > 0) &&
      (price === undefined || (row.is_delivery && row.delivery_type !== 'etc' && row.pre_delivery_price <= price)) &&
      (rate === undefined || (row.comments_count > 0 && row.rate >= rate)) &&
      (least === undefined || row.limit_price <= least) &&
      (!payments.length || payments.some((one) => row.payment_methods.split(',').includes(one))) &&
      marks.every((mark) => shopMarks[mark]?.keeps(row)),
  );
}

/** Products of the shops around: what can be brought now first, the most ordered first among them. */
export function productsAround(city: City, asker: Asker, wanted: (product: Product) => boolean): Found[] {
  const found = shopsAround(city, asker).flatMap((shop) => {
    const open = salesNow(shop, asker.now).is_order;
    return city.products
      .of(shop.id)
      .filter((product) => product.is_display && isOnMenu(city, product) && wanted(product))
      .map((product) => ({ product, shop, rank: [open && isAvailable(product) ? 0 : 1, -product.order_items_count] }));
  });
  return found.sort(byRank(({ rank }) => rank));
}

/** At most so many products of each shop, so that none fills a list alone. */
export function mixed(found: Found[], each: number): Found[] {
  const seen = new Map<Shop, number>();
  return found.filter(({ shop }) => {
    const count = (seen.get(shop) ?? 0) + 1;
    seen.set(shop, count);
    return count <= each;
  });
}
