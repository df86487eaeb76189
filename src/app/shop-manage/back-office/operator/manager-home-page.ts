import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { map } from 'rxjs';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ShopManageService } from '@/core/market/shop-manage-service';
import { ShopService } from '@/core/market/shop-service';
import { CardList } from '@/shared/lists/card-list';

import { RequestPointEventService } from '../biz-money/request-point-service';
import { ManageShopItem } from '../dashboard/manage-shop-item';
import { ShopManageMenuItems } from '../dashboard/shop-manage-menu-items';
import { OwnerJoinService } from '../joins/owner-join-service';
import { HomeContent } from './home-content';
import { HomeHeader } from './home-header';
import { operatorHome } from './home-parts';
import { ManagerDashboard, waitingFor } from './manager-dashboard';

/** Where the operator's managers begin: all that waits for them, every shop, and the way to the rest. */
@Component({
  selector: 'app-manager-home',
  imports: [CardList, HomeContent, HomeHeader, ManageShopItem, ShopManageMenuItems],
  template: `
    <ion-header name="manager-menu" [appHome]="home" />
    <ion-content [appHome]="home">
      <ng-template #shops>
        <app-card-list [rows]="home.shops.rows()" [more]="home.shops" [columns]="3">
          <ng-template let-shop><app-manage-shop-item [shop]="shop" /></ng-template>
        </app-card-list>
      </ng-template>
      <ng-template #menu><app-shop-manage-menu-items /></ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManagerHomePage {
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly requestPoints = inject(RequestPointEventService);
  private readonly shopManageService = inject(ShopManageService);
  private readonly shopService = inject(ShopService);

  protected readonly home = operatorHome({
    shops: (query) => this.shopService.getAllMass({ ...query }),
    work: () =>
      this.shopManageService
        .getDashboard<ManagerDashboard>({ filter_country: '', filter_city: '' })
        .pipe(map((dashboard) => waitingFor(dashboard, this.mycurrency))),
    changes: [
      this.requestPoints.getRequestPointAddedObservable(),
      this.requestPoints.getRequestPointUpdatedObservable(),
      inject(OwnerJoinService).changed,
    ],
    pullsWork: true,
  });
}
