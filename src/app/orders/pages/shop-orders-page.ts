import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

import { OrderService } from '@/core/transactions/order-service';
import { CardList } from '@/shared/lists/card-list';
import { ListState } from '@/shared/lists/list-state';
import { isWritten } from '@/shared/once/is-written';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { OfficeHeader, Searched } from '@/shared/page/office-header';

import { OwnerOrderItem } from '../cards/owner-order-item';

/** Every order that the shops ever had, to be searched. */
@Component({
  selector: 'app-orders',
  imports: [CardList, IonContent, IonRefresher, IonRefresherContent, ListState, OfficeHeader, OwnerOrderItem],
  template: `
    <ion-header appOffice="주문관리" [search]="this" />
    <ion-content class="padded">
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <app-list-state [list]="list" skeleton="line-card-list" />
      <app-card-list [rows]="list.rows()" [more]="list" [columns]="3">
        <ng-template let-order><app-owner-order-item [order]="order" [isLinkDetail]="true" /></ng-template>
      </app-card-list>
    </ion-content>
  `,
  styles: `
    // Room for three columns.
    :host {
      --page: 1120px;
    }

    ion-content {
      --background: var(--ground);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopOrdersPage implements Searched {
  private readonly orderService = inject(OrderService);

  readonly searchText = signal('');
  /** The search text of the shown list, also for its further pages. */
  private searched = '';
  protected readonly list = pagedList((page) => this.orderService.getAll({ page, search_text: this.searched }), {
    fillsPage: true,
  });
  protected readonly pull = pullToRefresh((event) => this.load((list) => list.refresh(event)));

  ionViewWillEnter(): void {
    void this.load((list) => list.refresh());
  }

  search(event: Event): void {
    if (!isWritten(event)) return;
    (event.target as HTMLElement).blur();
    void this.load((list) => list.restart());
  }

  private load(ask: (list: typeof this.list) => Promise<void>): Promise<void> {
    this.searched = this.searchText();
    return ask(this.list);
  }
}
