import { Routes } from '@angular/router';

export const ShopTransactionsPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-transactions-page').then((page) => page.ShopTransactionsPage) },
];
