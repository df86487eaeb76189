import { Routes } from '@angular/router';

export const NotificationsPageModule: Routes = [
  {
    path: '',
    loadComponent: () => import('@/realtime/notifications/notifications-page').then((page) => page.NotificationsPage),
  },
];

export const NotificationPageModule: Routes = [
  {
    path: '',
    loadComponent: () => import('@/realtime/notifications/notification-page').then((page) => page.NotificationPage),
  },
];
