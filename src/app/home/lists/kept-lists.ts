import { Observable } from 'rxjs';

import { ViewEventService } from '@/core/market/view-event-service';
import { ViewContent, ViewService } from '@/core/market/view-service';
import { Id } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import type { EmptyState } from '@/shared/lists/empty';

type Row = { id?: Id };

/** One list that this device keeps, and how it comes up to date. */
export interface KeptList<T extends Row> {
  heading: string;
  empty: EmptyState;
  read: (views: ViewService) => Promise<T[]>;
  save: (views: ViewService, rows: T[]) => Promise<void>;
  changed: (events: ViewEventService) => Observable<T[]>;
  /** What the backend calls the ids, and the records in its answer. */
  ids: string;
  records: keyof ViewContent;
}

export interface KeptLists {
  shop: KeptList<Shop>;
  product: KeptList<Product>;
  /** Rows can be taken out. */
  isLiked?: boolean;
}

const empty = (title: string, button_text: string, subtitle?: string): EmptyState => ({
  title,
  button_text,
  ...(subtitle && { subtitle }),
  image_name: 'cart-empty.png',
  button_link: '/category-shops',
});

/** The shops and dishes that somebody looked at last. */
export const lately: KeptLists = {
  shop: {
    heading: '최근에 살펴본 업소',
    empty: empty('최근에 살펴본 업소가 없어요', '메뉴보러가기'),
    read: (views) => views.getViewShops(),
    save: (views, shops) => views.saveShops(shops),
    changed: (events) => events.getLatestViewShopsObservable(),
    ids: 'latest_shop_ids',
    records: 'latest_shops',
  },
  product: {
    heading: '최근에 살펴본 메뉴',
    empty: empty('최근에 살펴본 메뉴가 없어요', '메뉴보러가기'),
    read: (views) => views.getViewProducts(),
    save: (views, products) => views.saveProducts(products),
    changed: (events) => events.getLatestViewProductsObservable(),
    ids: 'latest_product_ids',
    records: 'latest_products',
  },
};

/** The shops and dishes that somebody likes. */
export const likes: KeptLists = {
  isLiked: true,
  shop: {
    heading: '찜한 업소',
    empty: empty(
      '찜한 업소가 없어요',
      '찜하러가기',
      '관심있는 업소의 상세화면에서 하트 아이콘을 눌러 찜하시면, 더욱 편리하게 이용하실 수 있어요!',
    ),
    read: (views) => views.getStoreShops(),
    save: (views, shops) => views.saveStoreShops(shops),
    changed: (events) => events.getStoreShopsObservable(),
    ids: 'store_shop_ids',
    records: 'store_shops',
  },
  product: {
    heading: '찜한 메뉴',
    empty: empty(
      '찜한 메뉴가 없어요',
      '찜하러가기',
      '관심있는 메뉴의 상세화면에서 하트 아이콘을 눌러 찜하시면, 더욱 편리하게 이용하실 수 있어요!',
    ),
    read: (views) => views.getStoreProducts(),
    save: (views, products) => views.saveStoreProducts(products),
    changed: (events) => events.getStoreProductsObservable(),
    ids: 'store_product_ids',
    records: 'store_products',
  },
};

/**
 * The kept records, replaced by what the backend has now. Those that it no longer has are left out; those that came
 * meanwhile stay.
 */
export function renewed<T extends Row>(kept: readonly T[], asked: readonly Row[], current: readonly T[]): T[] {
  const known = new Map(current.map((row) => [String(row.id), row]));
  const wasAsked = new Set(asked.map(({ id }) => String(id)));
  return kept.flatMap((row) => known.get(String(row.id)) ?? (wasAsked.has(String(row.id)) ? [] : row));
}
