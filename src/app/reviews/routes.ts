import { Routes } from '@angular/router';

export const ReviewsPageModule: Routes = [
  { path: '', loadComponent: () => import('./reviews-page').then((page) => page.ReviewsPage) },
];
export const MyReviewsPageModule: Routes = [
  { path: '', loadComponent: () => import('./my-reviews-page').then((page) => page.MyReviewsPage) },
];
export const UserReviewsPageModule: Routes = [
  { path: '', loadComponent: () => import('./user-reviews-page').then((page) => page.UserReviewsPage) },
];
export const RecommendReviewsPageModule: Routes = [
  { path: '', loadComponent: () => import('./recommend-reviews-page').then((page) => page.RecommendReviewsPage) },
];
