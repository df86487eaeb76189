import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  input,
  model,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { CardDesign } from '@/shared/popovers/card-design';

import { CardChoice, PaymentInfo, chosenCard } from './payment-info';

/** A new card or one of those that the customer has saved. */
@Component({
  selector: 'app-checkout-one-pay-payment',
  imports: [CardDesign, TranslatePipe],
  template: `
    <ul #slides (scroll)="changedCard()">
      <li>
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
            [checked]="card().is_save_payment"
            (change)="choose({ is_save_payment: $any($event.target).checked })"
          />
          {{ '결제정보저장' | translate }}
        </label>
      </li>
      @for (card of paymentInfo().user_payments; track card.id) {
        <li><app-card-design [cardNo]="card.card_no" [cardType]="card.card_type" [cardExp]="card.token_exp" /></li>
      }
    </ul>
    @if (paymentInfo().user_payments.length) {
      <nav>
        @for (name of names(); track $index) {
          <button
            type="button"
            [attr.aria-label]="name | translate"
            [attr.aria-pressed]="$index === index()"
            (click)="show($index, 'smooth')"
          ></button>
        }
      </nav>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    ul {
      position: relative;
      display: flex;
      margin: 0;
      padding: 0;
      overflow-x: auto;
      list-style: none;
      overscroll-behavior-x: contain;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }

    li {
      display: grid;
      flex: 0 0 100%;
      grid-template-columns: minmax(0, 1fr);
      align-content: center;
      justify-items: start;
      min-width: 0;
      scroll-snap-align: start;
      scroll-snap-stop: always;
    }

    li:has(app-card-design) {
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
  protected readonly card = computed(() => chosenCard(this.paymentInfo(), this.choice()));
  protected readonly index = computed(
    () => 1 + this.paymentInfo().user_payments.findIndex(({ id }) => id === this.card().user_payment_id),
  );
  protected readonly names = computed(() => [
    '새로운 카드',
    ...this.paymentInfo().user_payments.map(({ card_no }) => card_no),
  ]);
  private readonly slides = viewChild.required<ElementRef<HTMLElement>>('slides');
  /** To which the slides were moved, by whomever. */
  private shown = 0;

  constructor() {
    // Also when another answer has the cards in another order.
    afterRenderEffect(() => {
      if (this.index() !== this.shown) this.show(this.index(), 'instant');
    });
  }

  /** At once: the order may be placed with the next tap. Whoever picks a new one's bank has chosen the card, too. */
  protected choose(choice: CardChoice): void {
    const { user_payment_id } = this.card();
    this.choice.update((chosen) => ({ user_payment_id, ...chosen, ...choice }));
  }

  protected changedCard(): void {
    const { scrollLeft, clientWidth } = this.slides().nativeElement;
    // Under another page it has no width.
    if (!clientWidth) return;
    this.shown = Math.round(scrollLeft / clientWidth);
    if (this.shown === this.index()) return;
    this.choose({ user_payment_id: this.paymentInfo().user_payments[this.shown - 1]?.id ?? '', bank: '' });
  }

  protected show(index: number, behavior: ScrollBehavior): void {
    const { nativeElement: slides } = this.slides();
    slides.scrollTo({ left: index * slides.clientWidth, behavior });
  }
}
