import { Routes } from '@angular/router';

/** Takes the place of the app's empty list in the build that `npm run look -- /gallery` makes. */
export const extraRoutes: Routes = [
  { path: 'gallery', loadComponent: () => import('./gallery-page').then((file) => file.GalleryPage) },
  { path: 'gallery/:section', loadComponent: () => import('./gallery-page').then((file) => file.GalleryPage) },
];
