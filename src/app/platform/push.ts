import { Injectable, inject } from '@angular/core';
import type { PluginListenerHandle } from '@capacitor/core';

import { inTime, nativePlugin } from './native-plugin';
import { Shell } from './shell';

export interface PushArrival {
  title: string;
  message: string;
  /** The app was in front when it came; otherwise the person has tapped the notification. */
  foreground: boolean;
  path?: string;
  uri?: string;
  foreground_sound?: string;
}

export interface PushHandlers {
  registered(token: string): void;
  arrived(push: PushArrival): void;
  failed(error: unknown): void;
}

interface BadgePlugin {
  get(): Promise<{ count: number }>;
  set(options: { count: number }): Promise<void>;
}

/** Push messages of the native shell. The browser has `WebPush`. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (inject(Shell).isNative ? new DevicePush() : new NoPush()),
})
export abstract class Push {
  abstract start(handlers: PushHandlers): Promise<void>;
  abstract createChannel(id: string): Promise<void>;
  abstract hasPermission(): Promise<boolean>;
  abstract badge(): Promise<number>;
  /** Sets the icon's number to 0 and takes the app's notifications out of the tray. */
  abstract clear(): Promise<void>;
}

class NoPush extends Push {
  override start = () => Promise.resolve();
  override createChannel = () => Promise.resolve();
  override hasPermission = () => Promise.resolve(false);
  override badge = () => Promise.resolve(0);
  override clear = () => Promise.resolve();
}

class DevicePush extends Push {
  private readonly icon = nativePlugin<BadgePlugin>('Badge');
  private readonly load = () => import('@capacitor/push-notifications').then((plugin) => ({ ...plugin }));
  private handles: PluginListenerHandle[] = [];

  override async start({ registered, arrived, failed }: PushHandlers): Promise<void> {
    const { PushNotifications } = await this.load();
    for (const handle of this.handles) await handle.remove();
    this.handles = [
      await PushNotifications.addListener('registration', ({ value }) => registered(value)),
      await PushNotifications.addListener('registrationError', failed),
      await PushNotifications.addListener('pushNotificationReceived', (push) =>
        arrived({ ...(push.data as object), title: push.title ?? '', message: push.body ?? '', foreground: true }),
      ),
      await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification: push }) =>
        arrived({ ...(push.data as object), title: push.title ?? '', message: push.body ?? '', foreground: false }),
      ),
    ];
    await inTime(PushNotifications.requestPermissions(), undefined);
    await PushNotifications.register();
  }

  override async createChannel(id: string): Promise<void> {
    const { PushNotifications } = await this.load();
    await PushNotifications.createChannel({
      id,
      name: id,
      description: `${id} notification`,
      sound: id,
      importance: 4,
      visibility: 1,
      vibration: true,
    });
  }

  override async hasPermission(): Promise<boolean> {
    const { PushNotifications } = await this.load();
    return (await PushNotifications.checkPermissions()).receive === 'granted';
  }

  override async badge(): Promise<number> {
    const plugin = await this.icon();
    return (await plugin.get()).count;
  }

  override async clear(): Promise<void> {
    const plugin = await this.icon();
    await plugin.set({ count: 0 });
    const { PushNotifications } = await this.load();
    await PushNotifications.removeAllDeliveredNotifications();
  }
}
