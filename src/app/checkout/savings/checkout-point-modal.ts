import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkOutline, refreshOutline } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { ModalHeader } from '@/shared/page/page-header';

import { PointOption } from '../page/checkout-info';

/** The portions in which points can pay a part of this order. */
@Component({
  selector: 'app-checkout-point-modal',
  imports: [DecimalPipe, Icon, IonContent, ModalHeader, MycurrencyPipe, TranslatePipe],
  template: `
    <ion-header appModal="포인트" (closed)="close()">
      <button class="round-button" type="button" [attr.aria-label]="'다음에 사용하기' | translate" (click)="cancel()">
        <app-icon [icon]="icons.refreshOutline" />
      </button>
    </ion-header>
    <ion-content class="padded">
      @if (pointOptions().length) {
        <ul class="rows card">
          @for (option of pointOptions(); track $index) {
            @let isSelected = option.use_point === selectedPointOption()?.use_point;
            <li>
              <button class="row" type="button" [attr.aria-pressed]="isSelected" (click)="select(option)">
                <span>
                  <strong>{{ '할인금액' | translate }} {{ option.payment_point | mycurrency: shopCurrency() }}</strong>
                  <small class="muted">( {{ '사용 포인트' | translate }} {{ option.use_point | number }}P )</small>
                </span>
                @if (isSelected) {
                  <app-icon [icon]="icons.checkmarkOutline" />
                }
              </button>
            </li>
          }
        </ul>
      } @else {
        <div class="none">
          <h2 class="section-title">{{ '사용가능한 포인트가 없어요' | translate }}</h2>
          <p class="muted">{{ rule | translate }}</p>
        </div>
      }
    </ion-content>
    <footer class="action-bar">
      <button class="button wide" type="button" (click)="cancel()">{{ '다음에 사용하기' | translate }}</button>
    </footer>
  `,
  styleUrl: './choice-rows.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutPointModal {
  private readonly overlay = inject(OwnOverlay);
  protected readonly icons = { checkmarkOutline, refreshOutline };
  readonly selectedPointOption = input<PointOption | null>(null);
  readonly pointOptions = input<PointOption[]>([]);
  readonly shopCurrency = input('');

  protected readonly rule =
    '보유하신 포인트만큼 기준 화폐 환율에 맞게 할인 금액이 계산되며 최소 사용 가능 포인트만 선택 가능합니다';

  protected select(selectedPointOption: PointOption | null): void {
    void this.overlay.close({ state: 'selected', selectedPointOption });
  }

  protected cancel(): void {
    this.select(null);
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
