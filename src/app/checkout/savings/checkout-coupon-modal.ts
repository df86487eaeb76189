import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkOutline, refreshOutline } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { UserCoupon } from '@/core/records/coupon';
import { sameId } from '@/core/records/same-id';
import { ModalHeader } from '@/shared/page/page-header';

/** The customer's vouchers. The backend decides which of them this order can use. */
@Component({
  selector: 'app-checkout-coupon-modal',
  imports: [FormsModule, Icon, IonContent, ModalHeader, MycurrencyPipe, TranslatePipe],
  template: `
    <ion-header appModal="바우처/쿠폰" (closed)="close()">
      <button class="round-button" type="button" [attr.aria-label]="'다음에 사용하기' | translate" (click)="cancel()">
        <app-icon [icon]="icons.refreshOutline" />
      </button>
    </ion-header>
    <ion-content class="padded">
      @if (userCoupons().length) {
        <label><input type="checkbox" [(ngModel)]="isAvail" />{{ '사용가능' | translate }}</label>
        <ul class="rows card">
          @for (coupon of coupons(); track coupon.id) {
            <li>
              <button
                class="row"
                type="button"
                [disabled]="coupon.disabled"
                [attr.aria-pressed]="isSelected(coupon)"
                (click)="select(coupon.id!)"
              >
                <span>
                  <strong>{{
                    'price 할인 쿠폰' | translate: { price: coupon.price | mycurrency: coupon.currency }
                  }}</strong>
                  {{ coupon.name }}
                  <small [class]="coupon.disabled ? 'wrong' : 'muted'">
                    {{ '최소주문금액' | translate }}
                    {{
                      (coupon.limit_price ?? 0) > 0
                        ? (coupon.limit_price | mycurrency: coupon.currency)
                        : ('없음' | translate)
                    }}
                  </small>
                </span>
                @if (isSelected(coupon)) {
                  <app-icon [icon]="icons.checkmarkOutline" />
                }
              </button>
            </li>
          }
        </ul>
      } @else {
        <p class="none muted">{{ '사용가능한 바우처/쿠폰이 없어요' | translate }}</p>
      }
    </ion-content>
    <footer class="action-bar">
      <button class="button wide" type="button" (click)="cancel()">{{ '다음에 사용하기' | translate }}</button>
    </footer>
  `,
  styleUrl: './choice-rows.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutCouponModal {
  private readonly overlay = inject(OwnOverlay);
  protected readonly icons = { checkmarkOutline, refreshOutline };
  readonly selectedUserCouponId = input<Id | null>('');
  readonly userCoupons = input<UserCoupon[]>([]);

  /** Shows only usable vouchers, or all of them when there are none. */
  protected readonly isAvail = linkedSignal(() => this.userCoupons().some(({ disabled }) => !disabled));
  protected readonly coupons = computed(() =>
    this.isAvail() ? this.userCoupons().filter(({ disabled }) => !disabled) : this.userCoupons(),
  );

  protected isSelected = ({ id }: UserCoupon) => sameId(id, this.selectedUserCouponId());

  protected select(selectedUserCouponId: Id | null): void {
    void this.overlay.close({ state: 'selected', selectedUserCouponId });
  }

  protected cancel(): void {
    this.select(null);
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
