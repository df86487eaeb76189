import { Routes } from '@angular/router';

export const CartPageModule: Routes = [
  { path: '', loadComponent: () => import('./cart/cart-tab').then((page) => page.CartTab) },
];

export const CartBasicPageModule: Routes = [
  { path: '', loadComponent: () => import('./cart/cart-basic-page').then((page) => page.CartBasicPage) },
];

export const CheckoutPageModule: Routes = [
  { path: '', loadComponent: () => import('./page/checkout-page').then((page) => page.CheckoutPage) },
];

export const PaymentsPageModule: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/my-payments' },
  { path: 'vnpt/result', loadComponent: () => import('./card/result-pages').then((pages) => pages.VnptResultPage) },
  {
    path: 'one-pay/result',
    loadComponent: () => import('./card/result-pages').then((pages) => pages.OnePayResultPage),
  },
  {
    path: 'one-pay/auth-result',
    loadComponent: () => import('./card/one-pay-auth-result-page').then((page) => page.OnePayAuthResultPage),
  },
];

export const MyPaymentsPageModule: Routes = [
  { path: '', loadComponent: () => import('./card/my-payments-page').then((page) => page.MyPaymentsPage) },
];

export const MyTransactionsPageModule: Routes = [
  { path: '', loadComponent: () => import('./savings/my-transactions-page').then((page) => page.MyTransactionsPage) },
];

export const MyCouponsPageModule: Routes = [
  { path: '', loadComponent: () => import('./savings/my-coupons-page').then((page) => page.MyCouponsPage) },
];
