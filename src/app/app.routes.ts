import { Routes } from '@angular/router';

import { loginGuard } from '@/core/user/login-guard';

import { extraRoutes } from './extra-routes';

const login = [loginGuard];

/** The whole map of the app. Each page loads with its first visit; an unknown address leads home. */
export const routes: Routes = [
  { path: '', loadChildren: () => import('@/home/routes').then((room) => room.TabsPageModule) },
  {
    path: 'notifications',
    canActivate: login,
    loadChildren: () => import('@/realtime/routes').then((room) => room.NotificationsPageModule),
  },
  {
    path: 'notifications/:id',
    canActivate: login,
    loadChildren: () => import('@/realtime/routes').then((room) => room.NotificationPageModule),
  },
  ...extraRoutes,
  { path: '**', redirectTo: '/' },
];
