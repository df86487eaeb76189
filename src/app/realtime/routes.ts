import { Routes } from '@angular/router';

export const NotificationsPageModule: Routes = [
  { path: '', loadComponent: () => import('./notifications-page').then((page) => page.NotificationsPage) },
];

export const NotificationPageModule: Routes = [
  { path: '', loadComponent: () => import('./notification-page').then((page) => page.NotificationPage) },
];
