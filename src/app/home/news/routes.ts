import { Routes } from '@angular/router';

const news = (kind: string): Routes => [
  { path: '', data: { kind }, loadComponent: () => import('./news-page').then((page) => page.NewsPage) },
];

export const NoticesPageModule = news('notices');
export const PromotionsPageModule = news('promotions');
export const NoticePageModule: Routes = [
  { path: '', loadComponent: () => import('./notice-page').then((page) => page.NoticePage) },
];
export const PromotionPageModule: Routes = [
  { path: '', loadComponent: () => import('./promotion-page').then((page) => page.PromotionPage) },
];
