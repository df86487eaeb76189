import { Routes } from '@angular/router';

export const OrderPageModule: Routes = [
  { path: '', loadComponent: () => import('./tab/order-tab').then((page) => page.OrderTab) },
];

export const MyOrdersPageModule: Routes = [
  { path: '', loadComponent: () => import('./history/my-orders-page').then((page) => page.MyOrdersPage) },
];

export const BluetoothConnectPageModule: Routes = [
  {
    path: '',
    loadComponent: () => import('./printing/bluetooth-connect-page').then((page) => page.BluetoothConnectPage),
  },
];

/** The orders in the shops' back office. */
export const OrdersPageModule: Routes = [
  { path: '', loadComponent: () => import('./pages/shop-orders-page').then((page) => page.ShopOrdersPage) },
  { path: ':order_id', loadComponent: () => import('./pages/shop-order-page').then((page) => page.ShopOrderPage) },
];

export const DeliveryOrderDetailPageModule: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/order' },
  {
    path: ':id',
    loadComponent: () => import('./pages/delivery-order-detail-page').then((page) => page.DeliveryOrderDetailPage),
  },
];
