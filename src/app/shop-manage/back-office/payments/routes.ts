import { Routes } from '@angular/router';

export const OrderInvoicesPageModule: Routes = [
  { path: '', loadComponent: () => import('./order-invoices-page').then((page) => page.OrderInvoicesPage) },
];

export const ShopInvoicesPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-invoices-page').then((page) => page.ShopInvoicesPage) },
];

export const ShopInvoicePageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-invoice-page').then((page) => page.ShopInvoicePage) },
];
