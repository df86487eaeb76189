import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { OrderInvoice } from '@/core/records/order';

/** A payment by card, as the gateway answered it. */
@Component({
  selector: 'app-order-invoice-item',
  imports: [MycurrencyPipe, TranslatePipe],
  template: `
    @let invoice = orderInvoice();
    <dl>
      <div>
        <dt>{{ '상태' | translate }}</dt>
        <dd>{{ invoice.status_name ?? '' | translate }}</dd>
      </div>
      <div>
        <dt>{{ '결제금액' | translate }}</dt>
        <dd class="strong">{{ invoice.grand_total | mycurrency: invoice.currency }}</dd>
      </div>
      <div>
        <dt>{{ '거래ID' | translate }}</dt>
        <dd>{{ invoice.payment_transaction_id }}</dd>
      </div>
      <div>
        <dt>PG({{ invoice.provider }})</dt>
        <dd>{{ invoice.transaction_id }}</dd>
      </div>
      <div>
        <dt>{{ '거래일시' | translate }}</dt>
        <dd>{{ invoice.created_at }}</dd>
      </div>
    </dl>
  `,
  styleUrl: './info-card.scss',
  styles: `
    :host {
      padding: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderInvoiceItem {
  readonly orderInvoice = input.required<OrderInvoice>();
}
