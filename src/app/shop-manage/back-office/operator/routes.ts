import { Routes } from '@angular/router';

export const TodosPageModule: Routes = [
  { path: '', loadComponent: () => import('./todos-page').then((page) => page.TodosPage) },
];

export const TodoPageModule: Routes = [
  { path: '', loadComponent: () => import('./todo-page').then((page) => page.TodoPage) },
];
