import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { checkmarkOutline, downloadOutline } from 'ionicons/icons';
import { firstValueFrom, map, of } from 'rxjs';

import { Failures } from '@/core/feedback/failures';
import { DateToTimePipe } from '@/core/format/date-to-time';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id, noAnswer } from '@/core/records/common';
import { UserService } from '@/core/user/user-service';
import { pagedList } from '@/shared/once/paged-list';
import { ModalHeader } from '@/shared/page/page-header';

import { CouponService, ShopCoupon } from './coupon-service';

/** The vouchers of one shop, to be had for a tap. */
@Component({
  selector: 'app-shop-coupon-modal',
  imports: [DateToTimePipe, Icon, IonContent, IonSpinner, ModalHeader, MycurrencyPipe, TranslatePipe],
  template: `
    <ion-header appModal="쿠폰 모아보기" (closed)="close()" />
    <ion-content class="padded">
      <!-- The sheet is low: a picture would push the words out of sight. -->
      @if (coupons.waiting()) {
        <ion-spinner class="state" />
      } @else if (coupons.empty()) {
        <p class="state muted">{{ '현재 진행중인 쿠폰 이벤트가 없습니다' | translate }}</p>
      } @else if (coupons.failed() && !coupons.rows().length) {
        <p class="state muted">{{ '내용을 불러오지 못했습니다' | translate }}</p>
        <button class="button state" type="button" (click)="coupons.restart()">{{ '다시 시도' | translate }}</button>
      }
      @for (coupon of coupons.rows(); track coupon.id) {
        <button
          class="card"
          type="button"
          [disabled]="coupon.disabled || coupon.downloaded || taking().includes(coupon.id!)"
          [class.taken]="coupon.downloaded"
          (click)="downloadShopCoupon(coupon)"
        >
          <span>
            <strong [class.free]="!coupon.limit_price">
              @if (isKorean) {
                {{ coupon.price | mycurrency: coupon.currency }} {{ '할인' }}
              } @else {
                {{ '할인' | translate: { price: coupon.price | mycurrency: coupon.currency } }}
              }
            </strong>
            <b>{{ coupon.name }}</b>
            <small class="muted">
              {{ '최소주문금액' | translate }}
              {{ coupon.limit_price ? (coupon.limit_price | mycurrency: coupon.currency) : ('없음' | translate) }}
            </small>
            @if (coupon.use_end_at) {
              <small class="muted">
                {{ '사용만료' | translate }} {{ coupon.use_end_at | dateToTime: 'YYYY-MM-DD HH:mm' }}
              </small>
            }
          </span>
          <span class="take">
            @if (taking().includes(coupon.id!)) {
              <ion-spinner />
            } @else {
              <app-icon [icon]="coupon.downloaded ? icons.checkmarkOutline : icons.downloadOutline" />
              <span class="only-heard">{{ (coupon.downloaded ? '받음' : '받기') | translate }}</span>
            }
          </span>
        </button>
      }
    </ion-content>
    <footer class="action-bar">
      <button class="button wide" type="button" (click)="close()">{{ '닫기' | translate }}</button>
    </footer>
  `,
  styles: `
    .state {
      display: block;
      margin: var(--space-6) auto;
      text-align: center;
    }

    .card {
      display: grid;
      grid-template-columns: 3fr 1fr;
      align-items: center;
      width: 100%;
      margin-bottom: var(--space-3);
      padding: var(--space-4);
      text-align: start;

      &:disabled:not(.taken) {
        opacity: 0.5;
      }

      > span {
        display: grid;
        gap: 2px;
      }
    }

    strong {
      font-size: var(--text-xl);
    }

    .free {
      color: var(--blue);
    }

    .take {
      place-items: center;
      height: 100%;
      border-inline-start: 2px dashed var(--line);
      color: var(--brand);
      font-size: 26px;
    }

    .taken .take {
      color: var(--good);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCouponModal implements OnInit {
  private readonly couponService = inject(CouponService);
  private readonly failures = inject(Failures);
  private readonly overlay = inject(OwnOverlay);
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);
  protected readonly isKorean = inject(TranslateService).getCurrentLang() === 'ko';
  protected readonly icons = { checkmarkOutline, downloadOutline };

  readonly shopId = input<Id>('');
  protected readonly coupons = pagedList(() =>
    (this.shopId() ? this.couponService.getShopCoupons(this.shopId()) : of({ shop_coupons: [] })).pipe(
      map(({ shop_coupons }) => ({ data: shop_coupons, total: shop_coupons.length })),
    ),
  );
  protected readonly taking = signal<readonly Id[]>([]);

  ngOnInit(): void {
    void this.coupons.refresh();
  }

  protected async downloadShopCoupon({ id }: ShopCoupon): Promise<void> {
    if (this.taking().includes(id!)) return;
    this.taking.update((ids) => [...ids, id!]);
    try {
      if (await this.userService.getCurrentUser()) {
        await firstValueFrom(this.couponService.downloadShopCoupon(id!));
        this.coupons.rows.update((coupons) =>
          coupons.map((coupon) => (coupon.id === id ? { ...coupon, downloaded: true } : coupon)),
        );
      } else {
        this.close();
        await this.router.navigateByUrl('/session/login');
      }
    } catch (reason) {
      this.failures.tell(reason, { creates: true });
      // The voucher may have been taken although the answer was lost.
      if (reason === noAnswer) void this.coupons.refresh();
    } finally {
      this.taking.update((ids) => ids.filter((one) => one !== id));
    }
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
