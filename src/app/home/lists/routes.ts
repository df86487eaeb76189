import { Routes } from '@angular/router';

import {
  AroundList,
  discountShops,
  menuProducts,
  newShops,
  nowOrderShops,
  rankProducts,
  tagShops,
} from './around-lists';
import { KeptLists, lately, likes } from './kept-lists';

const around = (list: AroundList): Routes => [
  { path: '', data: { list }, loadComponent: () => import('./around-page').then((page) => page.AroundPage) },
];
const kept = (lists: KeptLists): Routes => [
  { path: '', data: { lists }, loadComponent: () => import('./kept-page').then((page) => page.KeptPage) },
];

export const NewShopsPageModule = around(newShops);
export const NowOrderShopsPageModule = around(nowOrderShops);
export const DiscountShopsPageModule = around(discountShops);
export const TagShopsPageModule = around(tagShops);
export const RankProductsPageModule = around(rankProducts);
export const MenuProductsPageModule = around(menuProducts);
export const LatelyPageModule = kept(lately);
export const LikesPageModule = kept(likes);
