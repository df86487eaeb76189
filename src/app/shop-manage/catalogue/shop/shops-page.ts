import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { add, locationOutline } from 'ionicons/icons';
import { merge } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { ShopService } from '@/core/market/shop-service';
import { BreadcrumbDefault } from '@/shared/lists/breadcrumb-default';
import { ListState } from '@/shared/lists/list-state';
import { BreadcrumbLink } from '@/shared/lists/trail';
import { isWritten } from '@/shared/once/is-written';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';

const links: BreadcrumbLink[] = [
  { label: 'Home', href: '/' },
  { label: '내정보', href: '/myinfo' },
  { label: '대시보드', href: '/ceo-home' },
  { label: '상점리스트' },
];

/** The shops that one looks after; whatever was changed last stands first. */
@Component({
  selector: 'app-shops',
  imports: [
    BreadcrumbDefault,
    DecimalPipe,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    IonSearchbar,
    IonToolbar,
    ListState,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './shops-page.html',
  styleUrl: './shops-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopsPage {
  private readonly shopService = inject(ShopService);
  protected readonly links = links;

  protected readonly searchText = signal('');
  /** What the shown list was searched for; its later pages are, too. */
  private searched = '';
  protected readonly shops = pagedList((page) =>
    this.shopService.getAll({
      page: String(page),
      search_text: this.searched,
      sort_key: 'updated_at',
      sort_direction: 'desc',
    }),
  );
  protected readonly pull = pullToRefresh((event) => this.shops.refresh(event));

  constructor() {
    addIcons({ add, locationOutline });
    const events = inject(ShopEventService);
    merge(events.getShopAddedObservable(), events.getShopUpdatedObservable())
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.shops.refresh());
    void this.shops.refresh();
  }

  protected search(event: Event): void {
    if (!isWritten(event)) return;
    (event.target as HTMLElement).blur();
    this.searched = this.searchText();
    void this.shops.refresh();
  }
}
