import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { fastFoodOutline } from 'ionicons/icons';
import { map, merge } from 'rxjs';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ShopManageService } from '@/core/market/shop-manage-service';
import { ShopService } from '@/core/market/shop-service';
import { Shell } from '@/platform/shell';
import { CardList } from '@/shared/lists/card-list';
import { ListState } from '@/shared/lists/list-state';
import { pagedList } from '@/shared/once/paged-list';

import { ManageShopItem } from '../dashboard/manage-shop-item';
import { ShopManageMenuItems } from '../dashboard/shop-manage-menu-items';
import { RequestPointEventService } from '../biz-money/request-point-service';
import { HomeHeader, HomeSegment } from './home-header';
import { allShops, shortPull } from './home-parts';
import { TodoEventService } from './manage-todo-service';
import { ManagerDashboard, waitingFor } from './manager-dashboard';
import { WaitingCard } from './waiting-card';

/** Where the operator's managers begin: all that waits for them, every shop, and the way to the rest. */
@Component({
  selector: 'app-manager-home',
  imports: [
    CardList,
    HomeHeader,
    IonContent,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    ListState,
    ManageShopItem,
    ShopManageMenuItems,
    WaitingCard,
  ],
  template: `
    <ion-header appHome="manager-menu" [shops]="shops" [(segment)]="segment" />
    <ion-content class="padded">
      @if (dashboard.loading()) {
        <ion-progress-bar slot="fixed" type="indeterminate" />
      }
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)">
        <ion-refresher-content [pullingIcon]="pullingIcon" />
      </ion-refresher>
      @switch (segment()) {
        @case ('dashboard') {
          <app-list-state [list]="dashboard" skeleton="line-card" />
          <div class="cards">
            @for (card of cards(); track card.title) {
              <app-waiting-card [title]="card.title" [all]="card.all" [query]="card.query" [rows]="card.rows" />
            }
          </div>
        }
        @case ('shop') {
          <app-list-state [list]="shops" skeleton="line-card" />
          <app-card-list [rows]="shops.rows()" [columns]="3">
            <ng-template let-shop><app-manage-shop-item [shop]="shop" /></ng-template>
          </app-card-list>
          <ion-infinite-scroll threshold="30%" [disabled]="shops.ended()" (ionInfinite)="shops.next($event)">
            <ion-infinite-scroll-content />
          </ion-infinite-scroll>
        }
        @case ('manage') {
          <app-shop-manage-menu-items />
        }
      }
    </ion-content>
  `,
  styleUrl: './home.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManagerHomePage {
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly shopManageService = inject(ShopManageService);
  private readonly shopService = inject(ShopService);
  protected readonly pullingIcon = inject(Shell).isAndroid ? fastFoodOutline : undefined;

  protected readonly segment = signal<HomeSegment>('dashboard');
  protected readonly shops = allShops((query) => this.shopService.getAllMass({ ...query }));
  protected readonly dashboard = pagedList(() =>
    this.shopManageService
      .getDashboard<ManagerDashboard>({ filter_country: '', filter_city: '' })
      .pipe(map((dashboard) => ({ data: [dashboard], total: 1 }))),
  );
  protected readonly cards = computed(() => this.dashboard.rows().flatMap((one) => waitingFor(one, this.mycurrency)));
  protected readonly pull = shortPull(() => {
    void this.shops.refresh();
    void this.dashboard.refresh();
  });

  constructor() {
    void this.dashboard.refresh();
    merge(
      inject(RequestPointEventService).getRequestPointUpdatedObservable(),
      inject(TodoEventService).getManageTodoUpdatedObservable(),
    )
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.dashboard.refresh());
  }
}
