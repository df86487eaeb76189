import { Routes } from '@angular/router';

export const ShopPageModule: Routes = [
  { path: '', loadComponent: () => import('@/shop/page/shop-page').then((page) => page.ShopPage) },
];

export const ShopDetailsPageModule: Routes = [
  { path: '', loadComponent: () => import('@/shop/page/shop-details-page').then((page) => page.ShopDetailsPage) },
];

export const ProductPageModule: Routes = [
  { path: '', loadComponent: () => import('@/shop/product/product-page').then((page) => page.ProductPage) },
];
