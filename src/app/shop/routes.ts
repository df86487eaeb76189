import { Routes } from '@angular/router';

export const ShopPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-page').then((page) => page.ShopPage) },
];

export const ShopDetailsPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-details-page').then((page) => page.ShopDetailsPage) },
];

export const ProductPageModule: Routes = [
  { path: '', loadComponent: () => import('./product-page').then((page) => page.ProductPage) },
];
