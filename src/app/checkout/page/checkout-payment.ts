import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { paymentMethods } from '@/core/format/payment-method-to-text';
import { CopyService } from '@/shared/outside/copy-service';

import { CheckoutOnePayPayment } from '../card/checkout-one-pay-payment';
import { Checkout } from './checkout';
import { PaymentMethod } from './checkout-info';
import { transferAccounts } from './choice';

const upload = '주문 접수 후 송금 내역을 주문 채팅방에 업로드해 주세요';
const explanations: Partial<Record<PaymentMethod, string>> = {
  'meet-cash': '배달 상품 도착 시 배달원에게 직접 현금을 전달하는 지급 방법입니다',
  'meet-card': '배달원 도착 시 직접 카드로 결제하는 방법입니다',
  'bank-transfer': upload,
  gcash: upload,
};

/** The shop's ways to pay, each with what it needs. */
@Component({
  selector: 'app-checkout-payment',
  imports: [CheckoutOnePayPayment, TranslatePipe],
  template: `
    @let shop = checkout.shopInfo();
    <div class="head">
      <h2 class="section-title">{{ '결제정보' | translate }}</h2>
    </div>
    <ul class="rows card">
      @for (method of shop?.payment_options; track method) {
        @if (labels[method]; as label) {
          <li>
            <label class="row">
              <input
                type="radio"
                [name]="'method-' + checkout.type()"
                [checked]="checkout.order().payment_method === method"
                [disabled]="checkout.lalamoveQuotationLoading()"
                (change)="checkout.choosePayment(method)"
              />
              {{ label | translate }}
            </label>
            @if (checkout.order().payment_method === method) {
              <div class="more">
                @if (explanations[method]; as text) {
                  <small class="muted">{{ text | translate }}</small>
                }
                @switch (method) {
                  @case ('online-card') {
                    @if (checkout.paymentInfo()!.provider === 'one_pay') {
                      <app-checkout-one-pay-payment
                        [paymentInfo]="checkout.paymentInfo()!"
                        [choice]="checkout.choice().card ?? {}"
                        (choiceChange)="checkout.choose({ card: $event })"
                      />
                    }
                  }
                  @case ('meet-cash') {
                    @if (shop!.meet_cash_method_options.length) {
                      <small>{{ '결제할 화폐를 선택해 주세요' | translate }}</small>
                      @for (option of shop!.meet_cash_method_options; track option.value) {
                        <label>
                          <input
                            type="radio"
                            [name]="'cash-' + checkout.type()"
                            [checked]="checkout.order().meet_cash_method === option.value"
                            (change)="checkout.choose({ meet_cash_method: option.value })"
                          />
                          {{ option.label }}
                        </label>
                      }
                    }
                  }
                  @case ('bank-transfer') {
                    @for (option of accounts; track option) {
                      @if (shop![option]; as account) {
                        <span class="account">
                          <label>
                            <input
                              type="radio"
                              [name]="'account-' + checkout.type()"
                              [checked]="checkout.transferAccount() === option"
                              (change)="checkout.choose({ transfer_account: option })"
                            />
                            {{ account }}
                          </label>
                          <button class="button text" type="button" (click)="copyService.copyAccount(account)">
                            {{ '복사' | translate }}
                          </button>
                        </span>
                      }
                    }
                  }
                  @case ('gcash') {
                    @if (shop!.gcash_account; as account) {
                      <span class="account">
                        <strong>{{ account }}</strong>
                        <button class="button text" type="button" (click)="copyService.copyAccount(account)">
                          {{ '복사' | translate }}
                        </button>
                      </span>
                    }
                  }
                }
              </div>
            }
          </li>
        }
      }
    </ul>
  `,
  styleUrl: './checkout-part.scss',
  styles: `
    .more {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-2);
      padding: 0 var(--space-4) var(--space-4);

      label {
        min-height: var(--target);
      }
    }

    .account {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);

      .button {
        flex: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutPayment {
  protected readonly checkout = inject(Checkout);
  protected readonly copyService = inject(CopyService);
  protected readonly labels = paymentMethods;
  protected readonly explanations = explanations;
  protected readonly accounts = transferAccounts;
}
