import { Routes } from '@angular/router';

export const IntegratedSearchPageModule: Routes = [
  { path: '', loadComponent: () => import('./integrated-search-page').then((page) => page.IntegratedSearchPage) },
];

export const SearchPageModule: Routes = [
  { path: '', loadComponent: () => import('./search-page').then((page) => page.SearchPage) },
];
