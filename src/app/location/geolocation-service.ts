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

  /** With `isExact`, a phone that is far from any wireless network asks the satellites, too, which takes a while. */
  async getCurrentPosition(isExact = false): Promise<DevicePosition> {
    const position = await this.position.read(coarse);
    const { accuracy = 0 } = position.coords;
    // Farther off stands another house.
    if (!isExact || accuracy <= 100) return position;
    return this.position.read({ ...coarse, enableHighAccuracy: true }).catch(() => position);
  }

  /** On the device this also asks to switch the location service on, and says when that isn't done. */
  async getUserPosition(): Promise<DevicePosition> {
    await this.shell.ready();
    if (!this.shell.isNative) return this.position.read();
    try {
      if (!(await this.permissionService.isLocationEnabled()) && !(await this.position.requestAccuracy(1))) {
        throw new Error('Location not enabled');
      }
      return await this.getCurrentPosition(true);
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
