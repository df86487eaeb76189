import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

/** Firebase Analytics of the device; the browser counts through its own tag. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (inject(Shell).isNative ? new DeviceAnalytics() : new NoAnalytics()),
})
export abstract class Analytics {
  abstract enable(): Promise<void>;
  abstract logEvent(name: string, params: Record<string, unknown>): Promise<void>;
}

class NoAnalytics extends Analytics {
  async enable() {}
  async logEvent() {}
}

interface AnalyticsPlugin {
  setEnabled(options: { enabled: boolean }): Promise<void>;
  logEvent(options: { name: string; params: Record<string, unknown> }): Promise<void>;
}

class DeviceAnalytics extends Analytics {
  private readonly analytics = nativePlugin<AnalyticsPlugin>('FirebaseAnalytics');

  async enable() {
    const plugin = await this.analytics();
    await plugin.setEnabled({ enabled: true });
  }

  async logEvent(name: string, params: Record<string, unknown>) {
    const plugin = await this.analytics();
    await plugin.logEvent({ name, params });
  }
}
