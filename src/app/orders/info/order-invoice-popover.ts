import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { copyOutline } from 'ionicons/icons';

import { PaymentMethodToTextPipe } from '@/core/format/payment-method-to-text';
import { Icon } from '@/core/icon';
import { OrderInvoice } from '@/core/records/order';
import { CopyService } from '@/shared/outside/copy-service';

import { OrderInvoiceItem } from './order-invoice-item';

/** How an order is paid: the account to send it to, or what became of the card. */
@Component({
  selector: 'app-order-invoice-popover',
  imports: [Icon, OrderInvoiceItem, PaymentMethodToTextPipe, TranslatePipe],
  template: `
    <ul>
      <li class="line">
        <span class="note">{{ '결제방법' | translate }}</span>
        <strong>{{ paymentMethod() | paymentMethodToText }}</strong>
      </li>
      @if ((paymentMethod() === 'bank-transfer' || paymentMethod() === 'gcash') && bankAccount()) {
        <li class="line middle">
          <span>{{ bankAccount() }}</span>
          <button
            class="round-button"
            type="button"
            [attr.aria-label]="'복사' | translate"
            (click)="copyService.copyAccount(bankAccount())"
          >
            <app-icon [icon]="icon" />
          </button>
        </li>
      }
      @if (paymentMethod() === 'online-card' && orderInvoice(); as invoice) {
        <li><app-order-invoice-item [orderInvoice]="invoice" /></li>
      }
    </ul>
  `,
  styleUrl: './info-card.scss',
  styles: `
    :host {
      padding: var(--space-4);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderInvoicePopover {
  protected readonly copyService = inject(CopyService);
  protected readonly icon = copyOutline;

  readonly paymentMethod = input.required<string>();
  readonly bankAccount = input<string>();
  readonly orderInvoice = input<OrderInvoice | null>();
}
