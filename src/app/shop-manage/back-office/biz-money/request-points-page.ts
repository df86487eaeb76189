import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { add } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { CodeGroupLabelPipe } from '@/shared/status/labels';

import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { reloadOnReturn } from '../reload-on-return';
import { AccountLine } from './account-line';
import { RequestPointEventService, RequestPointService } from './request-point-service';

/** The shops' requests to buy biz money, and how far each of them is. */
@Component({
  selector: 'app-request-points',
  imports: [
    AccountLine,
    CardHead,
    CodeGroupLabelPipe,
    DefaultStatusColorPipe,
    Fact,
    Icon,
    MycurrencyPipe,
    OfficeContent,
    OfficeHeader,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    <ion-header appOffice="충전요청내역" [search]="list">
      <a class="button text" routerLink="/shop-manage/request-points/new">
        <app-icon [icon]="icon" />{{ '충전' | translate }}
      </a>
    </ion-header>
    <ion-content [appOfficeList]="list">
      <ng-template let-request>
        <app-card-head [name]="'#' + request.id" [to]="'/shop-manage/request-points/' + request.id">
          <span class="tag" [class]="request.status | defaultStatusColor">
            {{ request.status | codeGroupLabel: list.groups()['default-status'] }}
          </span>
        </app-card-head>
        <p>
          <span class="muted">{{ request.shop?.name }}</span>
          <strong>{{ request.shop?.point ?? 0 | mycurrency: request.shop?.currency }}</strong>
        </p>
        <app-fact label="결제방법">
          {{ request.payment_method | codeGroupLabel: list.groups()['payment-method'] }}
        </app-fact>
        <app-fact class="blue" label="입금금액">
          {{ request.grand_total | mycurrency: request.payment_currency }}
        </app-fact>
        <app-fact class="blue" label="입금자명">{{ request.note }}</app-fact>
        <app-fact label="요청일시">{{ request.created_at }}</app-fact>
        @if (request.bank_account; as account) {
          <app-account-line [account]="account" />
        }
      </ng-template>
    </ion-content>
  `,
  styles: `
    p {
      display: flex;
      justify-content: space-between;
      gap: var(--space-3);
      margin: 0 0 var(--space-1);
    }

    .muted {
      overflow-wrap: anywhere;
    }

    .blue {
      color: var(--blue);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RequestPointsPage {
  private readonly events = inject(RequestPointEventService);
  private readonly requestPointService = inject(RequestPointService);
  private readonly filterShop = (inject(ActivatedRoute).snapshot.queryParams['filterShop'] as string | undefined) ?? '';
  protected readonly icon = add;

  protected readonly list = officeList(
    (query) => this.requestPointService.getAllMass({ ...query, filter_shop: this.filterShop }),
    {
      groups: ['default-status', 'payment-method'],
      added: this.events.getRequestPointAddedObservable(),
      updated: this.events.getRequestPointUpdatedObservable(),
    },
  );

  constructor() {
    reloadOnReturn(this.requestPointService, '/shop-manage/request-points', () => this.list.restart());
  }
}
