import { Routes } from '@angular/router';

export const ShopNoticesPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-notices-page').then((page) => page.ShopNoticesPage) },
];

export const OrderItemsPageModule: Routes = [
  { path: '', loadComponent: () => import('./order-items-page').then((page) => page.OrderItemsPage) },
];
