import { Injectable, Injector, Type, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';

import { AppCheckService } from '@/core/device/app-check-service';
import { AppInfo, AppInfoService } from '@/core/device/app-info-service';
import { endDoubleTaps } from '@/core/device/double-taps';
import { FirstScreen } from '@/core/device/first-screen';
import { isMissingCode } from '@/core/device/missing-code';
import { keepFocus, showPageAfterOverlays } from '@/core/device/page-after-overlays';
import type { PermissionResult } from '@/core/device/request-permission-modal';
import { UnsavedWork } from '@/core/device/unsaved-work';
import { VersionService } from '@/core/device/version-service';
import { environment } from '@/core/environment';
import { LocationEventService } from '@/core/events/location-event-service';
import { LoginEventService } from '@/core/events/login-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { GaService } from '@/core/language/ga-service';
import { MetaData } from '@/core/language/meta-data';
import { HomeService } from '@/core/market/home-service';
import { Id } from '@/core/records/common';
import { isPlace } from '@/core/records/user';
import { AppStorage } from '@/core/storage/app-storage';
import { SettingStorage } from '@/core/storage/setting-storage';
import { OtherAccount } from '@/core/user/other-account';
import { UserService } from '@/core/user/user-service';
import { InstalledApp } from '@/platform/installed-app';
import { Shell } from '@/platform/shell';
import { ShellFrame } from '@/platform/shell-frame';
import type { ConnectService } from '@/realtime/connect-service';
import { followOwnLinks } from '@/shared/text/own-links';

const day = 86_400;

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** What only some starts need comes over the network when they need it. */
const later = {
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
  placedOrders: () => import('@/realtime/placed-orders').then((m) => m.PlacedOrders),
  afterPlacing: () => import('@/checkout/placing/after-placing').then((m) => m.AfterPlacing),
  positions: () => import('@/delivery/location-tracker-service').then((m) => m.LocationTrackerService),
  outbox: () => import('@/chat/outbox').then((m) => m.Outbox),
  chats: () => import('@/realtime/chat-sync-service').then((m) => m.ChatSyncService),
  notifications: () => import('@/realtime/notifications/notification-service').then((m) => m.NotificationService),
  devices: () => import('@/realtime/device-service').then((m) => m.DeviceService),
};

/**
 * What happens when the app starts, in its order. The language, the theme and the first screen come before all this.
 * `await` makes the next step wait; `started` lets a step run on by itself.
 */
@Injectable({ providedIn: 'root' })
export class StartUp {
  private readonly app = inject(InstalledApp);
  private readonly appCheckService = inject(AppCheckService);
  private readonly appInfoService = inject(AppInfoService);
  private readonly appStorage = inject(AppStorage);
  private readonly firstScreen = inject(FirstScreen);
  private readonly frame = inject(ShellFrame);
  private readonly gaService = inject(GaService);
  private readonly homeService = inject(HomeService);
  private readonly injector = inject(Injector);
  private readonly locationEventService = inject(LocationEventService);
  private readonly loginEventService = inject(LoginEventService);
  private readonly metaData = inject(MetaData);
  private readonly otherAccount = inject(OtherAccount);
  private readonly router = inject(Router);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shell = inject(Shell);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly unsaved = inject(UnsavedWork);
  private readonly userService = inject(UserService);
  private readonly versionService = inject(VersionService);

  readonly connection = signal<ConnectService | undefined>(undefined);

  private isSearching = false;
  private resumeProcessing = false;
  private lastResumeCheckTime = 0;

  async run(): Promise<void> {
    showPageAfterOverlays();
    keepFocus();
    endDoubleTaps();
    const begun = this.shell.isNative ? this.startOnDevice() : this.startInBrowser();
    started(begun);
    await begun.catch(() => undefined);
    if (!this.isSearching) this.locationEventService.isLocating.set(false);
    await this.startEverywhere();
  }

  private async startOnDevice(): Promise<void> {
    (await this.need(later.backButton)).addEvent();
    const soundsOff = await this.settingStorage.getDisabledForeSound();
    const isFirstLaunch = (await this.appCheckService.getIsFirstLaunch()) ?? true;
    this.resume();
    this.triggerResizeForIOS();
    this.settingStatusbar();
    this.settingSplashScreen();
    if (!soundsOff) started(this.need(later.sounds).then((sounds) => sounds.init()));

    const permissions = await this.need(later.permissions);
    const isPushAllowed = await permissions.isRemoteNotificationsEnabled();
    const isLocationAvailable = await permissions.isLocationAvailable();
    if (this.shell.isIos) started(this.need(later.tracking).then((tracking) => tracking.init()));
    const attribution = await this.need(later.attribution);
    attribution.defaultDeeplinks();
    started(attribution.init(isFirstLaunch));

    const push = await this.need(later.push);
    if (isFirstLaunch) {
      if (isPushAllowed && isLocationAvailable) {
        started(push.init());
        return;
      }
      await pause(1000);
      await this.presentRequestPermissionModal();
      return;
    }
    started(push.init());
    await pause(1000);
    started(push.clearBadge());
    await this.requirePush();
    await this.requireLocation();
  }

  private async startInBrowser(): Promise<void> {
    this.otherAccount.init();
    if (!isPlace(await this.userService.getOrderShip())) started(this.setCurrentUserLocationAsDefault());
    started(this.recommendAppInstall());
    started(this.need(later.webPush).then((push) => push.init()));
    started(this.need(later.webApp).then((webApp) => webApp.init()));
  }

  private async startEverywhere(): Promise<void> {
    this.settingAppInfo();
    this.settingGa();
    followOwnLinks(this.router);
    // People may sign in while the rest still loads.
    this.followLogins();
    const realtime = this.startRealtime();
    this.homeService.initServiceArea();
    started(this.toastService.prepare());
    await Promise.all([realtime, this.appCheckService.setIsFirstLaunch(false)]);
  }

  private async startRealtime(): Promise<void> {
    await this.firstScreen.quiet();
    const connection = await this.need(later.connection);
    connection.init();
    this.connection.set(connection);
    const [realtimeSignIn, orders, placedOrders, afterPlacing, outbox, chats] = await Promise.all([
      this.need(later.realtimeSignIn),
      this.need(later.orders),
      this.need(later.placedOrders),
      this.need(later.afterPlacing),
      this.need(later.outbox),
      this.need(later.chats),
    ]);
    // These listen for the realtime sign-in, whose events nobody repeats, so it comes after them.
    started(orders.init());
    placedOrders.init();
    started(afterPlacing.init());
    outbox.init();
    chats.init();
    started(realtimeSignIn.init());
    started(this.reportPosition());
  }

  /** A deliverer who was on duty when the app was closed still is. */
  private async reportPosition(): Promise<void> {
    if (await this.userService.getIsLocationWatch()) await (await this.need(later.positions)).startTracking();
  }

  /** The app comes back to the front: is the realtime connection still alive? */
  resume(): void {
    this.shell.resume.subscribe(() => {
      const now = Date.now();
      if (this.resumeProcessing || now - this.lastResumeCheckTime < 5000) return;
      this.resumeProcessing = true;
      this.lastResumeCheckTime = now;
      started(
        this.checkConnection()
          .catch((error: unknown) => console.warn('resume', error))
          .then(() => {
            setTimeout(() => (this.resumeProcessing = false), 1000);
            started(this.need(later.push).then((push) => push.clearBadge()));
          }),
      );
    });
  }

  private async checkConnection(): Promise<void> {
    const isAlive = await (await this.need(later.connection)).checkFbStatus();
    const user = await this.userService.getCurrentUser();
    if (!isAlive && user?.id) await (await this.need(later.realtimeSignIn)).tryFirebaseLogin();
  }

  triggerResizeForIOS(): void {
    if (this.shell.isIos) setTimeout(() => window.dispatchEvent(new Event('resize')), 1000);
  }

  settingStatusbar(): void {
    if (this.shell.isIos) started(this.frame.darkTextOn('#ffffff'));
  }

  settingSplashScreen(): void {
    setTimeout(() => started(this.frame.hideSplash()), 500);
  }

  async setCurrentUserLocationAsDefault(): Promise<void> {
    this.isSearching = true;
    try {
      await (await this.need(later.firstPlace)).find();
    } finally {
      this.isSearching = false;
    }
  }

  async presentRequestPermissionModal(): Promise<void> {
    const [{ ModalController }, { RequestPermissionModal }] = await Promise.all([
      import('@/core/overlays/modal-controller'),
      import('@/core/device/request-permission-modal'),
    ]);
    const modal = await this.injector.get(ModalController).create({
      component: RequestPermissionModal,
      componentProps: { blockBackbutton: true },
    });
    void modal.onDidDismiss<PermissionResult>().then(({ role, data }) => {
      if (role === 'finish' && data?.location_granted) started(this.setCurrentUserLocationAsDefault());
    });
    await modal.present();
  }

  async requirePush(): Promise<void> {
    try {
      const permissions = await this.need(later.permissions);
      if (await permissions.isRemoteNotificationsEnabled()) return;
      await this.offerSettings(
        '알림 설정을 위해 설정 페이지로 이동하시겠습니까?',
        '주문 상태를 알려드리기 위해 푸시 알림이 필요합니다',
        () => permissions.switchToSettings(),
      );
    } catch (error) {
      console.warn('push prompt', error);
    }
  }

  async requireLocation(): Promise<void> {
    const why = '내 주위의 배달 맛집 정보를 찾기 위해선 위치 사용 동의 설정이 필요합니다';
    try {
      if (isPlace(await this.userService.getOrderShip())) return;
      const permissions = await this.need(later.permissions);
      const isOn = await permissions.isLocationEnabled();
      const isAvailable = await permissions.isLocationAvailable();
      await pause(1000);
      if (!isOn && this.shell.isAndroid) {
        await this.offerSettings('기기의 위치 서비스가 꺼져 있습니다. 위치 설정 화면으로 이동하시겠습니까?', why, () =>
          permissions.switchToLocationSettings(),
        );
      } else if (!isOn) {
        await (await this.need(later.alerts)).confirmOk('기기의 위치 서비스가 꺼져 있습니다', () => {});
      } else if (!isAvailable) {
        const status = (await permissions.getLocationAuthorizationStatus()) ?? '';
        if (status.toUpperCase() === 'NOT_REQUESTED') {
          started(permissions.requestLocationAuthorization());
          return;
        }
        await this.offerSettings(
          '내 주변 정보 확인을 위해 위치 권한이 필요합니다. 설정으로 이동하시겠습니까?',
          why,
          () => permissions.switchToSettings(),
        );
      }
    } catch (error) {
      console.warn('location prompt', error);
    }
  }

  settingAppInfo(): void {
    this.appInfoService.getAppInfo({ platform: this.shell.system }).subscribe({
      next: (info) => {
        started(this.checkAppVersion(info));
        started(this.appStorage.setIsAppReview(!!info.is_app_review));
      },
      error: () => {},
    });
  }

  async checkAppVersion({ version }: AppInfo): Promise<void> {
    if (!version) return;
    const installed = await this.app.version();
    if (installed) {
      await this.appStorage.setVersion(installed);
      if (this.versionService.compareVersions(version, installed) > 0) await this.offerStoreUpdate();
      return;
    }
    const accepted = await this.appStorage.getVersion();
    if (accepted && this.versionService.compareVersions(version, accepted) <= 0) return;
    await this.appStorage.setVersion(version);
    if (!accepted) return;
    await pause(2000);
    await this.unsaved.gone();
    await (await this.need(later.loading)).presentLoading('Tovelo 최신버전 설치중입니다');
    this.reload();
  }

  /** At most once a day, whatever the answer. */
  async recommendAppInstall(): Promise<void> {
    const last = await this.userService.getAppInstallTimestamp();
    if ((Date.now() - last) / 1000 <= day) return;
    await pause(4000);
    await this.userService.saveAppInstallTimestamp(Date.now());
    await (
      await this.need(later.alerts)
    ).offer(
      '앱을 설치 하시겠습니까?',
      () => this.open(storePage(this.shell.isIos)),
      'Tovelo 앱으로 간편하게 주문서비스를 이용하세요',
      '앱으로보기',
    );
  }

  settingGa(): void {
    this.gaService.startTracking();
    if (!this.metaData.isSet) started(this.metaData.updateAll());
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(() => started(this.metaData.updateAll()));
  }

  reload(): void {
    location.reload();
  }

  private followLogins(): void {
    this.loginEventService.getLoginAfterObservable().subscribe((user) => started(this.welcome(user.id!)));
    this.loginEventService.getLogoutBeforeObservable().subscribe((user) => {
      started(this.need(later.connection).then((connection) => connection.setOffline(user.id!)));
    });
  }

  private async welcome(userId: Id): Promise<void> {
    const devices = await this.need(later.devices);
    const token = await (await this.need(later.notifications)).getCachedPushToken();
    devices.saveDeviceWithPushToken(await devices.getDeviceInfo(token)).subscribe({ error: () => {} });
    const connection = await this.need(later.connection);
    started(connection.setOnline(userId));
    started(connection.addOfflineStatus(userId));
  }

  private async offerStoreUpdate(): Promise<void> {
    await pause(2000);
    const { shell, app } = this;
    await (
      await this.need(later.alerts)
    ).confirm(
      ['앱이 최신 버전이 아닙니다.', '최신 버전으로 업데이트 해주세요']
        .map((text) => this.translate.instant(text) as string)
        .join(' '),
      () => app.openStorePage(shell.isAndroid ? environment.androidPackage : `id${environment.appStoreId}`),
      '',
      '마켓이동',
    );
  }

  private async offerSettings(header: string, message: string, open: () => Promise<void>): Promise<void> {
    await (await this.need(later.alerts)).confirm(header, () => started(open()), message, '이동');
  }

  private open(address: string): void {
    location.assign(address);
  }

  private async need<T>(load: () => Promise<Type<T>>): Promise<T> {
    return this.injector.get(await load());
  }
}

const storePage = (isIos: boolean) =>
  isIos
    ? `https://apps.apple.com/app/id${environment.appStoreId}`
    : `https://play.google.com/store/apps/details?id=${environment.androidPackage}`;

function started(step: Promise<unknown>): void {
  step.catch((error: unknown) => {
    // Told as what nobody catches.
    if (isMissingCode(error)) throw error;
    console.warn('start-up', error);
  });
}
