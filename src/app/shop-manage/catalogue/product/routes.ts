import { Routes } from '@angular/router';

export const ProductPageModule: Routes = [
  { path: '', loadComponent: () => import('./product-editor-page').then((page) => page.ProductEditorPage) },
];
