import { Routes } from '@angular/router';

export const TodosPageModule: Routes = [
  { path: '', loadComponent: () => import('./todos-page').then((page) => page.TodosPage) },
];

export const TodoPageModule: Routes = [
  { path: '', loadComponent: () => import('./todo-page').then((page) => page.TodoPage) },
];

export const ManagerHomePageModule: Routes = [
  { path: '', loadComponent: () => import('./manager-home-page').then((page) => page.ManagerHomePage) },
];

export const SupporterHomePageModule: Routes = [
  { path: '', loadComponent: () => import('./supporter-home-page').then((page) => page.SupporterHomePage) },
];
