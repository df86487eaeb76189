import { Injectable, inject } from '@angular/core';

import { pluginIfThere } from './native-plugin';
import { Shell } from './shell';

export interface AttributionOptions {
  devKey: string;
  appId: string;
  isDebug: boolean;
  onInstallConversionDataListener: boolean;
  onDeepLinkListener: boolean;
  /** Seconds that the first report waits for the person's answer to the tracking question. */
  waitForATTUserAuthorization: number;
}

export interface AttributionPlugin {
  addListener(event: 'deepLink', handler: (link: unknown) => void): Promise<unknown>;
  start(options: AttributionOptions): Promise<unknown>;
  logEvent(event: { name: string; values: Record<string, unknown> }): Promise<void>;
}

/** The service that tells which advertisement brought a person. */
@Injectable({ providedIn: 'root' })
export class Attribution {
  private readonly load = inject(Shell).isNative ? pluginIfThere<AttributionPlugin>('AppsFlyer') : undefined;

  /** None in the browser. */
  async plugin(): Promise<AttributionPlugin | undefined> {
    return this.load?.();
  }
}
