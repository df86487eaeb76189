import { Injectable, inject } from '@angular/core';

import { inTime } from './native-plugin';
import { Shell } from './shell';

@Injectable({
  providedIn: 'root',
  useFactory: () => (inject(Shell).isNative ? new NativeLanguage() : new NoLanguage()),
})
export abstract class DeviceLanguage {
  /** A tag such as vi-VN, where the device tells one. */
  abstract preferred(): Promise<string | undefined>;
}

class NoLanguage extends DeviceLanguage {
  preferred() {
    return Promise.resolve(undefined);
  }
}

class NativeLanguage extends DeviceLanguage {
  async preferred() {
    const { Device } = await import('@capacitor/device');
    return (await inTime(Device.getLanguageTag(), undefined))?.value;
  }
}
