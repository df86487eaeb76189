import type { FirebaseOptions } from 'firebase/app';

export interface Environment {
  /** False keeps the realtime data in a tree of its own, and has the attribution service log what it does. */
  production: boolean;
  isPwa: boolean;
  appName: string;
  /** The public web app's origin, as in https://tovelo.example: links that people share begin with it. */
  appUrl: string;
  adminAppUrl: string;
  /** The backend. */
  apiUrl: string;
  imageUploadUrl: string;
  fileUploadUrl: string;
  fileUploadUrlV2: string;
  cdnUrl: string;
  /**
   * The project of the realtime database, sign-in to it, push messages and analytics. Browsers get push messages only with
   * its `messagingSenderId`, and analytics needs its `measurementId`.
   */
  firebase: FirebaseOptions & {
    databaseURL: string;
    /** Where to sign in to the realtime database, when that isn't the hosted service. */
    authUrl?: string;
  };
  /** Where push messages for an open page come from, when that isn't the hosted service. */
  pushStream?: string;
  /** Without it the app uses the free map and the backend's own place search. */
  googlemapKey: string;
  /** The pictures of the free map, 512 pixels wide: {z}, {x}, {y} and the language in {locale}. */
  mapTiles: string;
  defaultLat: number;
  defaultLng: number;
  defaultAddress: string;
  defaultShortAddress: string;
  limitShop: number;
  orderListLimitDay: number;
  watchDistance: number;
  recaptchaSiteKey: string;
  /** Stands in for the check of reCAPTCHA where no key is set. */
  recaptchaToken?: string;
  /** Identifiers of the app in the stores. */
  androidPackage: string;
  appStoreId: string;
  /** The key of the attribution service, and that of Kakao's web library. */
  appsFlyerKey: string;
  kakaoKey: string;
  /** Kakao's web library for signing in: version 1, the last that signs people in without leaving the page. */
  kakaoScript: string;
  /** The message templates that are registered with Kakao; without them nothing is shared there. */
  kakaoFeedTemplateId: string;
  kakaoListTemplateId: string;
  /** Grab's attribution link, and its app on Android. */
  grabLink: string;
  grabPackage: string;
  contactEmail: string;
  /** Under which name an earlier version of the app kept its token in the browser's storage. */
  olderTokenKey: string;
  /** Shops whose figures only managers see. */
  shopsWithoutStatistics: string[];
}

const origin = typeof location === 'undefined' ? 'http://localhost:8100' : location.origin;
const apiUrl = `${origin}/api`;

/**
 * One record per deployment, built into the app. This one talks to the city that serves it;
 * the README tells how a build gets another.
 */
export const environment: Environment = {
  production: true,
  isPwa: false,
  appName: 'Tovelo',
  appUrl: origin,
  adminAppUrl: `${origin}/sandbox/admin`,
  apiUrl,
  imageUploadUrl: `${apiUrl}/image-upload`,
  fileUploadUrl: `${apiUrl}/image-upload`,
  fileUploadUrlV2: `${apiUrl}/app-image-upload`,
  cdnUrl: origin,
  firebase: {
    apiKey: 'sandbox',
    authDomain: new URL(origin).host,
    databaseURL: `${origin}?ns=tovelo`,
    projectId: 'tovelo',
    appId: 'sandbox',
    authUrl: origin,
  },
  pushStream: `${origin.replace(/^http/, 'ws')}/sandbox/push`,
  googlemapKey: '',
  mapTiles: `${apiUrl}/map-tiles/{z}/{x}/{y}?locale={locale}`,
  defaultLat: 16.070434244161724,
  defaultLng: 108.2361888885498,
  defaultAddress: '주소 정보가 정확하지 않습니다.',
  defaultShortAddress: '주소 정보가 정확하지 않습니다.',
  limitShop: 5,
  orderListLimitDay: 1,
  watchDistance: 100,
  recaptchaSiteKey: '',
  recaptchaToken: 'sandbox',
  androidPackage: 'com.example.tovelo',
  appStoreId: '1000000000',
  appsFlyerKey: '',
  kakaoKey: '',
  kakaoScript: `${origin}/sandbox/kakao.js`,
  kakaoFeedTemplateId: '',
  kakaoListTemplateId: '',
  grabLink: 'https://grab.onelink.me/0',
  grabPackage: 'com.grabtaxi.passenger',
  contactEmail: 'hello@tovelo.test',
  olderTokenKey: 'legacy:token',
  shopsWithoutStatistics: ['8861', '12213'],
};
