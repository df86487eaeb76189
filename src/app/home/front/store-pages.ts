import { environment } from '@/core/environment';

export const appStorePage = `https://apps.apple.com/app/id${environment.appStoreId}`;
export const playStorePage = `https://play.google.com/store/apps/details?id=${environment.androidPackage}`;
