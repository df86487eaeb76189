import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Carousel } from '@/shared/lists/carousel';
import { CardDesign } from '@/shared/popovers/card-design';

import { CardChoice, PaymentInfo, chosenCard } from './payment-info';

/** A new card or one of those that the customer has saved. */
@Component({
  selector: 'app-checkout-one-pay-payment',
  imports: [CardDesign, Carousel, TranslatePipe],
  template: `
    <app-carousel
      #slides
      [items]="cards()"
      [dots]="false"
      [index]="index()"
      (indexChange)="choose({ user_payment_id: cards()[$event]?.id ?? '', bank: '' })"
    >
      <ng-template let-card>
        @if (card) {
          <app-card-design [cardNo]="card.card_no" [cardType]="card.card_type" [cardExp]="card.token_exp" />
        } @else {
          <div>
            <strong>{{ '새로운 카드' | translate }}</strong>
            @for (one of kinds; track one.kind) {
              <label>
                <input type="radio" [checked]="kind() === one.kind" (change)="choose({ kind: one.kind, bank: '' })" />
                {{ one.name }}
              </label>
            }
            @if (kind() === 'atm') {
              <span class="field">
                <select #bank [attr.aria-label]="'은행선택' | translate" (change)="choose({ bank: bank.value })">
                  <option value="">{{ '은행을 선택해주세요' | translate }}</option>
                  @for (one of paymentInfo().one_pay_banks; track one.bank_code) {
                    <option [value]="one.bank_code" [selected]="one.bank_code === choice().bank">
                      {{ one.bank_name }}
                    </option>
                  }
                </select>
              </span>
            }
            <label>
              <input
                type="checkbox"
                [checked]="chosen().is_save_payment"
                (change)="choose({ is_save_payment: $any($event.target).checked })"
              />
              {{ '결제정보저장' | translate }}
            </label>
          </div>
        }
      </ng-template>
    </app-carousel>
    @if (paymentInfo().user_payments.length) {
      <nav>
        @for (card of cards(); track $index) {
          <button
            type="button"
            [attr.aria-label]="card?.card_no ?? ('새로운 카드' | translate)"
            [attr.aria-pressed]="$index === index()"
            (click)="slides.show($index)"
          ></button>
        }
      </nav>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    app-carousel {
      --slide-stop: always;
    }

    div,
    app-card-design {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      align-content: center;
      justify-items: start;
      height: 100%;
    }

    app-card-design {
      justify-items: center;
    }

    label {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-height: var(--target);
      cursor: pointer;
    }

    input {
      accent-color: var(--tint, var(--brand));
    }

    .field {
      width: 100%;
    }

    nav {
      display: flex;
      justify-content: center;
    }

    button {
      display: grid;
      place-items: center;
      width: 28px;
      height: var(--target);

      &::before {
        width: 8px;
        height: 8px;
        border-radius: var(--radius-round);
        background: var(--line);
        content: '';
      }

      &[aria-pressed='true']::before {
        background: var(--ink);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutOnePayPayment {
  readonly paymentInfo = input.required<PaymentInfo>();
  readonly choice = model.required<CardChoice>();

  protected readonly kinds = [
    { kind: 'visa', name: 'VISA/MASTER/JCB' },
    { kind: 'atm', name: 'ATM/Napas' },
  ] as const;
  protected readonly kind = computed(() => this.choice().kind ?? 'visa');
  protected readonly chosen = computed(() => chosenCard(this.paymentInfo(), this.choice()));
  /** The first entry stands for a new card. */
  protected readonly cards = computed(() => [undefined, ...this.paymentInfo().user_payments]);
  protected readonly index = computed(
    () => 1 + this.paymentInfo().user_payments.findIndex(({ id }) => id === this.chosen().user_payment_id),
  );

  /** Applies at once, since the next tap may order. Picking a bank also picks the new card. */
  protected choose(choice: CardChoice): void {
    this.choice.update((chosen) => ({ ...chosen, user_payment_id: '', ...choice }));
  }
}
