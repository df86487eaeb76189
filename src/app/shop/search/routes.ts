import { Routes } from '@angular/router';

export const SearchProductsPageModule: Routes = [
  { path: '', loadComponent: () => import('./search-products-page').then((page) => page.SearchProductsPage) },
];
