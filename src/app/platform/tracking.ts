import { Injectable, inject } from '@angular/core';

import { pluginIfThere } from './native-plugin';
import { Shell } from './shell';

export interface TrackingInfo {
  trackingLimited: boolean;
  trackingPermission: 'notDetermined' | 'restricted' | 'denied' | 'authorized';
}

export interface TrackingPlugin {
  getInfo(): Promise<TrackingInfo>;
  requestPermission(): Promise<Pick<TrackingInfo, 'trackingPermission'>>;
}

/** The question of iOS whether apps may follow a person. */
@Injectable({ providedIn: 'root' })
export class Tracking {
  private readonly load =
    inject(Shell).isIos && inject(Shell).isNative ? pluginIfThere<TrackingPlugin>('Tracking') : undefined;

  async plugin(): Promise<TrackingPlugin | undefined> {
    return this.load?.();
  }
}
