import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

import { ModalController } from '@/core/overlays/modal-controller';
import { Order } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { signInFirst } from '@/core/user/sign-in-first';
import { UserService } from '@/core/user/user-service';
import { openOrderReview } from '@/reviews/open-order-review';
import { CardList } from '@/shared/lists/card-list';
import { ListState } from '@/shared/lists/list-state';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { UserOrderItem } from './user-order-item';

/** All that the customer has ever ordered, newest first. */
@Component({
  selector: 'app-my-orders',
  imports: [CardList, IonContent, IonRefresher, IonRefresherContent, ListState, PageHeader, UserOrderItem],
  template: `
    <ion-header appPage="주문내역" back="/myinfo" />
    <ion-content class="padded">
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <app-list-state [list]="list" skeleton="line-card-list" [none]="none" />
      <app-card-list [rows]="list.rows()" [more]="list" [columns]="3">
        <ng-template let-order>
          <app-user-order-item
            [order]="order"
            (AddOrderComment)="addOrderComment($event)"
            (DeletedUserOrder)="forget($event)"
          />
        </ng-template>
      </app-card-list>
    </ion-content>
  `,
  styles: `
    // Room for three cards abreast.
    :host {
      --page: 1120px;
    }

    ion-content {
      --background: var(--ground);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyOrdersPage implements OnInit {
  private readonly isSignedIn = signInFirst();
  private readonly modals = inject(ModalController);
  private readonly userService = inject(UserService);
  protected readonly list = pagedList((page) => this.userService.getMyOrders({ page }));
  protected readonly none = {
    title: '주문내역이 없습니다',
    image_name: 'order-empty.png',
    button_text: '메뉴담으러가기',
    button_link: '/category-shops',
  };
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  async ngOnInit(): Promise<void> {
    if (await this.isSignedIn()) void this.list.refresh();
  }

  protected async addOrderComment(order: Order): Promise<void> {
    if (!(await openOrderReview(this.modals, order))) return;
    this.list.rows.update((rows) =>
      rows.map((row) => (sameId(row.id, order.id) ? { ...row, saved_point: true } : row)),
    );
  }

  protected forget({ id }: Order): void {
    this.list.remove((order) => sameId(order.id, id));
  }
}
