import { Observable, map } from 'rxjs';

import { HomeService } from '@/core/market/home-service';
import { Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import { MenuCategoryService } from '@/core/market/menu-category-service';

import type { Choice } from './choice-list';

export interface Here {
  lat: number;
  lng: number;
}

/** A list of what there is around the delivery address. */
export interface AroundList {
  rows: 'shops' | 'offers' | 'products';
  heading?: string;
  /** What the heading means, behind a help sign. */
  hint?: string;
  /** What the list is called where it is passed on. */
  shareTitle?: string;
  /** A bar of choices. The chosen one stands in the address as `param`. */
  choices?: {
    param: string;
    /** The choice when the address has none. */
    usual: string;
    load: (home: HomeService, menus: MenuCategoryService, here: Here) => Observable<Choice[]>;
  };
  hasPriceFilter?: boolean;
  load: (
    home: HomeService,
    page: string,
    here: Here,
    choice: string,
    price: string,
  ) => Observable<Paged<Shop | Product>>;
}

export const newShops: AroundList = {
  rows: 'shops',
  heading: '신규업소',
  shareTitle: 'appName의 신규 업소 리스트 입니다',
  load: (home, page) => home.typeShops('new-shops', { page }),
};

export const nowOrderShops: AroundList = {
  rows: 'shops',
  heading: '지금 배달 가능한 업소',
  shareTitle: 'appName의 지금 배달 가능한 업소 리스트 입니다',
  load: (home, page, { lat, lng }) => home.radiusIsOrderShops(lat, lng, { page }),
};

export const discountShops: AroundList = {
  rows: 'offers',
  heading: '오늘의 프로모션',
  shareTitle: 'appName의 프로모션업소 리스트 입니다',
  load: (home, page) => home.promotionShops({ page }),
};

export const tagShops: AroundList = {
  rows: 'shops',
  choices: {
    param: 'filterTag',
    usual: '',
    load: (home) => home.getTagWords().pipe(map((words) => words.map((value) => ({ value, label: `#${value}` })))),
  },
  load: (home, page, _here, filter_tag) => home.tagShops({ page, filter_tag }),
};

export const rankProducts: AroundList = {
  rows: 'products',
  heading: '지난주 주문 베스트',
  hint: '일주일간의 업소의 대표 메뉴중에 가장 많이 주문된 메뉴 순위입니다',
  shareTitle: 'appName의 지난주 주문메뉴 랭킹입니다.',
  load: (home, page, { lat, lng }) => home.radiusMenuRankV2(lat, lng, { page }),
};

export const menuProducts: AroundList = {
  rows: 'products',
  hasPriceFilter: true,
  choices: {
    param: 'filterMenuId',
    usual: 'all',
    load: (_home, menus, { lat, lng }) =>
      menus
        .getRadiusMenuCategories(lat, lng)
        .pipe(
          map((kinds) => [
            { value: 'all', label: '전체' },
            ...kinds.map(({ id, name }) => ({ value: String(id), label: name })),
          ]),
        ),
  },
  load: (home, page, _here, menuId, filter_price) => home.getMenuProducts(menuId, { page, filter_price }),
};
