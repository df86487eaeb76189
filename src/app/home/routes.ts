import { Routes } from '@angular/router';

export const HomePageModule: Routes = [
  { path: '', loadComponent: () => import('./home-tab').then((page) => page.HomeTab) },
];

export const TabsPageModule: Routes = [
  {
    path: '',
    loadComponent: () => import('./tabs-page').then((page) => page.TabsPage),
    children: [
      { path: '', pathMatch: 'full', children: HomePageModule },
      { path: 'cart', loadChildren: () => import('@/checkout/routes').then((room) => room.CartPageModule) },
      { path: 'myinfo', loadChildren: () => import('@/account/routes').then((room) => room.MyinfoPageModule) },
    ],
  },
];

export const CategoryShopsPageModule: Routes = [
  { path: '', loadComponent: () => import('./category-shops-page').then((page) => page.CategoryShopsPage) },
];
