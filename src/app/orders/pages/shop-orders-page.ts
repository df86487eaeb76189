import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';

import { OrderService } from '@/core/transactions/order-service';
import { BreadcrumbDefault } from '@/shared/lists/breadcrumb-default';
import { CardList } from '@/shared/lists/card-list';
import { ListState } from '@/shared/lists/list-state';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';

import { OwnerOrderItem } from '../cards/owner-order-item';
import { ordersTrail } from './trail';

/** Every order that the shops ever had, to be searched. */
@Component({
  selector: 'app-orders',
  imports: [
    BreadcrumbDefault,
    CardList,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonRefresher,
    IonRefresherContent,
    IonSearchbar,
    IonToolbar,
    ListState,
    OwnerOrderItem,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-back-button defaultHref="/ceo-home" /></ion-buttons>
        <app-breadcrumb-default [links]="links" />
      </ion-toolbar>
      <ion-toolbar>
        <ion-searchbar
          showCancelButton="focus"
          enterkeyhint="search"
          [placeholder]="'검색어 입력' | translate"
          [cancelButtonText]="'취소' | translate"
          (ionInput)="searchText.set($event.detail.value ?? '')"
          (keydown.enter)="searchBar($event)"
        />
      </ion-toolbar>
    </ion-header>
    <ion-content class="padded">
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <app-list-state [list]="list" skeleton="line-card-list" />
      <app-card-list [rows]="list.rows()" [columns]="3">
        <ng-template let-order><app-owner-order-item [order]="order" [isLinkDetail]="true" /></ng-template>
      </app-card-list>
      <ion-infinite-scroll threshold="30%" [disabled]="list.ended()" (ionInfinite)="list.next($event)">
        <ion-infinite-scroll-content />
      </ion-infinite-scroll>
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
export class ShopOrdersPage {
  private readonly orderService = inject(OrderService);
  protected readonly links = ordersTrail;

  protected readonly searchText = signal('');
  /** What the shown list was searched for; its later pages are, too. */
  private searched = '';
  protected readonly list = pagedList((page) => this.orderService.getAll({ page, search_text: this.searched }));
  protected readonly pull = pullToRefresh((event) => this.search((search) => search.refresh(event)));

  ionViewWillEnter(): void {
    void this.search((list) => list.refresh());
  }

  protected searchBar(event: Event): void {
    // The Enter that ends a Korean syllable doesn't search yet.
    if ((event as KeyboardEvent).isComposing) return;
    event.preventDefault();
    (event.target as HTMLElement).blur();
    void this.search((list) => list.restart());
  }

  private search(load: (list: typeof this.list) => Promise<void>): Promise<void> {
    this.searched = this.searchText();
    return load(this.list);
  }
}
