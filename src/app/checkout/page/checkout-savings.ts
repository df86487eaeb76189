import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, starOutline, ticketOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';

import { chooseCoupon, choosePoints } from '../savings/open-checkout-modals';
import { Checkout } from './checkout';

/** Vouchers and points. */
@Component({
  selector: 'app-checkout-savings',
  imports: [DecimalPipe, Icon, TranslatePipe],
  template: `
    @let shop = checkout.shopInfo();
    <div class="head">
      <h2 class="section-title">{{ '할인정보' | translate }}</h2>
    </div>
    <ul class="rows card">
      @if (shop?.review_service_product_name; as name) {
        <li>
          <label class="row">
            <input
              type="checkbox"
              [checked]="checkout.choice().isReviewing"
              (change)="checkout.choose({ isReviewing: $any($event.target).checked })"
            />
            {{ '리뷰약속 서비스' | translate }} ({{ name }})
          </label>
        </li>
      }
      <li>
        @if (shop?.is_point) {
          <button class="row" type="button" (click)="presentCheckoutPointModal()">
            <app-icon [icon]="icons.starOutline" />
            {{ '포인트' | translate }}
            <span class="end">
              @if (checkout.pointOption(); as chosen) {
                <strong>{{ chosen.use_point | number }} P</strong>
              } @else {
                {{ '사용가능|포인트' | translate }} {{ checkout.availPointCount() }}
              }
            </span>
            <app-icon [icon]="icons.chevronForward" />
          </button>
        } @else {
          <span class="row muted">{{ '해당업소는 포인트 사용이 불가능합니다' | translate }}</span>
        }
      </li>
      <li>
        <button class="row" type="button" (click)="presentCheckoutCouponModal()">
          <app-icon [icon]="icons.ticketOutline" />
          {{ '바우처/쿠폰' | translate }}
          <span class="end">
            @if (checkout.selectedUserCoupon(); as chosen) {
              <strong>{{ chosen.name }}</strong>
            } @else {
              {{ '사용가능' | translate }} {{ checkout.availCouponCount() }}
            }
          </span>
          <app-icon [icon]="icons.chevronForward" />
        </button>
      </li>
    </ul>
  `,
  styleUrl: './checkout-part.scss',
  styles: `
    label,
    strong {
      overflow-wrap: anywhere;
    }

    strong {
      color: var(--ink);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutSavings {
  private readonly modals = inject(ModalController);
  protected readonly checkout = inject(Checkout);
  protected readonly icons = { chevronForward, starOutline, ticketOutline };

  protected async presentCheckoutCouponModal(): Promise<void> {
    const { user_coupon_id } = this.checkout.order();
    const chosen = await chooseCoupon(this.modals, user_coupon_id, this.checkout.userCoupons());
    if (chosen !== undefined) this.checkout.choose({ user_coupon_id: chosen });
  }

  protected async presentCheckoutPointModal(): Promise<void> {
    const { order, shopInfo, pointOption } = this.checkout;
    const chosen = await choosePoints(this.modals, order().currency, pointOption(), shopInfo()!.point_options);
    if (chosen !== undefined) this.checkout.choose({ use_point: chosen?.use_point });
  }
}
