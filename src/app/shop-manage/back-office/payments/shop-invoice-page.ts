import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { CardList } from '@/shared/lists/card-list';
import { ListState } from '@/shared/lists/list-state';
import { pagedList } from '@/shared/once/paged-list';
import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { CodeGroupLabelPipe } from '@/shared/status/labels';

import { codeGroups } from '../code-groups';
import { CardHead, Fact } from '../facts';
import { ShopInvoiceService } from './shop-invoice-service';

/** The card payments that a settlement pays out. */
@Component({
  selector: 'app-shop-invoice',
  imports: [
    CardHead,
    CardList,
    CodeGroupLabelPipe,
    DefaultStatusColorPipe,
    Fact,
    IonContent,
    ListState,
    MycurrencyPipe,
    OfficeHeader,
  ],
  template: `
    <ion-header appOffice="카드결제내역" back="/shop-manage/shop-invoices" />
    <ion-content class="padded">
      <app-list-state [list]="list" skeleton="data" />
      <app-card-list [rows]="list.rows()" [columns]="3">
        <ng-template let-invoice>
          <article class="card">
            <app-card-head [name]="'#' + invoice.id" to="/shop-manage/order-invoices">
              <span class="tag" [class]="invoice.status | defaultStatusColor">
                {{ invoice.status | codeGroupLabel: groups()['order-invoice-status'] }}
              </span>
            </app-card-head>
            <app-fact label="결제금액">
              <strong>{{ invoice.grand_total | mycurrency: invoice.currency }}</strong>
            </app-fact>
            <app-fact label="주문">{{ invoice.order_id }}</app-fact>
            <app-fact label="수정일시">{{ invoice.updated_at }}</app-fact>
          </article>
        </ng-template>
      </app-card-list>
    </ion-content>
  `,
  styles: `
    ion-content {
      --page: 1120px;
      --background: var(--ground);
    }

    article {
      position: relative;
      padding: var(--space-4);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopInvoicePage {
  private readonly shopInvoiceService = inject(ShopInvoiceService);
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id') ?? '';

  protected readonly groups = codeGroups(['order-invoice-status']);
  protected readonly list = pagedList(() =>
    this.shopInvoiceService
      .getById(this.id)
      .pipe(map(({ order_invoices: data = [] }) => ({ data, total: data.length }))),
  );

  constructor() {
    void this.list.refresh();
  }
}
