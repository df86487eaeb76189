import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@/core/environment';
import { api, quietly } from '@/core/http/api';
import { Locale } from '@/core/records/common';
import { AppStorage } from '@/core/storage/app-storage';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';

import { ConnectService } from './connect-service';

export interface DeviceInfo {
  token: string;
  platform: string;
  domain: string;
  lat: number | '';
  lng: number | '';
  address: string;
  app_version: string | 0;
  locale: Locale;
}

/** Tells the backend where its pushes go, and what runs there. */
@Injectable({ providedIn: 'root' })
export class DeviceService {
  private readonly appStorage = inject(AppStorage);
  private readonly connectService = inject(ConnectService);
  private readonly http = inject(HttpClient);
  private readonly shell = inject(Shell);
  private readonly userService = inject(UserService);

  async getDeviceInfo(token: string | null): Promise<DeviceInfo> {
    const [place, version, locale] = await Promise.all([
      this.userService.getOrderShip(),
      this.appStorage.getVersion(),
      this.userService.getLocale(),
    ]);
    return {
      token: token ?? '',
      platform: this.shell.tags.join(','),
      domain: this.shell.isNative ? 'app' : environment.appUrl,
      lat: place?.lat || '',
      lng: place?.lng || '',
      address: place?.address ?? '',
      app_version: version || 0,
      locale,
    };
  }

  /** Goes on until there is an answer: a shop whose device isn't known hears of no order. */
  saveDeviceWithPushToken(device: DeviceInfo): Observable<unknown> {
    return this.http
      .post(api`/devices-with-push-token`, device, quietly())
      .pipe(this.connectService.untilAnswered({ orRefused: true }));
  }
}
