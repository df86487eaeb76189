import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

export type NavigationApp = 'google_maps' | 'apple_maps' | 'user_select';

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

  async hasNavigation(app: NavigationApp): Promise<boolean> {
    return (await (await this.navigation()).plugin.isAppAvailable({ app })).available;
  }

  async navigate(app: NavigationApp, destination: [number, number], start: string): Promise<void> {
    await (await this.navigation()).plugin.navigate({ app, destination, start });
  }
}
