import { Routes } from '@angular/router';

export const CeoHomePageModule: Routes = [
  { path: '', loadComponent: () => import('./ceo-home-page').then((page) => page.CeoHomePage) },
];
