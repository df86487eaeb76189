import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';

import { CouponService } from '@/checkout/savings/coupon-service';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Coupon } from '@/core/records/coupon';
import { sameId } from '@/core/records/same-id';
import { CardList } from '@/shared/lists/card-list';
import { ListState } from '@/shared/lists/list-state';
import { busy } from '@/shared/once/busy';
import { pagedList } from '@/shared/once/paged-list';
import { OfficeHeader } from '@/shared/page/office-header';

import { Fact } from '../facts';
import { CouponEventService } from './coupon-event-service';

/** A shop gives one of its vouchers to a customer. */
@Component({
  selector: 'app-send-coupon',
  imports: [
    CardList,
    Fact,
    IonContent,
    IonProgressBar,
    ListState,
    MycurrencyPipe,
    OfficeHeader,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    <ion-header appOffice="바우처 발송" back="/shop-manage/shop-customers">
      <a class="button text" routerLink="/shop-manage/shop-coupons">{{ '바우처발급관리' | translate }}</a>
    </ion-header>
    <ion-content class="padded">
      @if (list.loading() || sending()) {
        <ion-progress-bar slot="fixed" type="indeterminate" />
      }
      <app-list-state [list]="list" skeleton="data" [none]="none" />
      <app-card-list [rows]="list.rows()" [more]="list" [columns]="3">
        <ng-template let-coupon>
          <button class="card" type="button" [disabled]="sending()" (click)="send(coupon)">
            <span class="head">
              <b class="cut-2">{{ coupon.name }}</b>
              <strong>{{ coupon.price | mycurrency: coupon.currency }}</strong>
            </span>
            <app-fact label="사용기간">{{ coupon.period_day }} {{ '일' | translate }}</app-fact>
            @for (copy of coupon.user_coupons; track copy.id) {
              @if (copy.is_use) {
                <app-fact label="사용시작일">{{ copy.use_start_at }}</app-fact>
                <app-fact label="사용종료일">{{ copy.use_end_at }}</app-fact>
                <app-fact label="상태">
                  <span class="tag good">{{ '사용가능' | translate }}</span>
                </app-fact>
              }
            }
          </button>
        </ng-template>
      </app-card-list>
    </ion-content>
  `,
  styles: `
    :host {
      --page: 1120px;
    }

    ion-content {
      --background: var(--ground);
    }

    ion-progress-bar {
      top: 0;
    }

    .card {
      display: block;
      width: 100%;
      padding: var(--space-4);
      text-align: start;
    }

    .head {
      display: flex;
      justify-content: space-between;
      gap: var(--space-3);
      margin-bottom: var(--space-3);
      font-size: var(--text-l);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SendCouponPage {
  private readonly alertService = inject(AlertService);
  private readonly couponService = inject(CouponService);
  private readonly toastService = inject(ToastService);
  private readonly route = inject(ActivatedRoute).snapshot.paramMap;
  private readonly shopId = this.route.get('shop_id')!;
  private readonly userId = this.route.get('user_id')!;

  protected readonly none = {
    title: '바우처가 없습니다',
    button_text: '바우처발급관리',
    button_link: '/shop-manage/shop-coupons',
  };
  protected readonly sending = busy({ creates: true });
  protected readonly list = pagedList((page) =>
    this.couponService.getSendShopCoupons(this.shopId, this.userId, { page: String(page) }),
  );

  constructor() {
    const events = inject(CouponEventService);
    const isOurs = ({ shop_id }: Coupon) => sameId(shop_id, this.shopId);
    events
      .getCouponAddedObservable()
      .pipe(filter(isOurs), takeUntilDestroyed())
      .subscribe((coupon) => this.list.rows.update((rows) => [coupon, ...rows]));
    events
      .getCouponUpdatedObservable()
      .pipe(takeUntilDestroyed())
      // The editor's answer says nothing of what the customer holds: `replace` keeps that.
      .subscribe((coupon) => this.replace(coupon));
    events
      .getCouponDeletedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(({ id }) => this.list.remove((row) => sameId(row.id, id)));
    void this.list.refresh();
  }

  protected send(coupon: Coupon): void {
    if (coupon.user_coupons?.some(({ is_use }) => is_use)) {
      void this.toastService.warningMiddleToast('이미 사용 대기 중인 바우처가 있습니다');
      return;
    }
    void this.alertService.confirm('바우처를 발송하시겠습니까?', () => void this.issue(coupon));
  }

  private async issue(coupon: Coupon): Promise<void> {
    try {
      this.replace(await this.sending.run(() => this.couponService.sendFromShopToUser(coupon, this.userId)));
    } catch {
      // The user has seen the error. The voucher may have been sent all the same: reads again what the customer holds.
      return void this.list.restart();
    }
    void this.toastService.successTopToast('발송하였습니다');
  }

  private replace(coupon: Coupon): void {
    this.list.rows.update((rows) => rows.map((row) => (sameId(row.id, coupon.id) ? { ...row, ...coupon } : row)));
  }
}
