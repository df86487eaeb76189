import { provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  ApplicationConfig,
  ErrorHandler,
  Injector,
  inject,
  isDevMode,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
  provideCheckNoChangesConfig,
  provideZonelessChangeDetection,
} from '@angular/core';
import { COMPOSITION_BUFFER_MODE } from '@angular/forms';
import { Route, RouteReuseStrategy, provideRouter, withNavigationErrorHandler } from '@angular/router';
import { provideServiceWorker } from '@angular/service-worker';
import { isPlatform } from '@ionic/core/components';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { NavController } from '@ionic/angular/nav-controller';
import { filter, firstValueFrom, timeout } from 'rxjs';

import { HistoryNavController, isLeftSince } from '@/core/device/history-nav-controller';
import { MissingCode, UncaughtErrors } from '@/core/device/missing-code';
import { PushStarter } from '@/core/device/push-starter';
import { environment } from '@/core/environment';
import { aheadInterceptor } from '@/core/http/ahead';
import { errorInterceptor } from '@/core/http/error-interceptor';
import { headerInterceptor } from '@/core/http/header-interceptor';
import { normalizeInterceptor } from '@/core/http/normalize-interceptor';
import { LocaleService } from '@/core/language/locale-service';
import { toleratePageTranslation } from '@/core/language/page-translation';
import { provideTexts } from '@/core/language/text-loader';
import { RealtimeSession } from '@/core/user/realtime-session';
import { BACKEND_PROBE } from '@/platform/network';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';
import { WHERE_I_AM } from '@/shared/outside/where-i-am';
import { fastFoodOutline } from '@/shared/page/first-icons';

import { routes } from './app.routes';
import { askForFirstPage, textsAndCode } from './first-page';
import { provideIonic } from './provide-ionic';

/** The lower folders may not import these from higher ones: they are put in here. Code loads on first use. */
const upwardCalls = [
  { provide: BACKEND_PROBE, useValue: `${environment.apiUrl}/app-infos/tovelo` },
  {
    provide: RealtimeSession,
    useFactory: (): RealtimeSession => {
      const injector = inject(Injector);
      return {
        firebaseLogout: async () => {
          const { FirebaseAuthService } = await import('@/realtime/firebase-auth-service');
          await injector.get(FirebaseAuthService).firebaseLogout();
        },
      };
    },
  },
  {
    provide: PushStarter,
    useFactory: (): PushStarter => {
      const injector = inject(Injector);
      return {
        init: async () => {
          const { PushService } = await import('@/realtime/notifications/push/push-service');
          await injector.get(PushService).init();
        },
      };
    },
  },
  {
    provide: WHERE_I_AM,
    useFactory: () => {
      const injector = inject(Injector);
      return async () => {
        const { LocationService } = await import('@/location/location-service');
        const here = injector.get(LocationService).getPositionAndAddress().pipe(timeout(3000));
        // A rough position has no address, and no driver finds anybody there.
        return firstValueFrom(here.pipe(filter(({ address }) => !!address)));
      };
    },
  },
  {
    provide: ProductModalOpener,
    useFactory: (): ProductModalOpener => {
      const injector = inject(Injector);
      return {
        open: async (product) => {
          // If a new release has replaced the modal's code, the dish's page opens instead.
          const page = product.shop_id && `/products/${product.id}/shop/${product.shop_id}`;
          const missingCode = injector.get(MissingCode);
          missingCode.want(page || undefined);
          const begun = performance.now();
          const [{ ModalController }, { openProductModal }] = await Promise.all([
            import('@/core/overlays/modal-controller'),
            import('@/shop/product/open-product-modal'),
            import('@/shop/product/product-modal'),
          ]);
          missingCode.want();
          if (isLeftSince(begun)) return;
          return openProductModal(injector.get(ModalController), product);
        },
      };
    },
  },
];

/** The home page brings its own texts; every other page waits until its texts are loaded. */
const waiting = (route: Route): Route =>
  route.path && route.redirectTo === undefined ? { ...route, canMatch: [textsAndCode] } : route;

export const appConfig: ApplicationConfig = {
  providers: [
    provideZonelessChangeDetection(),
    provideBrowserGlobalErrorListeners(),
    isDevMode() ? provideCheckNoChangesConfig({ exhaustive: true, interval: 1000 }) : [],
    provideIonic({
      useSetInputAPI: true,
      hardwareBackButton: false,
      backButtonText: '',
      refreshingIcon: isPlatform('android') ? fastFoodOutline : undefined,
      // Toasts and alerts show what others wrote.
      innerHTMLTemplatesEnabled: false,
      sanitizerEnabled: true,
    }),
    { provide: NavController, useClass: HistoryNavController },
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideRouter(
      routes.map(waiting),
      withNavigationErrorHandler(({ error }) => void inject(MissingCode).handles(error)),
    ),
    { provide: ErrorHandler, useClass: UncaughtErrors },
    // Forms follow each letter, as they do on Android. A button would stay off while the only word is being composed.
    { provide: COMPOSITION_BUFFER_MODE, useValue: false },
    provideHttpClient(withInterceptors([aheadInterceptor, headerInterceptor, errorInterceptor, normalizeInterceptor])),
    provideTexts(),
    toleratePageTranslation(),
    provideServiceWorker('combined-sw.js', {
      // The native app has its files on the device and needs no service worker.
      enabled: !isDevMode() && !('Capacitor' in window),
      registrationStrategy: 'registerWhenStable:10000',
    }),
    // Waits for the texts before anything is drawn.
    provideAppInitializer(() => {
      askForFirstPage(location.pathname);
      return inject(LocaleService).init();
    }),
    upwardCalls,
  ],
};
