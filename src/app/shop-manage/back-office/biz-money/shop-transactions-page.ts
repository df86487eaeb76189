import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { CodeGroupLabelPipe } from '@/shared/status/labels';

import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { ShopTransactionService } from './shop-transaction-service';

/** Each movement of the shops' biz money, with the balance before and after it. */
@Component({
  selector: 'app-shop-transactions',
  imports: [CardHead, CodeGroupLabelPipe, DecimalPipe, DefaultStatusColorPipe, Fact, OfficeContent, OfficeHeader],
  template: `
    <ion-header appOffice="비즈머니거래내역" [search]="list" />
    <ion-content [appOfficeList]="list">
      <ng-template let-transaction>
        <app-card-head [name]="'#' + transaction.id">
          <span class="tag" [class]="transaction.status | defaultStatusColor">
            {{ transaction.status | codeGroupLabel: list.groups()['default-status'] }}
          </span>
        </app-card-head>
        <app-fact label="상점명">{{ transaction.shop?.name }}</app-fact>
        <app-fact label="거래종류">
          {{ transaction.category | codeGroupLabel: list.groups()['shop-transaction-category'] }}
        </app-fact>
        <app-fact label="거래금액">
          <strong>{{ transaction.point | number: '1.0-3' }}</strong>
        </app-fact>
        <app-fact label="거래일시">{{ transaction.created_at }}</app-fact>
        @if (transaction.note) {
          <app-fact label="비고">{{ transaction.note }}</app-fact>
        }
        @for (history of transaction.histories; track $index) {
          <p>
            {{ history.before_shop_point ?? 0 | number: '1.0-3' }} + {{ history.change_shop_point | number: '1.0-3' }} =
            <strong>{{ history.final_shop_point ?? 0 | number: '1.0-3' }}</strong>
            <small class="muted">{{ history.created_at }}</small>
          </p>
        }
      </ng-template>
    </ion-content>
  `,
  styles: `
    p {
      margin: var(--space-3) 0 0;
      padding-top: var(--space-3);
      border-top: 1px solid var(--line);
      text-align: end;
    }

    small {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopTransactionsPage {
  private readonly shopTransactionService = inject(ShopTransactionService);

  protected readonly list = officeList((query) => this.shopTransactionService.getAllMass(query), {
    groups: ['default-status', 'shop-transaction-category'],
  });
}
