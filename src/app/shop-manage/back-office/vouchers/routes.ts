import { Routes } from '@angular/router';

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
