import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { copyOutline } from 'ionicons/icons';

import { PaymentMethodToTextPipe } from '@/core/format/payment-method-to-text';
import { Icon } from '@/core/icon';
import { Order } from '@/core/records/order';
import { CopyService } from '@/shared/outside/copy-service';

import { OrderInvoiceItem } from './order-invoice-item';

@Component({
  selector: 'app-payment-info-item',
  imports: [Icon, OrderInvoiceItem, PaymentMethodToTextPipe, TranslatePipe],
  template: `
    @let order = this.order();
    @let method = order.payment_method;
    <h2>{{ '결제정보' | translate }}</h2>
    <ul>
      <li class="line">
        <span class="note">{{ '결제방법' | translate }}</span>
        <strong>{{ method | paymentMethodToText }}</strong>
      </li>
      @if (method === 'meet-cash' && order.meet_cash_method_label) {
        <li class="line">
          <span class="note">{{ '결제할 화폐' | translate }}</span>
          <span>{{ order.meet_cash_method_label | translate }}</span>
        </li>
      }
      @if ((method === 'bank-transfer' || method === 'gcash') && order.bank_account) {
        <li class="line middle">
          <span>{{ order.bank_account }}</span>
          <button
            class="round-button"
            type="button"
            [attr.aria-label]="'복사' | translate"
            (click)="copyService.copyAccount(order.bank_account)"
          >
            <app-icon [icon]="icon" />
          </button>
        </li>
      }
      @if (method === 'online-card') {
        @for (invoice of order.without_pending_invoices; track $index) {
          <li><app-order-invoice-item [orderInvoice]="invoice" /></li>
        }
      }
    </ul>
  `,
  styleUrl: './info-card.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentInfoItem {
  protected readonly copyService = inject(CopyService);
  protected readonly icon = copyOutline;
  readonly order = input.required<Order>();
}
