import { Routes } from '@angular/router';

import { textsAreHere } from '@/core/language/text-tables';
import { HomeTab } from '@/home/front/home-tab';
import { TabsPage } from './tabs-page';

export const HomePageModule: Routes = [{ path: '', component: HomeTab }];

const canMatch = [textsAreHere];

export const TabsPageModule: Routes = [
  {
    path: '',
    component: TabsPage,
    children: [
      { path: '', pathMatch: 'full', children: HomePageModule },
      {
        path: 'post',
        canMatch,
        loadChildren: () => import('@/home/feed/routes').then((pages) => pages.PostPageModule),
      },
      { path: 'cart', canMatch, loadChildren: () => import('@/checkout/routes').then((pages) => pages.CartPageModule) },
      { path: 'order', canMatch, loadChildren: () => import('@/orders/routes').then((pages) => pages.OrderPageModule) },
      {
        path: 'order/:segId',
        canMatch,
        loadChildren: () => import('@/orders/routes').then((pages) => pages.OrderPageModule),
      },
      {
        path: 'myinfo',
        canMatch,
        loadChildren: () => import('@/account/routes').then((pages) => pages.MyinfoPageModule),
      },
    ],
  },
];

export const CategoryShopsPageModule: Routes = [
  { path: '', loadComponent: () => import('@/home/lists/category-shops-page').then((page) => page.CategoryShopsPage) },
];

const serviceMap = () => import('@/home/map/service-map-page').then((page) => page.ServiceMapPage);

export const ServiceMapPageModule: Routes = [
  { path: 'web', loadComponent: serviceMap },
  { path: 'native', data: { isDevice: true }, loadComponent: serviceMap },
  { path: '', pathMatch: 'full', redirectTo: '/service-map/web' },
];
