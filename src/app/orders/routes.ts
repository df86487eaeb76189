import { Routes } from '@angular/router';

export const OrderPageModule: Routes = [
  { path: '', loadComponent: () => import('./tab/order-tab').then((page) => page.OrderTab) },
];
