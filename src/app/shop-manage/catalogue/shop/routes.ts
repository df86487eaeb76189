import { Routes } from '@angular/router';

export const ShopPageModule: Routes = [
  { path: '', loadComponent: () => import('./shop-editor-page').then((page) => page.ShopEditorPage) },
];

export const ShopsPageModule: Routes = [
  { path: '', loadComponent: () => import('./shops-page').then((page) => page.ShopsPage) },
];
