import { Injector, Type, inject } from '@angular/core';

import { MissingCode, isMissingCode } from '@/core/device/missing-code';

/** Code that only some starts need, loaded on first use. */
export const later = {
  alerts: () => import('@/core/feedback/alert-service').then((m) => m.AlertService),
  loading: () => import('@/core/feedback/loading-service').then((m) => m.LoadingService),
  sounds: () => import('@/core/feedback/sound-service').then((m) => m.SoundService),
  backButton: () => import('@/core/device/backbutton-service').then((m) => m.BackbuttonService),
  permissions: () => import('@/core/device/permission-service').then((m) => m.PermissionService),
  tracking: () => import('@/core/device/idfa-service').then((m) => m.IdfaService),
  attribution: () => import('@/core/device/apps-flyer-service').then((m) => m.AppsFlyerService),
  webApp: () => import('@/core/device/pwa-service').then((m) => m.PwaService),
  firstPlace: () => import('@/location/first-place').then((m) => m.FirstPlace),
  push: () => import('@/realtime/notifications/push/push-service').then((m) => m.PushService),
  webPush: () =>
    import('@/realtime/notifications/push/firebase-messaging-service').then((m) => m.FirebaseMessagingService),
  connection: () => import('@/realtime/connect-service').then((m) => m.ConnectService),
  realtimeSignIn: () => import('@/realtime/firebase-auth-service').then((m) => m.FirebaseAuthService),
  orders: () => import('@/realtime/order-sync-service').then((m) => m.OrderSyncService),
  orderAnnouncer: () => import('@/realtime/order-announcer').then((m) => m.OrderAnnouncer),
  afterPlacing: () => import('@/checkout/placing/after-placing').then((m) => m.AfterPlacing),
  positions: () => import('@/delivery/location-tracker-service').then((m) => m.LocationTrackerService),
  outbox: () => import('@/chat/outbox').then((m) => m.Outbox),
  chats: () => import('@/realtime/chat-sync-service').then((m) => m.ChatSyncService),
  notifications: () => import('@/realtime/notifications/notification-service').then((m) => m.NotificationService),
  devices: () => import('@/realtime/device-service').then((m) => m.DeviceService),
};

/** Returns a function that loads one of these services. Call it where the class is built. */
export function needing() {
  const injector = inject(Injector);
  const missingCode = inject(MissingCode);
  return async <T>(load: () => Promise<Type<T>>): Promise<T> => injector.get(await missingCode.need(load));
}

export function started(step: Promise<unknown>): void {
  step.catch((error: unknown) => {
    // `UncaughtErrors` deals with this.
    if (isMissingCode(error)) throw error;
    console.warn('start-up', error);
  });
}
