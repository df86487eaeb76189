import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { heartOutline, reorderThreeOutline, searchOutline, timerOutline } from 'ionicons/icons';
import { EMPTY, Observable, firstValueFrom, fromEvent, map, tap } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { MenuCategoryService } from '@/core/market/menu-category-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Paged } from '@/core/records/common';
import { FilterBar } from '@/home/lists/filter-bar';
import { ListFilters, noMatch } from '@/home/lists/list-filters';
import { aroundPlace } from '@/location/around-place';
import { ShopEmpty } from '@/location/shop-empty';
import { Shell } from '@/platform/shell';
import { BrowserService } from '@/shared/lists/browser-service';
import { Empty } from '@/shared/lists/empty';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { busy } from '@/shared/once/busy';
import { Newest } from '@/shared/once/newest';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { VideoEventService } from '@/shared/photos/video-event-service';

import { chooseMenuCategory } from './open-menu-categories';
import { PickPageService } from './pick-page-service';
import { PickCell, PickGridConfig, PickPage, isSound, rowsOf } from './pick-rows';
import { ProductVideoRowItem } from './product-video-row-item';
import { Stage } from './stage';

const isFeed = (url: string) => /^\/post(\?|$)/.test(url);

/** Dishes and short films of the shops around the delivery address. */
@Component({
  selector: 'app-post',
  imports: [
    Empty,
    FilterBar,
    Icon,
    IonContent,
    IonHeader,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    NgTemplateOutlet,
    ProductVideoRowItem,
    RouterLink,
    ShopEmpty,
    TranslatePipe,
    VirtualRows,
  ],
  templateUrl: './feed-page.html',
  styleUrl: './feed-page.scss',
  providers: [Stage],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FeedPage {
  private readonly browserService = inject(BrowserService);
  private readonly menuCategoryService = inject(MenuCategoryService);
  private readonly modals = inject(ModalController);
  private readonly pickPageService = inject(PickPageService);
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  private readonly soundService = inject(SoundService);
  private readonly videoEventService = inject(VideoEventService);
  protected readonly icons = { heartOutline, reorderThreeOutline, searchOutline, timerOutline };

  protected readonly around = aroundPlace(() => this.show());

  protected readonly filters = new ListFilters();
  protected readonly noMatch = noMatch;
  private readonly optionsRequest = new Newest();
  protected readonly optionsLoading = this.optionsRequest.loading;
  protected readonly findingCategories = busy({ overlay: true });

  /** The grid for this width, until the backend sends its own. */
  private usual: PickGridConfig = this.browserService.getDefaultGridConfig();
  protected readonly config = signal(this.usual);
  protected readonly placeholders = signal(30);
  protected readonly list = pagedList((page) => (this.around.hasPlace() ? this.getPage(page) : EMPTY), {
    fillsPage: true,
  });
  protected readonly rows = computed(() => rowsOf(this.list.rows(), this.config()));
  protected readonly hasNothing = computed(
    () => this.list.ended() && !this.list.rows().some(({ dishes }) => dishes.length),
  );
  protected readonly pull = pullToRefresh((event) => this.load(event));

  constructor() {
    fromEvent(window, 'resize')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.fit());
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationStart && isFeed(this.router.url)) this.videoEventService.publishPostPause();
    });
  }

  protected rowHeight(): number {
    const { product_per_row, product_per_video } = this.config();
    return this.browserService.getProductVideoGridHeight(product_per_row, product_per_video);
  }

  protected cellsOf = (count: number) => Array.from({ length: count }, (_, cell) => cell);

  protected load(event?: Event): Promise<void> {
    if (!this.filters.etcOptions().length) this.getOptions();
    return this.list.restart(event);
  }

  protected async presentMenuCategories(): Promise<void> {
    const { lat, lng } = this.around.place() ?? {};
    if (!lat || !lng) return;
    void this.soundService.playSelection();
    try {
      const kinds = await this.findingCategories.run(() =>
        firstValueFrom(this.menuCategoryService.getRadiusMenuCategories(lat, lng)),
      );
      if (this.findingCategories.isLeft()) return;
      const options = kinds.map(({ id, name }) => ({ value: String(id), label: name }));
      const filterMenuId = await chooseMenuCategory(this.modals, '메뉴 카테고리', options);
      if (filterMenuId) await this.router.navigate(['/menu-products'], { queryParams: { filterMenuId } });
    } catch {
      // The user has seen the error.
    }
  }

  private show(): void {
    if (!this.around.hasPlace()) return;
    void this.list.restart();
    this.getOptions();
  }

  /** A window that has grown or shrunk has other columns. */
  private fit(): void {
    const usual = this.browserService.getDefaultGridConfig(this.shell.width);
    if (usual.product_per_row === this.usual.product_per_row) return;
    this.usual = usual;
    this.config.set(usual);
  }

  private getOptions(): void {
    const { filters } = this;
    this.optionsRequest.run(this.pickPageService.getOptions({ sort_num: filters.sortColumn() })).subscribe({
      next: (options) => {
        filters.sortColumnOptions.set(options.sort_column_options ?? []);
        filters.deliveryPrice.options.set(options.product_filter_delivery_price_options ?? []);
        filters.rate.options.set(options.product_filter_rate_options ?? []);
        filters.limitPrice.options.set(options.product_filter_limit_price_options ?? []);
        filters.offer(options.product_filter_etc_options ?? []);
      },
      error: () => {},
    });
  }

  private getPage(page: number): Observable<Paged<PickPage>> {
    const { filters } = this;
    const params = {
      page: String(page),
      width: this.shell.width,
      query_type: 'simple',
      sort_column: filters.sortColumn(),
      product_filter_delivery_price: filters.deliveryPrice.value(),
      product_filter_rate: filters.rate.value(),
      product_filter_limit_price: filters.limitPrice.value(),
      product_filter_etc: filters.etc(),
    };
    return this.pickPageService.getIndex(params).pipe(
      tap(({ config, product_row_page_size }) => {
        this.config.set(config && isSound(config) ? config : this.usual);
        this.placeholders.set(product_row_page_size);
      }),
      map(({ product_page_data: products, video_page_data: videos }) => ({
        data: [
          {
            dishes: products.data.map((record): PickCell => ({ kind: 'product', record })),
            films: (videos?.data ?? []).map((record): PickCell => ({
              kind: 'video',
              record,
              isFirst: Math.random() < 0.5,
            })),
          },
        ],
        total: products.has_next_page || videos?.has_next_page ? Infinity : 0,
      })),
    );
  }
}
