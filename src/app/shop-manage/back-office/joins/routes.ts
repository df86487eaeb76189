import { Routes } from '@angular/router';

export const OwnerJoinsPageModule: Routes = [
  { path: '', loadComponent: () => import('./owner-joins-page').then((page) => page.OwnerJoinsPage) },
];

export const OwnerJoinPageModule: Routes = [
  { path: '', loadComponent: () => import('./owner-join-page').then((page) => page.OwnerJoinPage) },
];

export const OnboardRegisterPageModule: Routes = [
  { path: '', loadComponent: () => import('./onboard-register-page').then((page) => page.OnboardRegisterPage) },
];
