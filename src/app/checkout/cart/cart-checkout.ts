import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';

import { CartCheck } from './cart-check';

/** The button that leads to the checkout, and how much is missing to a delivery or to a free one. */
@Component({
  selector: 'app-cart-checkout',
  imports: [DecimalPipe, IonSpinner, MycurrencyPipe, TranslatePipe],
  template: `
    @if (check.missing(); as missing) {
      <!-- First the amount from which the shop delivers at all, then the one from which that is free. -->
      <p>
        {{ 'price 더 담으면 배달 가능' | translate: { price: missing | mycurrency: check.currency() } }}
        <progress [max]="check.shop()?.limit_price" [value]="(check.shop()?.limit_price ?? 0) - missing"></progress>
      </p>
    } @else if (check.hasFee() && check.shop()?.free_delivery_text) {
      <p>
        @if (check.limitFreeValue() > 1) {
          {{ '무료배달' | translate }}
        } @else {
          {{ check.shop()?.free_delivery_text }}
        }
        <progress max="1" [value]="check.limitFreeValue()"></progress>
      </p>
    }
    @if (check.loading()) {
      <button class="button main wide" type="button" disabled [attr.aria-label]="'결제예정금액' | translate">
        <ion-spinner name="dots" />
      </button>
    } @else {
      <button
        class="button main wide"
        type="button"
        [class.short]="check.missing()"
        [disabled]="!check.trx()"
        (click)="check.gotoCheckout()"
      >
        @if (check.trx()) {
          <span class="count">{{ check.count() | number }}</span>
        }
        <span>{{ text() | translate }}</span>
        @if (check.trx()) {
          <span>{{ check.totals().grandTotal | mycurrency: check.currency() }}</span>
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }

    p {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
      margin: 0;
      font-size: var(--text-s);
    }

    .main:not(:disabled) {
      justify-content: space-between;
    }

    .main,
    .main > .count {
      --brand: var(--chosen);
      --brand-strong: var(--chosen);
    }

    // Too little is in the cart: the button leads back to the menu.
    .main.short {
      background: var(--ground);
      color: var(--muted);
    }
  `,
  host: { '[style.--chosen]': 'check.trxColor()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartCheckout {
  protected readonly check = inject(CartCheck);
  protected readonly text = computed(() => {
    const option = this.check.option();
    if (option) return option.label;
    return this.check.isBlock() ? '가게 사정으로 지금은 배달이 불가능합니다' : '지금은 준비중이에요';
  });
}
