import { Routes } from '@angular/router';

export const ShopSaleAreasPageModule: Routes = [
  { path: '', loadComponent: () => import('./sale-areas-page').then((page) => page.SaleAreasPage) },
];
