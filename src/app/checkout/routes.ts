import { Routes } from '@angular/router';

export const CartPageModule: Routes = [
  { path: '', loadComponent: () => import('./cart-tab').then((page) => page.CartTab) },
];

export const CartBasicPageModule: Routes = [
  { path: '', loadComponent: () => import('./cart-basic-page').then((page) => page.CartBasicPage) },
];

export const CheckoutPageModule: Routes = [
  { path: '', loadComponent: () => import('./page/checkout-page').then((page) => page.CheckoutPage) },
];
