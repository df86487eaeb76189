import { Routes } from '@angular/router';

export const PostPageModule: Routes = [
  { path: '', loadComponent: () => import('./feed-page').then((page) => page.FeedPage) },
];

export const PostDetailPageModule: Routes = [
  { path: '', loadComponent: () => import('./post-detail-page').then((page) => page.PostDetailPage) },
];

export const MenusPageModule: Routes = [
  { path: '', loadComponent: () => import('./menus-page').then((page) => page.MenusPage) },
];
