import { ChangeDetectionStrategy, Component, Injector, computed, inject, signal } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';

import { backClosesOverlays } from '@/core/device/back-closes-overlays';
import { FirstScreen } from '@/core/device/first-screen';
import { MissingCode } from '@/core/device/missing-code';
import { TextTables } from '@/core/language/text-tables';
import { SettingStorage } from '@/core/storage/setting-storage';
import { Shell } from '@/platform/shell';

import { ConnectionBand } from './connection-band';
import { preloadPages } from './preloading';
import type { StartUp } from './start-up';

@Component({
  selector: 'app-root',
  imports: [ConnectionBand, IonApp, IonRouterOutlet],
  template: `
    <ion-app><ion-router-outlet /></ion-app>
    @if (missingCode.isMissing() || connection()?.networkDisconnect()) {
      <app-connection-band
        [isBack]="!!connection()?.isConnect()"
        [needsReload]="missingCode.isMissing()"
        (passed)="connection()!.networkDisconnect.set(false)"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class App {
  private readonly firstScreen = inject(FirstScreen);
  private readonly injector = inject(Injector);
  protected readonly missingCode = inject(MissingCode);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shell = inject(Shell);
  private readonly texts = inject(TextTables);
  private readonly startUp = signal<StartUp | undefined>(undefined);

  protected readonly connection = computed(() => this.startUp()?.connection());

  constructor() {
    this.missingCode.follow();
    void this.start();
    void preloadPages();
  }

  private async start(): Promise<void> {
    await this.shell.ready();
    void this.settingTheme();
    // In a browser the first screen loads first.
    if (!this.shell.isNative) {
      backClosesOverlays();
      await this.firstScreen.shown;
    }
    try {
      const [{ StartUp }] = await Promise.all([this.missingCode.need(() => import('./start-up')), this.texts.whole()]);
      const startUp = this.injector.get(StartUp);
      this.startUp.set(startUp);
      await startUp.run();
    } catch (error) {
      if (!this.missingCode.handles(error)) console.error('start-up', error);
    }
  }

  private async settingTheme(): Promise<void> {
    document.body.setAttribute('device-theme', this.shell.system);
    document.body.setAttribute('font-theme', await this.settingStorage.getFontTheme());
  }
}
