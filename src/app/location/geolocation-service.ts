import { Injectable, inject } from '@angular/core';

import { PermissionService } from '@/core/device/permission-service';
import { ToastService } from '@/core/feedback/toast-service';
import { DevicePosition, Position } from '@/platform/position';
import { Shell } from '@/platform/shell';

const coarse = { enableHighAccuracy: false, timeout: 7000, maximumAge: 0 };

/** The position of the phone, with what its owner must allow or switch on first. */
@Injectable({ providedIn: 'root' })
export class GeolocationService {
  private readonly permissionService = inject(PermissionService);
  private readonly position = inject(Position);
  private readonly shell = inject(Shell);
  private readonly toastService = inject(ToastService);

  getCurrentPosition(): Promise<DevicePosition> {
    return this.position.read(coarse);
  }

  /** On the device this also asks to switch the location service on, and says when that isn't done. */
  async getUserPosition(): Promise<DevicePosition> {
    await this.shell.ready();
    if (!this.shell.isNative) return this.position.read();
    try {
      if (!(await this.permissionService.isLocationEnabled()) && !(await this.position.requestAccuracy(1))) {
        throw new Error('Location not enabled');
      }
      return await this.position.read(coarse);
    } catch (error) {
      void this.toastService.warningMiddleToast('Tovelo의 위치사용 동의설정을 해주세요');
      throw error;
    }
  }

  async askForHighAccuracy(): Promise<unknown> {
    const highAccuracy = 100;
    try {
      await this.position.requestAccuracy(highAccuracy);
      return await this.position.read({ enableHighAccuracy: true, timeout: 10_000, maximumAge: 0 });
    } catch (error) {
      return error;
    }
  }
}
