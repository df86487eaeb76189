import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

export interface PositionOptions {
  enableHighAccuracy?: boolean;
  timeout?: number;
  maximumAge?: number;
}

export interface DevicePosition {
  /** `accuracy` is how far off it may be, in metres. */
  coords: { latitude: number; longitude: number; accuracy?: number };
}

interface AccuracyPlugin {
  request(options: { priority: number }): Promise<{ value?: unknown }>;
}

/** Where the phone or browser is. */
@Injectable({ providedIn: 'root' })
export class Position {
  private readonly shell = inject(Shell);
  private readonly accuracy = nativePlugin<AccuracyPlugin>('LocationAccuracy');

  async read(options?: PositionOptions): Promise<DevicePosition> {
    if (this.shell.isNative) {
      const { Geolocation } = await import('@capacitor/geolocation');
      return Geolocation.getCurrentPosition(options);
    }
    const { geolocation } = navigator;
    if (!geolocation) throw new Error('Geolocation is not supported in this environment.');
    return new Promise((resolve, reject) =>
      geolocation.getCurrentPosition(resolve, (error) => reject(new Error(error.message, { cause: error })), options),
    );
  }

  /** Tells each new place of the browser until it is ended. Where none can be found it goes on trying. */
  watch(next: (position: DevicePosition) => void): () => void {
    const { geolocation } = navigator;
    if (!geolocation) return () => {};
    const options = { enableHighAccuracy: true, timeout: 30_000, maximumAge: 0 };
    const id = geolocation.watchPosition(next, () => {}, options);
    return () => geolocation.clearWatch(id);
  }

  /** Asks the device to switch its location service on; nothing comes back when the person refuses. */
  async requestAccuracy(priority: number): Promise<unknown> {
    const plugin = await this.accuracy();
    return (await plugin.request({ priority })).value;
  }
}
