import { Routes } from '@angular/router';

export const AppEventPageModule: Routes = [
  { path: '', loadComponent: () => import('./app-event-page').then((page) => page.AppEventPage) },
];

export const AppLikesPageModule: Routes = [
  { path: '', loadComponent: () => import('./app-likes-page').then((page) => page.AppLikesPage) },
];

export const ShopCustomersPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-customers-page').then((page) => page.ShopCustomersPage) },
];

export const ShopCustomerPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-customer-page').then((page) => page.ShopCustomerPage) },
];
