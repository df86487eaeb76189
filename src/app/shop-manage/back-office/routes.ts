import { Routes } from '@angular/router';

export const ShopTransactionsPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-transactions-page').then((page) => page.ShopTransactionsPage) },
];

export const ShopCouponsPageModule: Routes = [
  { path: '', loadComponent: () => import('./coupons-page').then((page) => page.CouponsPage) },
];

export const ShopCouponPageModule: Routes = [
  { path: '', loadComponent: () => import('./coupon-page').then((page) => page.CouponPage) },
];

export const UserCouponsPageModule: Routes = [
  { path: '', loadComponent: () => import('./user-coupons-page').then((page) => page.UserCouponsPage) },
];

export const SendCouponPageModule: Routes = [
  { path: '', loadComponent: () => import('./send-coupon-page').then((page) => page.SendCouponPage) },
];

export const RequestPointsPageModule: Routes = [
  { path: '', loadComponent: () => import('./request-points-page').then((page) => page.RequestPointsPage) },
];

export const RequestPointPageModule: Routes = [
  { path: '', loadComponent: () => import('./request-point-page').then((page) => page.RequestPointPage) },
];
