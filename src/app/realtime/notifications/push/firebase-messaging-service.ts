import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, fromEvent } from 'rxjs';

import { environment } from '@/core/environment';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { pause } from '@/core/pause';
import { SettingStorage } from '@/core/storage/setting-storage';
import { UserService } from '@/core/user/user-service';
import { WebPush, WebPushDoor, WebPushMessage } from '@/platform/web-push';
import { DeviceService } from '@/realtime/device-service';
import { NotificationService } from '@/realtime/notifications/notification-service';

import { Announcement, announceInBrowser } from './push-decisions';

/** Push messages while the app is open in a browser; closed, the browser's own worker shows them. */
@Injectable({ providedIn: 'root' })
export class FirebaseMessagingService {
  private readonly deviceService = inject(DeviceService);
  private readonly notificationService = inject(NotificationService);
  private readonly router = inject(Router);
  private readonly settingStorage = inject(SettingStorage);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  private readonly webPush = inject(WebPush);
  private arrived = 0;
  /** When the page was last shown or covered. */
  private turnedAt = 0;

  async init(): Promise<void> {
    let door: WebPushDoor;
    try {
      const { firebase: project, pushStream: stream } = environment;
      door = await this.webPush.open({ project, stream, token: await this.notificationService.getCachedPushToken() });
    } catch (error) {
      console.info('no push messages here', error);
      return;
    }
    fromEvent(document, 'visibilitychange').subscribe(() => (this.turnedAt = Date.now()));
    door.messages.subscribe((message) => void this.handle(message));
    const { sound } = await this.announcement();
    if (sound) void this.soundService.tryWebSound();
    await this.register(door.token);
  }

  private async register(asked: Promise<string>): Promise<void> {
    let token: string;
    try {
      token = await asked;
    } catch (error) {
      console.warn('push token', error);
      void this.toastService.warningMiddleToast(
        '푸시 알람이 차단 되었습니다. 브라우저 사이트 설정에서 Tovelo 알림 설정을 삭제 해주세요.',
      );
      return;
    }
    if (!token) {
      void this.toastService.warningMiddleToast(
        '푸시 알림 정보를 가져오는데 실패하였습니다. 지원하지 않는 브라우저이거나 브라우저 사이트 설정에서 Tovelo 알림 설정을 삭제 해주세요',
      );
      return;
    }
    try {
      const device = await this.deviceService.getDeviceInfo(token);
      await firstValueFrom(this.deviceService.saveDeviceWithPushToken(device), { defaultValue: null });
      await this.notificationService.saveCachedPushToken(token);
    } catch (error) {
      console.warn('push registration', error);
    }
  }

  private async handle({ notification, data }: WebPushMessage): Promise<void> {
    if (!notification) return;
    const { sound, toast } = await this.announcement(data?.path);
    if (sound) {
      void (data?.web_sound === 'order'
        ? this.soundService.playWebOrderSound()
        : this.soundService.playWebNormalSound());
    }
    if (toast && (await this.isStillNews())) {
      const title = notification.title ?? '';
      const header = toast.here ? `(${this.translate.instant('현재채팅창')}) ${title}` : title;
      await this.toastService.notificationToast(header, notification.body ?? '', data?.path, toast.duration);
    }
  }

  /** Who comes back to this page reads the last message alone: the browser has shown them all. */
  private async isStillNews(): Promise<boolean> {
    const one = ++this.arrived;
    if (document.hidden) await firstValueFrom(fromEvent(document, 'visibilitychange'));
    // A page that the phone had stopped hears them only now, all at once.
    if (Date.now() - this.turnedAt < 1000) await pause(100);
    return one === this.arrived;
  }

  private async announcement(path?: string): Promise<Announcement> {
    const [chatSound, soundsOff, user] = await Promise.all([
      this.settingStorage.getIsChatSound(),
      this.settingStorage.getDisabledForeSound(),
      this.userService.getCurrentUser(),
    ]);
    const isOwner = (user?.has_shop_count ?? 0) > 0;
    return announceInBrowser(this.router.url === path, isOwner, { chatSound, soundsOff });
  }
}
