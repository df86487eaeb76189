import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Subscription, firstValueFrom } from 'rxjs';

import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';
import { backgroundLocation } from '@/platform/background-location';
import { DevicePosition, Position } from '@/platform/position';
import { Shell } from '@/platform/shell';
import { ConnectService } from '@/realtime/connect-service';
import { RealtimeDatabase, isRefusal } from '@/realtime/realtime-database';
import { Rs } from '@/realtime/realtime-paths';
import { serverTime } from '@/realtime/updates';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';

/** Tells the businesses that a deliverer works for where they are, from their shift's start to its end. */
@Injectable({ providedIn: 'root' })
export class LocationTrackerService {
  private readonly connectService = inject(ConnectService);
  private readonly database = inject(RealtimeDatabase);
  private readonly loginEventService = inject(LoginEventService);
  private readonly position = inject(Position);
  private readonly rs = inject(Rs);
  private readonly shell = inject(Shell);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  private readonly workerRealtimeService = inject(WorkerRealtimeService);

  private businesses: { shop_ids: Id[]; agency_ids: Id[] } = { shop_ids: [], agency_ids: [] };
  private reporting = new Subscription();
  /** Whose position is reported, and whose was when a sign-out began, which may fail. */
  private reported?: Id;
  private leaving?: Id;
  private writing = false;
  private latest?: [lat: number, lng: number];

  constructor() {
    this.loginEventService.getLogoutBeforeObservable().subscribe(() => {
      this.leaving = this.reported;
      void this.endShift();
    });
    this.loginEventService.getLogoutFailedObservable().subscribe(({ id }) => {
      if (!sameId(id, this.leaving)) return;
      void this.userService.saveIsLocationWatch(true);
      void this.startTracking();
    });
  }

  /** Without a line, tracking begins once there is one. */
  async startTracking(): Promise<void> {
    this.reporting.unsubscribe();
    const reporting = (this.reporting = new Subscription());
    const id = (await this.userService.getCurrentUser())?.id;
    if (reporting.closed) return;
    // The sign-out came before this service could listen for it: ends the shell's own reports.
    if (!id) return this.endShift();
    this.reported = id;
    reporting.add(
      this.userService
        .getMyDeliveryBusinessIds()
        .pipe(this.connectService.untilAnswered())
        .subscribe(async (businesses) => {
          // The answer may come to somebody else who has signed in meanwhile.
          const user = await this.userService.getCurrentUser();
          if (reporting.closed) return;
          if (!sameId(user?.id, id)) return this.endShift();
          this.businesses = businesses;
          if (this.shell.isNative) this.nativeStart();
          else this.webStart();
        }),
    );
  }

  async stopTracking(): Promise<void> {
    this.reporting.unsubscribe();
    this.reported = undefined;
    this.latest = undefined;
    if (this.shell.isNative) await (await backgroundLocation())?.stop();
  }

  private async endShift(): Promise<void> {
    await Promise.all([this.userService.saveIsLocationWatch(false), this.stopTracking()]);
  }

  /** The shell reports by itself, with a token that lasts an hour, and gets each new one. */
  nativeStart(): void {
    const { reporting } = this;
    let steps: Promise<unknown> = Promise.resolve();
    let isStarted = false;
    const configure = async (token: string) => {
      const [plugin, user] = await Promise.all([backgroundLocation(), this.userService.getCurrentUser()]);
      if (!plugin || !user?.id || reporting.closed) return;
      const title = 'Tovelo라이더 > 내위치알림이 실행중입니다';
      await plugin.configure({
        notificationTitle: this.translate.instant(title) as string,
        stopOnTerminate: false,
        startOnBoot: false,
        startForeground: true,
        desiredAccuracy: 0,
        stationaryRadius: 100,
        distanceFilter: 10,
        interval: 2000,
        fastestInterval: 5000,
        activitiesInterval: 10_000,
        saveBatteryOnBackground: false,
        debug: false,
        notificationsEnabled: false,
        url: this.address(user.id, token),
        method: 'PUT',
        httpHeaders: {},
        postTemplate: {
          id: user.id,
          email: user.email,
          name: user.name,
          avatar_url: user.avatar_url || '',
          calling_code: user.calling_code || '',
          telephone: user.telephone || '',
          shop_ids: this.businesses.shop_ids.join(','),
          agency_ids: this.businesses.agency_ids.join(','),
          lat: '@latitude',
          lng: '@longitude',
          timestamp: serverTime,
        },
      });
      if (isStarted || reporting.closed) return;
      isStarted = true;
      await plugin.start();
    };
    const warn = (error: unknown) => console.warn('background position', error);
    reporting.add(
      this.database.tokens().subscribe({
        next: (token) => (steps = steps.then(() => configure(token)).catch(warn)),
        error: warn,
      }),
    );
    // While the app slept the token may have run out.
    reporting.add(this.shell.resume.subscribe(() => void this.database.renewToken().catch(warn)));
    void this.database.renewToken().catch(warn);
  }

  webStart(): void {
    const next = ({ coords }: DevicePosition) => void this.saveWorkerLocation(coords.latitude, coords.longitude);
    this.reporting.add(this.position.watch(next));
  }

  /** One report at a time: after a lost line only the latest position is sent. */
  async saveWorkerLocation(lat: number, lng: number): Promise<void> {
    if (!lat || !lng) return;
    this.latest = [lat, lng];
    if (this.writing) return;
    this.writing = true;
    try {
      while (this.latest) {
        const place: [number, number] = this.latest;
        this.latest = undefined;
        // Another window may have ended the shift, and may begin the next.
        if (!(await this.userService.getIsLocationWatch())) continue;
        const { shop_ids, agency_ids } = this.businesses;
        await this.workerRealtimeService.saveWorkerLocation(shop_ids, agency_ids, ...place);
      }
    } catch (error) {
      console.warn('position', error);
      // A business that no longer employs them makes the whole report fail: asks which are left.
      if (isRefusal(error)) await this.askForBusinesses();
    } finally {
      this.writing = false;
    }
  }

  private async askForBusinesses(): Promise<void> {
    try {
      this.businesses = await firstValueFrom(this.userService.getMyDeliveryBusinessIds());
    } catch (error) {
      console.warn('for whom somebody delivers', error);
    }
  }

  private address(userId: Id, token: string): string {
    const node = `${this.rs.getWorkerLocationsHome()}/${userId}/.json`;
    const address = new URL(node, environment.firebase.databaseURL);
    const project = new URL(environment.firebase.databaseURL).searchParams.get('ns');
    if (project) address.searchParams.set('ns', project);
    address.searchParams.set('auth', token);
    return address.href;
  }
}
