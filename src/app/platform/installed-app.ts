import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

interface StorePlugin {
  openStoreListing(options: { appId: string }): Promise<void>;
}

/** The app as it is installed on the device. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (inject(Shell).isNative ? new DeviceApp() : new WebApp()),
})
export abstract class InstalledApp {
  /** None in the browser. */
  abstract version(): Promise<string | null>;
  abstract openStorePage(id: string): Promise<void>;
  abstract minimize(): Promise<void>;
  abstract exit(): Promise<void>;
  /** From then on a press only raises `backbutton` on the document. */
  abstract takeBackButton(): Promise<void>;
}

class WebApp extends InstalledApp {
  override version = () => Promise.resolve(null);
  override openStorePage = () => Promise.resolve();
  override minimize = () => Promise.resolve();
  override exit = () => Promise.resolve();
  override takeBackButton = () => Promise.resolve();
}

class DeviceApp extends InstalledApp {
  private readonly store = nativePlugin<StorePlugin>('NativeMarket');
  private readonly load = () => import('@capacitor/app');

  override async version(): Promise<string | null> {
    const { App } = await this.load();
    return (await App.getInfo()).version;
  }

  override async openStorePage(id: string): Promise<void> {
    await (await this.store()).openStoreListing({ appId: id });
  }

  override async minimize(): Promise<void> {
    const { App } = await this.load();
    await App.minimizeApp();
  }

  override async exit(): Promise<void> {
    const { App } = await this.load();
    await App.exitApp();
  }

  override async takeBackButton(): Promise<void> {
    const { App } = await this.load();
    await App.addListener('backButton', () => {});
  }
}
