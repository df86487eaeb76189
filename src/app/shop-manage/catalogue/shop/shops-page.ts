import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { add } from 'ionicons/icons';
import { merge } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { Icon } from '@/core/icon';
import { ShopService } from '@/core/market/shop-service';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { isWritten } from '@/shared/once/is-written';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { OfficeHeader } from '@/shared/page/office-header';

import { ShopTiles } from './shop-tiles';

/** The shops that one looks after; whatever was changed last stands first. */
@Component({
  selector: 'app-shops',
  imports: [
    Icon,
    IonContent,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    ListState,
    MoreRows,
    OfficeHeader,
    RouterLink,
    ShopTiles,
    TranslatePipe,
  ],
  templateUrl: './shops-page.html',
  styleUrl: './shops-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopsPage {
  private readonly shopService = inject(ShopService);
  protected readonly icon = add;

  protected readonly searchText = signal('');
  /** The search text of the shown list, also for its further pages. */
  private searched = '';
  protected readonly shops = pagedList(
    (page) =>
      this.shopService.getAll({
        page: String(page),
        search_text: this.searched,
        sort_key: 'updated_at',
        sort_direction: 'desc',
      }),
    { fillsPage: true },
  );
  protected readonly pull = pullToRefresh((event) => this.shops.refresh(event));

  constructor() {
    const events = inject(ShopEventService);
    merge(events.getShopAddedObservable(), events.getShopUpdatedObservable())
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.shops.refresh());
    void this.shops.refresh();
  }

  protected readonly search = (event: Event): void => {
    if (!isWritten(event)) return;
    (event.target as HTMLElement).blur();
    this.searched = this.searchText();
    void this.shops.restart();
  };
}
