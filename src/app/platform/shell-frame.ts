import { Injectable, inject } from '@angular/core';

import { Shell } from './shell';

/** The frame that the native shell draws around the app: status bar and splash screen. */
@Injectable({ providedIn: 'root' })
export class ShellFrame {
  private readonly shell = inject(Shell);

  async darkTextOn(color: string): Promise<void> {
    if (!this.shell.isNative) return;
    const { StatusBar, Style } = await import('@capacitor/status-bar');
    await StatusBar.setStyle({ style: Style.Light });
    await StatusBar.setBackgroundColor({ color });
  }

  /** The share sheet of iOS leaves the status bar where it doesn't belong. */
  async redraw(): Promise<void> {
    if (!this.shell.isNative || !this.shell.isIos) return;
    const { StatusBar } = await import('@capacitor/status-bar');
    await StatusBar.hide();
    await StatusBar.show();
  }

  async hideSplash(): Promise<void> {
    if (!this.shell.isNative) return;
    const { SplashScreen } = await import('@capacitor/splash-screen');
    await SplashScreen.hide();
  }
}
