import { Injectable, inject } from '@angular/core';

import { Shell } from './shell';

/** The version of the operating system, such as "17.4.1"; browsers don't tell it. */
@Injectable({ providedIn: 'root' })
export class SystemVersion {
  private readonly isNative = inject(Shell).isNative;

  async read(): Promise<string> {
    if (!this.isNative) return '';
    const { Device } = await import('@capacitor/device');
    return (await Device.getInfo()).osVersion;
  }
}
