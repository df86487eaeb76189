import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { add } from 'ionicons/icons';
import { from } from 'rxjs';

import { CouponService } from '@/checkout/savings/coupon-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { Auth } from '@/core/user/auth';
import { OfficeHeader } from '@/shared/page/office-header';
import { IsoDatePipe } from '@/shared/text/date-to-day';

import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { CouponEventService } from './coupon-event-service';

/** The vouchers that somebody may change, with the way to a new one. */
@Component({
  selector: 'app-shop-coupons',
  imports: [CardHead, Fact, Icon, IsoDatePipe, MycurrencyPipe, OfficeContent, OfficeHeader, RouterLink, TranslatePipe],
  template: `
    <ion-header appOffice="바우처발급관리">
      <a class="round-button" routerLink="/shop-manage/shop-coupons/new" [attr.aria-label]="'추가' | translate">
        <app-icon [icon]="icon" />
      </a>
    </ion-header>
    <ion-content [appOfficeList]="list">
      <ng-template let-coupon>
        <app-card-head [name]="coupon.name" [to]="'/shop-manage/shop-coupons/' + coupon.id">
          <strong>{{ coupon.price | mycurrency: coupon.currency }}</strong>
        </app-card-head>
        @if (isManager()) {
          <app-fact label="타입">{{ coupon.type }}</app-fact>
        }
        @if (coupon.shop_id) {
          <app-fact label="상점명">{{ coupon.shop?.name }}</app-fact>
        } @else {
          <app-fact label="수량">{{ coupon.qty || ('무제한' | translate) }}</app-fact>
        }
        <app-fact label="사용기간">
          @if (coupon.use_type === 'period') {
            {{ coupon.use_start_at | isoDate }} ~<br />{{ coupon.use_end_at | isoDate }}
          } @else {
            {{ coupon.period_day }} {{ '일' | translate }}
          }
        </app-fact>
        @if (coupon.type === 'shop_coupon') {
          <app-fact label="사용여부">{{ (coupon.is_display ? '사용중' : '사용대기|바우처') | translate }}</app-fact>
          <app-fact label="최소주문금액">
            {{ coupon.limit_price ? (coupon.limit_price | mycurrency: coupon.currency) : ('없음' | translate) }}
          </app-fact>
          <app-fact label="사용자당 사용횟수">{{ coupon.user_qty || ('무제한' | translate) }}</app-fact>
        }
        <app-fact label="생성일">{{ coupon.created_at }}</app-fact>
      </ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CouponsPage {
  private readonly couponService = inject(CouponService);
  private readonly events = inject(CouponEventService);
  protected readonly icon = add;
  protected readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });

  protected readonly list = officeList(({ page }) => this.couponService.getAllMass({ page }), {
    added: this.events.getCouponAddedObservable(),
    updated: this.events.getCouponUpdatedObservable(),
    deleted: this.events.getCouponDeletedObservable(),
  });
}
