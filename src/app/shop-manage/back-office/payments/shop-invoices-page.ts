import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { CodeGroupLabelPipe } from '@/shared/status/labels';

import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { ShopInvoiceService } from './shop-invoice-service';

/** What the operator pays out to the shops, when, and to which account. */
@Component({
  selector: 'app-shop-invoices',
  imports: [
    CardHead,
    CodeGroupLabelPipe,
    DecimalPipe,
    DefaultStatusColorPipe,
    Fact,
    MycurrencyPipe,
    OfficeContent,
    OfficeHeader,
    TranslatePipe,
  ],
  template: `
    <ion-header appOffice="정산내역" [search]="list" />
    <ion-content [appOfficeList]="list">
      <ng-template let-invoice>
        <app-card-head [name]="'#' + invoice.id" [to]="'/shop-manage/shop-invoices/' + invoice.id">
          <span class="tag" [class]="invoice.status | defaultStatusColor">
            {{ invoice.status | codeGroupLabel: list.groups()['shop-invoice-status'] }}
          </span>
        </app-card-head>
        <app-fact label="상점명">{{ invoice.shop?.name }}</app-fact>
        <app-fact label="카테고리">
          {{ invoice.category | codeGroupLabel: list.groups()['shop-invoice-category'] }}
        </app-fact>
        <app-fact label="카드결제건수">{{ invoice.order_invoices_count ?? 0 | number }}</app-fact>
        <app-fact label="송금예정일">{{ invoice.remittance_date }}</app-fact>
        <app-fact label="송금예정금액">
          <strong>{{ invoice.remittance_amount | mycurrency: invoice.currency }}</strong>
          @if (invoice.is_waive) {
            <span class="muted"> ({{ '실패수수료면제' | translate }})</span>
          }
        </app-fact>
        <app-fact label="은행명">{{ invoice.bank_name }}</app-fact>
        <app-fact label="예금주">{{ invoice.bank_account_name }}</app-fact>
        <app-fact label="계좌번호">{{ invoice.bank_account_number }}</app-fact>
        <app-fact label="송금금액">{{ invoice.remitted_amount | mycurrency: invoice.currency }}</app-fact>
        <app-fact label="송금일">{{ invoice.remitted_date }}</app-fact>
        <app-fact label="생성일">{{ invoice.created_at }}</app-fact>
      </ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopInvoicesPage {
  private readonly shopInvoiceService = inject(ShopInvoiceService);

  protected readonly list = officeList((query) => this.shopInvoiceService.getAllMass({ ...query }), {
    groups: ['shop-invoice-status', 'shop-invoice-category'],
  });
}
