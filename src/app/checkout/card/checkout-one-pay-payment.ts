import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  OnInit,
  afterNextRender,
  computed,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';

import { sameId } from '@/core/records/same-id';
import { CardDesign } from '@/shared/popovers/card-design';

import { PaymentInfo } from './payment-info';

type CardKind = 'visa' | 'atm';

/** A new card or one of those that the customer has saved. The choice goes into the payment's own record. */
@Component({
  selector: 'app-checkout-one-pay-payment',
  imports: [CardDesign, FormsModule, TranslatePipe],
  template: `
    <ul #slides (scroll)="changedCard()">
      <li>
        <strong>{{ '새로운 카드' | translate }}</strong>
        <label>
          <input
            type="radio"
            name="card-kind"
            value="visa"
            [ngModel]="kind()"
            (ngModelChange)="changeCardType($event)"
          />
          VISA/MASTER/JCB
        </label>
        <label>
          <input
            type="radio"
            name="card-kind"
            value="atm"
            [ngModel]="kind()"
            (ngModelChange)="changeCardType($event)"
          />
          ATM/Napas
        </label>
        @if (kind() === 'atm') {
          <span class="field">
            <select [attr.aria-label]="'은행선택' | translate" [ngModel]="bank()" (ngModelChange)="changeBank($event)">
              <option value="">{{ '은행을 선택해주세요' | translate }}</option>
              @for (bank of paymentInfo().one_pay_banks; track bank.bank_code) {
                <option [value]="bank.bank_code">{{ bank.bank_name }}</option>
              }
            </select>
          </span>
        }
        <label>
          <input type="checkbox" [(ngModel)]="paymentInfo().order_one_pay_transaction.is_save_payment" />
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
export class CheckoutOnePayPayment implements OnInit {
  readonly paymentInfo = input.required<PaymentInfo>();

  protected readonly kind = signal<CardKind>('visa');
  protected readonly bank = signal('');
  protected readonly index = signal(0);
  protected readonly names = computed(() => [
    '새로운 카드',
    ...this.paymentInfo().user_payments.map(({ card_no }) => card_no),
  ]);
  private readonly slides = viewChild.required<ElementRef<HTMLElement>>('slides');

  constructor() {
    afterNextRender(() => this.show(this.index(), 'instant'));
  }

  ngOnInit(): void {
    const { order_one_pay_transaction, user_payments } = this.paymentInfo();
    const proposed = user_payments.findIndex(({ id }) => sameId(id, order_one_pay_transaction.user_payment_id));
    this.index.set(proposed + 1);
    this.write();
  }

  protected changeCardType(kind: CardKind): void {
    this.kind.set(kind);
    this.bank.set('');
    this.write();
  }

  protected changeBank(bankCode: string): void {
    this.bank.set(bankCode);
    this.write();
  }

  protected changedCard(): void {
    const { scrollLeft, clientWidth } = this.slides().nativeElement;
    const index = Math.round(scrollLeft / (clientWidth || 1));
    if (index === this.index()) return;
    this.index.set(index);
    this.bank.set('');
    const { order_one_pay_transaction, user_payments } = this.paymentInfo();
    order_one_pay_transaction.user_payment_id = user_payments[index - 1]?.id ?? '';
    this.write();
  }

  protected show(index: number, behavior: ScrollBehavior): void {
    const { nativeElement: slides } = this.slides();
    slides.scrollTo({ left: index * slides.clientWidth, behavior });
  }

  /** At once: the order may be placed with the next tap. */
  private write(): void {
    const kind = this.kind() === 'visa' ? 'INTERNATIONAL' : this.bank() || 'DOMESTIC';
    this.paymentInfo().order_one_pay_transaction.card_list = this.index() ? '' : kind;
  }
}
