import { Routes } from '@angular/router';

export const WorkerHomePageModule: Routes = [
  { path: '', loadComponent: () => import('./worker-home-page').then((page) => page.WorkerHomePage) },
];

export const ShopWorkersPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-workers-page').then((page) => page.ShopWorkersPage) },
];
