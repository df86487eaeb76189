import { Routes } from '@angular/router';

export const ProductsPageModule: Routes = [
  { path: '', loadComponent: () => import('./menu-page').then((page) => page.MenuPage) },
];

export const ProductCategoryPageModule: Routes = [
  { path: '', loadComponent: () => import('./category-editor-page').then((page) => page.CategoryEditorPage) },
];
