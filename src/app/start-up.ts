import { Injectable, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';

import { GaService } from '@/core/analytics/ga-service';
import { AppCheckService } from '@/core/device/app-check-service';
import { endDoubleTaps } from '@/core/device/double-taps';
import { FirstScreen } from '@/core/device/first-screen';
import { keepFocus, showPageAfterOverlays } from '@/core/device/page-after-overlays';
import { LocationEventService } from '@/core/events/location-event-service';
import { LoginEventService } from '@/core/events/login-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MetaData } from '@/core/language/meta-data';
import { HomeService } from '@/core/market/home-service';
import { pause } from '@/core/pause';
import { Id } from '@/core/records/common';
import { isPlace } from '@/core/records/user';
import { SettingStorage } from '@/core/storage/setting-storage';
import { OtherAccount } from '@/core/user/other-account';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';
import { ShellFrame } from '@/platform/shell-frame';
import type { ConnectService } from '@/realtime/connect-service';
import { followOwnLinks } from '@/shared/text/own-links';

import { later, needing, started } from './start-up-later';
import { StartUpQuestions } from './start-up-questions';
import { StartUpVersions } from './start-up-versions';

/**
 * What happens when the app starts, in its order. The language, the theme and the first screen come before all this.
 * `await` makes the next step wait; `started` lets a step run on by itself.
 */
@Injectable({ providedIn: 'root' })
export class StartUp {
  private readonly appCheckService = inject(AppCheckService);
  private readonly firstScreen = inject(FirstScreen);
  private readonly frame = inject(ShellFrame);
  private readonly gaService = inject(GaService);
  private readonly homeService = inject(HomeService);
  private readonly locationEventService = inject(LocationEventService);
  private readonly loginEventService = inject(LoginEventService);
  private readonly metaData = inject(MetaData);
  private readonly otherAccount = inject(OtherAccount);
  private readonly questions = inject(StartUpQuestions);
  private readonly router = inject(Router);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shell = inject(Shell);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  private readonly versions = inject(StartUpVersions);
  private readonly need = needing();

  readonly connection = signal<ConnectService | undefined>(undefined);

  private resumeProcessing = false;
  private lastResumeCheckTime = 0;

  async run(): Promise<void> {
    showPageAfterOverlays();
    keepFocus();
    endDoubleTaps();
    const begun = this.shell.isNative ? this.startOnDevice() : this.startInBrowser();
    started(begun);
    await begun.catch(() => undefined);
    if (!this.questions.isSearching) this.locationEventService.isLocating.set(false);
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
      await this.questions.presentRequestPermissionModal();
      return;
    }
    started(push.init());
    await pause(1000);
    started(push.clearBadge());
    await this.questions.requirePush();
    await this.questions.requireLocation();
  }

  private async startInBrowser(): Promise<void> {
    this.resume();
    this.otherAccount.init();
    if (!isPlace(await this.userService.getOrderShip())) started(this.questions.setCurrentUserLocationAsDefault());
    started(this.versions.recommendAppInstall());
    started(this.need(later.webPush).then((push) => push.init()));
    started(this.need(later.webApp).then((webApp) => webApp.init()));
  }

  private async startEverywhere(): Promise<void> {
    this.versions.settingAppInfo();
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
    const [realtimeSignIn, orders, orderAnnouncer, afterPlacing, outbox, chats] = await Promise.all([
      this.need(later.realtimeSignIn),
      this.need(later.orders),
      this.need(later.orderAnnouncer),
      this.need(later.afterPlacing),
      this.need(later.outbox),
      this.need(later.chats),
    ]);
    // Before the realtime sign-in, whose events they need and nobody repeats.
    started(orders.init());
    orderAnnouncer.init();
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
            if (this.shell.isNative) started(this.need(later.push).then((push) => push.clearBadge()));
          }),
      );
    });
  }

  private async checkConnection(): Promise<void> {
    // Visitors of the web app don't need the realtime client, which the check would load.
    if (!this.shell.isNative && !(await this.userService.getCurrentUser())?.id) return;
    const isAlive = await (await this.need(later.connection)).checkFbStatus();
    if (!isAlive) await (await this.need(later.realtimeSignIn)).signInAgain();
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

  settingGa(): void {
    this.gaService.startTracking();
    if (!this.metaData.isSet) started(this.metaData.updateAll());
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(() => started(this.metaData.updateAll()));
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
}
