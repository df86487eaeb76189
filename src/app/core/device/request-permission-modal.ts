import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { documentTextOutline, locationOutline, notificationsOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';

import { ToastService } from '../feedback/toast-service';
import { PermissionService } from './permission-service';
import { PushStarter } from './push-starter';

export interface PermissionResult {
  location_granted: boolean;
}

/** Explains at the first launch why the app wants notifications and the position, then asks for them. */
@Component({
  selector: 'app-request-permission-modal',
  imports: [Icon, IonContent, TranslatePipe],
  template: `
    <ion-content>
      <main>
        <h1>{{ '시작하기 전에' | translate }}</h1>
        <p class="lead muted">{{ '더 나은 서비스 이용을 위해 \\n 동의가 필요한 내용을 확인해주세요' | translate }}</p>
        <ul>
          @for (item of items; track item.icon) {
            <li>
              <app-icon [icon]="item.icon" />
              <span>{{ item.text | translate }}</span>
            </li>
          }
        </ul>
      </main>
    </ion-content>
    <footer class="action-bar">
      <button class="button main wide" type="button" [disabled]="starting()" (click)="startApp()">
        {{ '시작하기' | translate }}
      </button>
    </footer>
  `,
  styleUrl: './request-permission-modal.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RequestPermissionModal {
  private readonly overlay = inject(OwnOverlay);
  private readonly permissionService = inject(PermissionService);
  private readonly push = inject(PushStarter);
  private readonly toastService = inject(ToastService);

  protected readonly starting = signal(false);
  protected readonly items = [
    { icon: notificationsOutline, text: '주문 상태 등 중요한 정보를 알림으로 받아보실 수 있습니다' },
    {
      icon: locationOutline,
      text: '현재 위치 자동 수신하여 내 주위 배달 가능한 상점 정보를 제공 받을수 있습니다',
    },
    { icon: documentTextOutline, text: '관심사에 맞는 콘텐츠와 광고 를 제공받을 수 있습니다' },
  ];

  async startApp(): Promise<void> {
    // The system's own questions may stay open for a while.
    this.starting.set(true);
    let isGranted = false;
    try {
      if (await this.permissionService.isLocationEnabled()) {
        const status = await this.permissionService.requestLocationAuthorization(true);
        const known = this.permissionService.permissionStatusConstants();
        isGranted = !!known && (status === known.GRANTED || status === known.GRANTED_WHEN_IN_USE);
        // Who allows only a rough position has refused the exact one.
        isGranted ||= await this.permissionService.isLocationAvailable();
      } else {
        void this.toastService.warningTopToast('기기의 위치 서비스가 꺼져 있습니다');
      }
      await this.push.init();
    } catch (error) {
      console.warn('first permissions', error);
    }
    const result: PermissionResult = { location_granted: isGranted };
    await this.overlay.close(result, 'finish');
  }
}
