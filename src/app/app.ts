import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { TranslatePipe } from '@ngx-translate/core';

import { ConnectService } from '@/realtime/connect-service';

import { StartUp } from './start-up';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet, TranslatePipe],
  template: `
    <ion-app><ion-router-outlet /></ion-app>
    @if (connection.networkDisconnect()) {
      <aside role="alert">
        <strong>{{ '인터넷 접속이 원활하지 않습니다' | translate }}</strong>
        <span>{{ '네트워크 상태를 확인해주세요' | translate }}</span>
        <button type="button" (click)="startUp.reload()">{{ '새로고침' | translate }}</button>
      </aside>
    }
  `,
  styleUrl: './app.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class App {
  protected readonly connection = inject(ConnectService);
  protected readonly startUp = inject(StartUp);

  constructor() {
    void this.startUp.run();
  }
}
