import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { chevronDownOutline, ticketOutline } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { Coupon } from '@/core/records/coupon';

/** The voucher that takes off the most; of equal ones the first. */
export function maxShopCoupon(coupons: readonly Coupon[]): Coupon | undefined {
  return coupons.reduce<Coupon | undefined>(
    (most, coupon) => (most && (coupon.price ?? 0) <= (most.price ?? 0) ? most : coupon),
    undefined,
  );
}

/** The most that one of a shop's vouchers takes off. Stands in the button that opens them all. */
@Component({
  selector: 'app-shop-coupon-banner',
  imports: [Icon],
  template: `
    <app-icon [icon]="icons.ticketOutline" />
    <span class="cut-2">{{ offer() }}</span>
    <span class="count-badge">{{ shopCoupons().length }}</span>
    <app-icon [icon]="icons.chevronDownOutline" />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-height: 48px;
      padding: var(--space-1) var(--space-3);
      border-radius: var(--radius-button);
      background: var(--brand-soft);
      color: var(--brand);
      font-weight: var(--weight-bold);
      line-height: 1.3;
    }

    .cut-2 {
      flex: 1;
    }

    app-icon {
      flex: none;
      font-size: 20px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCouponBanner {
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly translate = inject(TranslateService);
  protected readonly icons = { chevronDownOutline, ticketOutline };

  readonly shopCoupons = input<readonly Coupon[]>([]);
  protected readonly offer = computed(() => {
    const most = maxShopCoupon(this.shopCoupons());
    const price = this.mycurrency.transform(most?.price, most?.currency) ?? '';
    const key = '최대 price 할인 쿠폰 받기';
    return this.translate.getCurrentLang() === 'ko'
      ? key.replace('price', () => price)
      : (this.translate.instant(key, { price }) as string);
  });
}
