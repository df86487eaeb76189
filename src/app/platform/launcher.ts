import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

export type NavigationApp = 'google_maps' | 'apple_maps' | 'user_select';

interface StoreIds {
  androidPackage: string;
  appStoreId: string;
}

interface NavigationPlugin {
  isAppAvailable(options: { app: NavigationApp }): Promise<{ available: boolean }>;
  navigate(options: { app: NavigationApp; destination: [number, number]; start: string }): Promise<void>;
}

/** Other apps of the device. */
@Injectable({ providedIn: 'root' })
export class Launcher {
  private readonly shell = inject(Shell);
  private readonly navigation = nativePlugin<NavigationPlugin>('LaunchNavigator');

  async canLaunch(id: string): Promise<boolean> {
    if (!this.shell.isNative) return false;
    const { AppLauncher } = await import('@capacitor/app-launcher');
    return (await AppLauncher.canOpenUrl({ url: id })).value;
  }

  /** The app's own page in the store of its platform. */
  async openStore({ androidPackage, appStoreId }: StoreIds): Promise<void> {
    const { AppLauncher } = await import('@capacitor/app-launcher');
    const url = this.shell.isAndroid
      ? `market://details?id=${androidPackage}`
      : `itms-apps://itunes.apple.com/app/id${appStoreId}`;
    await AppLauncher.openUrl({ url });
  }

  async hasNavigation(app: NavigationApp): Promise<boolean> {
    return (await (await this.navigation()).isAppAvailable({ app })).available;
  }

  async navigate(app: NavigationApp, destination: [number, number], start: string): Promise<void> {
    await (await this.navigation()).navigate({ app, destination, start });
  }
}
