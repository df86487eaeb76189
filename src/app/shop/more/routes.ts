import { Routes } from '@angular/router';

import { mostLiked, mostOrdered } from './rankings';

const ranking = () => import('./ranking-page').then((page) => page.RankingPage);

export const ProductLikesPageModule: Routes = [{ path: '', data: { ranking: mostLiked }, loadComponent: ranking }];
export const OrderProductsPageModule: Routes = [{ path: '', data: { ranking: mostOrdered }, loadComponent: ranking }];

export const ImagesPageModule: Routes = [
  { path: '', loadComponent: () => import('./images-page').then((page) => page.ImagesPage) },
];

export const ShopProductCategoriesPageModule: Routes = [
  {
    path: '',
    loadComponent: () => import('./shop-product-categories-page').then((page) => page.ShopProductCategoriesPage),
  },
];

export const ShopTabGroupPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-tab-group-page').then((page) => page.ShopTabGroupPage) },
];

export const ShopRecentViewProductsPageModule: Routes = [
  { path: '', loadComponent: () => import('./recent-products-page').then((page) => page.RecentProductsPage) },
];

export const QuestionPageModule: Routes = [
  { path: '', loadComponent: () => import('./question-page').then((page) => page.QuestionPage) },
];
