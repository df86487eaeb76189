import { Routes } from '@angular/router';

export const AppProductsPageModule: Routes = [
  { path: '', loadComponent: () => import('./app-products-page').then((page) => page.AppProductsPage) },
];

export const AppOrdersPageModule: Routes = [
  { path: '', loadComponent: () => import('./app-orders-page').then((page) => page.AppOrdersPage) },
];

export const AppOrderPageModule: Routes = [
  { path: '', loadComponent: () => import('./app-order-page').then((page) => page.AppOrderPage) },
];
