import { inject } from '@angular/core';
import { CanActivateFn, Router, Routes } from '@angular/router';

import { UserService } from '@/core/user/user-service';

export const MyinfoPageModule: Routes = [
  { path: '', loadComponent: () => import('./myinfo-tab').then((page) => page.MyinfoTab) },
];

/** Skips the sign-in form when "back" leads to it after signing in. */
const notBackWhenSignedIn: CanActivateFn = async () => {
  const [router, userService] = [inject(Router), inject(UserService)];
  if (router.currentNavigation()?.trigger !== 'popstate') return true;
  const isIn = (await userService.getCurrentUser())?.id;
  return isIn ? router.parseUrl(router.url.startsWith('/session') ? '/myinfo' : router.url) : true;
};

export const SessionPageModule: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/session/login' },
  {
    path: 'login',
    canActivate: [notBackWhenSignedIn],
    loadComponent: () => import('@/account/sign-in/login-page').then((page) => page.LoginPage),
  },
  {
    path: 'register',
    canActivate: [notBackWhenSignedIn],
    loadComponent: () => import('@/account/sign-in/register-page').then((page) => page.RegisterPage),
  },
];

export const ProfilePageModule: Routes = [
  { path: '', loadComponent: () => import('@/account/profile/profile-page').then((page) => page.ProfilePage) },
];

export const SettingPageModule: Routes = [
  { path: '', loadComponent: () => import('@/account/settings/setting-page').then((page) => page.SettingPage) },
  { path: 'devices', loadComponent: () => import('@/account/settings/devices-page').then((page) => page.DevicesPage) },
];

const policyPage = (policy: string): Routes => [
  {
    path: '',
    data: { policy },
    loadComponent: () => import('@/account/settings/policy-page').then((page) => page.PolicyPage),
  },
];

export const TermsPageModule = policyPage('terms');
export const PrivacyPageModule = policyPage('privacy');
export const LocationPageModule = policyPage('location');
export const BizPageModule = policyPage('biz');

export const PolicyMenusPageModule: Routes = [
  {
    path: '',
    loadComponent: () => import('@/account/settings/policy-menus-page').then((page) => page.PolicyMenusPage),
  },
];

export const ContactPageModule: Routes = [
  { path: '', loadComponent: () => import('@/account/settings/contact-page').then((page) => page.ContactPage) },
];

export const BenefitsPageModule: Routes = [
  { path: '', loadComponent: () => import('@/account/profile/benefits-page').then((page) => page.BenefitsPage) },
];
