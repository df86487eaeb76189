import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { busy } from '@/shared/once/busy';

import { ServiceAreaDemandService } from './service-area-demand-service';

/** Takes the wish for a place that the service doesn't reach yet. */
@Component({
  selector: 'app-service-area-demand-modal',
  imports: [Icon, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-title>{{ '서비스 희망 지역 요청하기' | translate }}</ion-title>
        <ion-buttons slot="end">
          <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="close()">
            <app-icon [icon]="icon" />
          </button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content class="padded">
      <h2 class="section-title">{{ 'Tovelo 서비스를 희망하시는 지역을 입력해주세요' | translate }}</h2>
      <p class="field">
        <label for="demand">{{ '국가 및 도시' | translate }}</label>
        <input
          #place
          id="demand"
          type="search"
          maxlength="191"
          [placeholder]="('프랑스' | translate) + '/' + ('파리' | translate)"
          (input)="message.set(place.value)"
        />
      </p>
      <button class="button main wide" type="button" [disabled]="sending()" (click)="ask()">
        {{ '서비스 희망 지역 요청하기' | translate }}
      </button>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServiceAreaDemandModal {
  private readonly alertService = inject(AlertService);
  private readonly overlay = inject(OwnOverlay);
  private readonly serviceAreaDemandService = inject(ServiceAreaDemandService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  protected readonly icon = closeOutline;

  protected readonly message = signal('');
  protected readonly sending = busy({ creates: true });

  protected ask(): void {
    if (!this.message()) {
      void this.toastService.warningMiddleToast('국가 및 도시를 입력해주세요');
      void this.soundService.playError();
      return;
    }
    void this.alertService.confirm('서비스 희망 지역을 요청하시겠습니까? ', () => void this.send());
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  private async send(): Promise<void> {
    try {
      await this.sending.run(() => this.serviceAreaDemandService.add({ message: this.message() }));
    } catch {
      return;
    }
    void this.toastService.successTopToast(
      '서비스 희망 지역 요청이 완료되었습니다. 해당 지역에 꼭 서비스가 가능하도록 노력하겠습니다',
    );
    this.close();
  }
}
