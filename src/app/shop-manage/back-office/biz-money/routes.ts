import { Routes } from '@angular/router';

export const ShopTransactionsPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-transactions-page').then((page) => page.ShopTransactionsPage) },
];

export const RequestPointsPageModule: Routes = [
  { path: '', loadComponent: () => import('./request-points-page').then((page) => page.RequestPointsPage) },
];

export const RequestPointPageModule: Routes = [
  { path: '', loadComponent: () => import('./request-point-page').then((page) => page.RequestPointPage) },
];
