import { Routes } from '@angular/router';

export const WorkerHomePageModule: Routes = [
  { path: '', loadComponent: () => import('./worker-home-page').then((page) => page.WorkerHomePage) },
];

export const ShopWorkersPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-workers-page').then((page) => page.ShopWorkersPage) },
];

const shopDeliverers = () => import('./map/shop-deliverers-page').then((page) => page.ShopDeliverersPage);

export const ShopDeliverersPageModule: Routes = [{ path: '', loadComponent: shopDeliverers }];
export const ShopDeliverersNativePageModule: Routes = [
  { path: '', data: { isDevice: true }, loadComponent: shopDeliverers },
];
