import { Routes } from '@angular/router';

const picker = () => import('./map-picker').then((page) => page.MapPicker);

export const DeliveryAddressPageModule: Routes = [
  { path: '', loadComponent: () => import('./delivery-address-page').then((page) => page.DeliveryAddressPage) },
];

export const DeliveryLocationPageModule: Routes = [{ path: '', loadComponent: picker }];

export const DeliveryLocationNativePageModule: Routes = [
  { path: '', data: { isDragged: true }, loadComponent: picker },
];

export const MyAddressesPageModule: Routes = [
  { path: '', loadComponent: () => import('./my-addresses-page').then((page) => page.MyAddressesPage) },
];

export const MyAddressPageModule: Routes = [
  { path: '', loadComponent: () => import('./my-address-page').then((page) => page.MyAddressPage) },
];
