import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { add } from 'ionicons/icons';
import { map } from 'rxjs';

import { Icon } from '@/core/icon';
import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { CodeGroupLabelPipe } from '@/shared/status/labels';

import { codeGroup } from '../code-groups';
import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { reloadOnReturn } from '../reload-on-return';
import { AppOrderService } from './app-order-service';

/** The advertising that shops have bought. */
@Component({
  selector: 'app-app-orders',
  imports: [
    CardHead,
    CodeGroupLabelPipe,
    DecimalPipe,
    DefaultStatusColorPipe,
    Fact,
    Icon,
    OfficeContent,
    OfficeHeader,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    <ion-header appOffice="광고상품구매내역" [search]="list">
      <a class="round-button" routerLink="/shop-manage/app-orders/new" [attr.aria-label]="'추가' | translate">
        <app-icon [icon]="icon" />
      </a>
    </ion-header>
    <ion-content [appOfficeList]="list">
      <ng-template let-order>
        @let status = order.status | codeGroupLabel: statuses();
        @let color = order.status | defaultStatusColor;
        <app-card-head [name]="'#' + order.id" [to]="'/shop-manage/app-orders/' + order.id">
          <span class="tag" [class]="color">{{ status }}</span>
        </app-card-head>
        <app-fact label="상점명">{{ order.shop?.name }}</app-fact>
        <app-fact label="상품명">{{ order.product?.name }}</app-fact>
        <app-fact label="기간(주)">{{ order.product?.period }}</app-fact>
        <app-fact label="구매가격">
          <strong>{{ order.sub_total | number }}</strong>
        </app-fact>
        <app-fact label="처리상태">
          <span [style.color]="'var(--ion-color-' + color + ')'">{{ status }}</span>
        </app-fact>
        <app-fact label="구매자">{{ order.user?.name }}</app-fact>
        <app-fact label="구매일시">{{ order.created_at }}</app-fact>
      </ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppOrdersPage {
  private readonly appOrderService = inject(AppOrderService);
  protected readonly icon = add;
  protected readonly statuses = codeGroup('default-status');

  protected readonly list = officeList((query) =>
    this.appOrderService.getAllMass({ ...query }).pipe(map(({ appOrders, total }) => ({ data: appOrders, total }))),
  );

  constructor() {
    reloadOnReturn(this.appOrderService, '/shop-manage/app-orders', () => this.list.restart());
  }
}
