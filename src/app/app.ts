import { ChangeDetectionStrategy, Component, Injector, computed, inject, signal } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { TranslatePipe } from '@ngx-translate/core';

import { backClosesOverlays } from '@/core/device/back-closes-overlays';
import { FirstScreen } from '@/core/device/first-screen';
import { MissingCode } from '@/core/device/missing-code';
import { TextTables } from '@/core/language/text-tables';
import { SettingStorage } from '@/core/storage/setting-storage';
import { Shell } from '@/platform/shell';

import type { StartUp } from './start-up';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet, TranslatePipe],
  template: `
    <ion-app><ion-router-outlet /></ion-app>
    @if (networkDisconnect()) {
      <aside role="alert">
        <strong>{{ '인터넷 접속이 원활하지 않습니다' | translate }}</strong>
        <span>{{ '네트워크 상태를 확인해주세요' | translate }}</span>
        <button type="button" (click)="reload()">{{ '새로고침' | translate }}</button>
      </aside>
    }
  `,
  styleUrl: './app.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class App {
  private readonly firstScreen = inject(FirstScreen);
  private readonly injector = inject(Injector);
  private readonly missingCode = inject(MissingCode);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shell = inject(Shell);
  private readonly texts = inject(TextTables);
  private readonly startUp = signal<StartUp | undefined>(undefined);

  protected readonly networkDisconnect = computed(
    () => this.missingCode.isMissing() || this.startUp()?.connection()?.networkDisconnect(),
  );

  constructor() {
    void this.start();
  }

  protected reload(): void {
    location.reload();
  }

  private async start(): Promise<void> {
    await this.shell.ready();
    void this.settingTheme();
    // On the device everything is here already.
    if (!this.shell.isNative) {
      backClosesOverlays();
      await this.firstScreen.shown;
    }
    try {
      const [{ StartUp }] = await Promise.all([import('./start-up'), this.texts.whole()]);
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
