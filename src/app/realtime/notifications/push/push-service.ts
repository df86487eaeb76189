import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom } from 'rxjs';

import { closeOverlays } from '@/core/device/back-closes-overlays';
import { ToastService } from '@/core/feedback/toast-service';
import { UrlService } from '@/core/format/url-service';
import { api, quietly } from '@/core/http/api';
import { SettingStorage } from '@/core/storage/setting-storage';
import { NativeAudio } from '@/platform/audio';
import { Push, PushArrival } from '@/platform/push';
import { Shell } from '@/platform/shell';
import { DeviceService } from '@/realtime/device-service';
import { NotificationService } from '@/realtime/notifications/notification-service';

import { announceOnDevice, channels, tapTarget } from './push-decisions';

/**
 * Push messages inside the native shell. The backend writes them, and says where a tap leads: a new kind needs nothing
 * here, unless it has a sound of its own, and so a channel. None of its failures reaches the person.
 */
@Injectable({ providedIn: 'root' })
export class PushService {
  private readonly audio = inject(NativeAudio);
  private readonly deviceService = inject(DeviceService);
  private readonly http = inject(HttpClient);
  private readonly notificationService = inject(NotificationService);
  private readonly push = inject(Push);
  private readonly router = inject(Router);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shell = inject(Shell);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly urlService = inject(UrlService);

  private started = false;
  private currentUrl?: string;

  async init(): Promise<void> {
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(({ urlAfterRedirects }) => {
      this.currentUrl = urlAfterRedirects;
    });
    if (this.shell.isAndroid) await this.createAllChannels();
    await logged('start', async () => {
      await this.push.start({
        registered: (token) => void logged('registration', () => this.register(token)),
        arrived: (push) => void logged('arrival', () => this.handle(push)),
        failed: (error) => console.warn('push', error),
      });
      this.started = true;
    });
  }

  async createAllChannels(): Promise<void> {
    for (const id of channels) await this.createChannel(id);
  }

  createChannel(id: string): Promise<void> {
    return logged(`channel ${id}`, () => this.push.createChannel(id));
  }

  hasPermission(): Promise<boolean> {
    return this.push.hasPermission();
  }

  /** The backend counts too, so the icon keeps its number until the backend has forgotten it. */
  async clearBadge(): Promise<void> {
    if (!this.started) {
      console.warn('push: no badge before the start');
      return;
    }
    await logged('badge', async () => {
      if ((await this.push.badge()) <= 0) return;
      await firstValueFrom(this.http.post(api`/notifications/clear-badge`, {}, quietly()), { defaultValue: null });
      await this.push.clear();
    });
  }

  private async register(token: string): Promise<void> {
    if (!token) return;
    const device = await this.deviceService.getDeviceInfo(token);
    await firstValueFrom(this.deviceService.saveDeviceWithPushToken(device), { defaultValue: null });
    await this.notificationService.saveCachedPushToken(token);
  }

  private async handle(push: PushArrival): Promise<void> {
    if (!push.foreground) {
      const target = tapTarget(push.path, this.currentUrl);
      if (!target) return;
      await closeOverlays();
      await this.router.navigate([target.path], {
        queryParams: push.uri ? this.urlService.createObjFromURI(push.uri) : {},
        replaceUrl: target.replaceUrl,
      });
      return;
    }
    const [chatSound, soundsOff] = await Promise.all([
      this.settingStorage.getIsChatSound(),
      this.settingStorage.getDisabledForeSound(),
    ]);
    // Before the first page there is no address to compare.
    const isHere = !!this.currentUrl && push.path === this.currentUrl;
    const { sound, toast } = announceOnDevice(isHere, { chatSound, soundsOff });
    if (sound) {
      const name = push.foreground_sound === 'order' ? 'foreground_order_ko' : 'normal';
      void logged('sound', () => this.audio.play(name));
    }
    if (toast) {
      const header = toast.here ? `(${this.translate.instant('현재 채팅창')}) ${push.title}` : push.title;
      await this.toastService.notificationToast(header, push.message, push.path, toast.duration);
    }
  }
}

async function logged(what: string, work: () => Promise<unknown>): Promise<void> {
  try {
    await work();
  } catch (error) {
    console.warn('push', what, error);
  }
}
