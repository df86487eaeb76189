import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { CodeGroupLabelPipe } from '@/shared/status/labels';

import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { OrderInvoiceService } from './order-invoice-service';

/** What customers paid by card, and with which settlement the shop gets it. */
@Component({
  selector: 'app-order-invoices',
  imports: [CardHead, CodeGroupLabelPipe, DefaultStatusColorPipe, Fact, MycurrencyPipe, OfficeContent, OfficeHeader],
  template: `
    <ion-header appOffice="카드결제내역" [search]="list" />
    <ion-content [appOfficeList]="list">
      <ng-template let-invoice>
        <app-card-head [name]="'#' + invoice.id">
          <span class="tag" [class]="invoice.status | defaultStatusColor">
            {{ invoice.status | codeGroupLabel: list.groups()['order-invoice-status'] }}
          </span>
        </app-card-head>
        <app-fact label="상점명">{{ invoice.shop?.name }}</app-fact>
        <app-fact label="고객">{{ invoice.user?.name }}</app-fact>
        <app-fact label="결제금액">
          <strong>{{ invoice.grand_total | mycurrency: invoice.currency }}</strong>
        </app-fact>
        <app-fact label="주문">{{ invoice.order_id }}</app-fact>
        <app-fact label="정산ID">{{ invoice.shop_invoice_id }}</app-fact>
        <app-fact label="PG">{{ invoice.provider }}</app-fact>
        <app-fact label="생성일">{{ invoice.created_at }}</app-fact>
      </ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderInvoicesPage {
  private readonly orderInvoiceService = inject(OrderInvoiceService);

  protected readonly list = officeList(
    (query) =>
      this.orderInvoiceService.getAllMass({ ...query, filter_status: 'paid,completed,refunded,refund-pending' }),
    { groups: ['order-invoice-status'] },
  );
}
