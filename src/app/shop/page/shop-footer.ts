import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { CartState } from '@/shared/cart/cart-state';

/** What the cart holds of this shop, and how much is missing before it delivers. */
@Component({
  selector: 'app-shop-footer',
  imports: [MycurrencyPipe, TranslatePipe],
  template: `
    @if (isShown()) {
      @let shop = this.shop();
      <button class="action-bar" type="button" (click)="router.navigateByUrl('/cart-basic')">
        @if (!shop.is_delivery || !(shop.is_order || shop.on_pre_order)) {
          <!-- The shop doesn't deliver now, whatever the amount. -->
        } @else if (missing() > 0) {
          <span class="line">
            {{ 'price 더 담으면 배달 가능' | translate: { price: missing() | mycurrency: shop.currency } }}
            <progress [value]="cart.amount()" [max]="shop.limit_price"></progress>
          </span>
          <small class="muted">
            {{ '배달 최소주문금액' | translate }} : {{ shop.limit_price | mycurrency: shop.currency }}
          </small>
        } @else {
          <span class="line">
            {{ (shop.on_pre_order ? '예약 배달이 가능해요' : '지금 배달이 가능해요') | translate }}
          </span>
        }
        <span class="button main wide">
          <span class="count">{{ cart.total() }}</span>
          {{ '장바구니' | translate }}
          <span>{{ cart.amount() | mycurrency: cart.currency() }}</span>
        </span>
      </button>
    }
  `,
  styles: `
    .action-bar {
      display: grid;
      gap: var(--space-2);
      width: 100%;
      border-width: 1px 0 0;
      font-size: var(--text-s);
      text-align: start;
    }

    .line {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
    }

    .main {
      justify-content: space-between;
      border-radius: var(--radius-button);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopFooter {
  protected readonly cart = inject(CartState);
  protected readonly router = inject(Router);
  readonly shop = input.required<Shop>();

  protected readonly isShown = computed(
    () => this.cart.total() > 0 && sameId(this.cart.cart()?.shop_id, this.shop().id),
  );
  protected readonly missing = computed(() => (this.shop().limit_price || 0) - this.cart.amount());
}
