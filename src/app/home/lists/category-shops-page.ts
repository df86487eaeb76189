import { ChangeDetectionStrategy, Component, OnInit, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, ParamMap, Router, RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { giftOutline, informationCircleOutline, mapOutline, searchOutline } from 'ionicons/icons';
import { EMPTY, Observable, finalize, map } from 'rxjs';

import { Icon } from '@/core/icon';
import { LalamoveEventService } from '@/core/market/lalamove-event-service';
import { ShopCategoryStorage } from '@/core/market/shop-category-storage';
import { QuotationStorage } from '@/core/market/quotation-storage';
import { LocationEventService } from '@/core/events/location-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ShopService } from '@/core/market/shop-service';
import { Paged } from '@/core/records/common';
import { CourierQuotation } from '@/core/records/courier-quotation';
import { ShopCategory } from '@/core/records/home';
import { sameId } from '@/core/records/same-id';
import { ShopListItem } from '@/core/records/shop-list-item';
import { SettingStorage } from '@/core/storage/setting-storage';
import { UserService } from '@/core/user/user-service';
import { FirstPlace } from '@/location/first-place';
import { ShopEmpty } from '@/location/shop-empty';
import { Shell } from '@/platform/shell';
import { HeaderCart } from '@/shared/cart/header-cart';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { askedAgain } from '@/shared/once/asked-again';
import { PagedList, pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PopoverService } from '@/shared/popovers/popover-service';
import { ReplaceLineBreakPipe } from '@/shared/text/plain-text';

import { CategoryShopsService } from './category-shops-service';
import { Choice } from './choice-list';
import { FilterBar } from './filter-bar';
import { ListFilters, noMatch } from './list-filters';
import { ClassHeader, ShopEntry, groupByClass, isHeader } from './shop-classes';
import { ShopItem, shopRowHeight } from './shop-item';

interface ShopPage extends Paged<ShopListItem> {
  query_type?: string;
  has_next_page?: boolean;
}

const usualSorts: Choice[] = [
  { value: 'delivery_time', label: '배달 빠른 순' },
  { value: 'delivery_price', label: '배달비 낮은 순' },
  { value: 'sort_num', label: '기본순' },
  { value: 'order', label: '주문 많은 순' },
  { value: 'rate', label: '별점 높은 순' },
  { value: 'distance', label: '가까운 순' },
  { value: 'like', label: '찜 많은 순' },
];

const classHeadingHeight = 56;

/** The shops around the customer, one category at a time. */
@Component({
  selector: 'app-category-shops',
  imports: [
    Empty,
    FilterBar,
    HeaderCart,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonRefresher,
    IonRefresherContent,
    IonTitle,
    IonToolbar,
    ListSkeleton,
    ReplaceLineBreakPipe,
    RouterLink,
    ShopEmpty,
    ShopItem,
    TranslatePipe,
    VirtualRows,
  ],
  templateUrl: './category-shops-page.html',
  styleUrl: './category-shops-page.scss',
  host: { '[style.--class-heading.px]': 'classHeadingHeight' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CategoryShopsPage implements OnInit {
  private readonly categoryShopsService = inject(CategoryShopsService);
  private readonly locationEventService = inject(LocationEventService);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly popoverService = inject(PopoverService);
  private readonly router = inject(Router);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shell = inject(Shell);
  private readonly shopCategoryStorage = inject(ShopCategoryStorage);
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);
  private readonly userService = inject(UserService);
  private readonly quotationStorage = inject(QuotationStorage);
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  protected readonly icons = { giftOutline, informationCircleOutline, mapOutline, searchOutline };
  protected readonly classHeadingHeight = classHeadingHeight;

  protected readonly shopCategoryId = signal('0');
  protected readonly shopCategories = signal<ShopCategory[]>([]);
  protected readonly categoryName = computed(
    () => this.shopCategories().find((category) => this.isCurrent(category))?.name ?? '',
  );
  protected readonly indexLoading = signal(true);
  protected readonly isTest = signal(false);
  protected readonly isPlaceless = signal(false);
  protected readonly isLocating = this.locationEventService.isLocating;
  private filterIsOrder = false;

  protected readonly filters = new ListFilters(usualSorts);
  protected readonly shopFilterIsEvent = signal(false);
  protected readonly noMatch = noMatch;
  protected readonly isNarrowed = computed(() => this.filters.isNarrowed() || this.shopFilterIsEvent());
  protected readonly isSortFilter = computed(() => this.filters.isSet() || this.shopFilterIsEvent());

  protected readonly list: PagedList<ShopListItem> = pagedList(
    (page) => (this.isPlaceless() ? EMPTY : this.getShops(page)),
    { fillsPage: true },
  );
  protected readonly doRefresh = pullToRefresh((event) => this.load(event));

  /** What the courier asks, by shop. */
  private readonly courierPrices = signal<Record<string, string>>({});
  protected readonly entries = computed<ShopEntry[]>(() => {
    const prices = this.courierPrices();
    const shops = this.list.rows().map((shop) => {
      const price = shop.delivery_type === 'lalamove' && prices[shop.id!];
      return price ? { ...shop, delivery_type_label: price } : shop;
    });
    return this.isSortFilter() ? shops : groupByClass(shops);
  });
  private readonly rowHeight = shopRowHeight();
  protected readonly isHeading = isHeader;
  protected readonly heightOf = (entry: ShopEntry) => (isHeader(entry) ? classHeadingHeight : this.rowHeight);
  protected readonly asHeader = (entry: ShopEntry): ClassHeader | undefined => (isHeader(entry) ? entry : undefined);
  private firstInSight = 0;

  constructor() {
    inject(FirstPlace).findAtOnce();
    askedAgain((query) => void this.read(query).then(() => this.list.restart()));
    this.locationEventService
      .getAddressChangedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.isPlaceless.set(false);
        void this.list.restart();
      });
    inject(LalamoveEventService)
      .getChangeQuotationObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((quotation) => this.takePrices([quotation]));
    effect(() => {
      const id = `shop-segment-${this.shopCategoryId()}`;
      if (this.shopCategories().length) {
        setTimeout(() => document.getElementById(id)?.scrollIntoView({ inline: 'center', block: 'nearest' }));
      }
    });
  }

  async ngOnInit(): Promise<void> {
    this.getIndex();
    await this.read(this.query);
    const place = await this.userService.getOrderShip();
    if (place?.lat && place.lng) void this.list.refresh();
    else this.isPlaceless.set(true);
    this.isTest.set(await this.settingStorage.getIsTest());
  }

  private async read(query: ParamMap): Promise<void> {
    this.shopCategoryId.set(query.get('shop_category_id') || '0');
    const asked = query.get('filter_is_order');
    this.filterIsOrder = asked ? asked === 'true' : !!(await this.settingStorage.getFilterIsOrder());
  }

  protected isCurrent({ id }: ShopCategory): boolean {
    return sameId(id, this.shopCategoryId());
  }

  protected changeCategory({ id }: ShopCategory): void {
    if (sameId(id, this.shopCategoryId())) return;
    void this.router.navigate(['/category-shops'], { queryParams: { shop_category_id: id }, replaceUrl: true });
    void this.soundService.playSelection();
    this.shopCategoryId.set(String(id));
    void this.list.restart();
  }

  protected load(event?: Event): Promise<void> {
    if (!this.shopCategories().length) this.getIndex();
    return this.list.refresh(event);
  }

  protected reset(): void {
    this.filters.reset();
    this.shopFilterIsEvent.set(false);
    void this.list.restart();
  }

  protected toggleEvent(): void {
    if (!this.shopFilterIsEvent()) void this.soundService.playSelection();
    this.shopFilterIsEvent.update((isOn) => !isOn);
    void this.list.restart();
  }

  protected explainPremium(event: Event): void {
    void this.popoverService.openHintPopover(event, '프리미엄 상품을 구매한 업소가 표시되는 영역입니다');
  }

  protected logIndexChange(index: number): void {
    this.firstInSight = index;
  }

  /** The map shows the shops that were on the screen. */
  protected gotoServiceMap(): void {
    const count = Math.floor(this.shell.height / 130) || 6;
    const from = this.firstInSight ? this.firstInSight + 1 : 0;
    const filterShopIds = this.entries()
      .slice(from, this.firstInSight + count)
      .flatMap((entry) => (isHeader(entry) ? [] : [entry.id]))
      .join(',');
    void this.router.navigate([this.shell.isNative ? '/service-map/native' : '/service-map/web'], {
      queryParams: { filterCategoryId: this.shopCategoryId(), filterShopIds },
    });
  }

  private getIndex(): void {
    this.indexLoading.set(true);
    const answer = this.categoryShopsService.getIndex().pipe(finalize(() => this.indexLoading.set(false)));
    answer.subscribe({
      next: (index) => {
        this.shopCategories.set(index.shop_categories ?? []);
        void this.shopCategoryStorage.setShopCategories(index.shop_categories ?? []);
        this.filters.sortColumnOptions.set(index.sort_column_options ?? []);
        this.filters.deliveryPrice.options.set(index.shop_filter_delivery_price_options ?? []);
        this.filters.rate.options.set(index.shop_filter_rate_options ?? []);
        this.filters.limitPrice.options.set(index.shop_filter_limit_price_options ?? []);
        this.filters.offer(index.shop_filter_etc_options ?? []);
      },
      error: () => {},
    });
  }

  private getShops(page: number): Observable<Paged<ShopListItem>> {
    const params = {
      page: String(page),
      query_type: 'simple',
      shop_category_id: this.shopCategoryId(),
      filter_is_order: String(this.filterIsOrder),
      filter_limit_price: '',
      filter_payment_methods: '',
      shop_filter_delivery_price: this.filters.deliveryPrice.value(),
      shop_filter_rate: this.filters.rate.value(),
      shop_filter_limit_price: this.filters.limitPrice.value(),
      shop_filter_is_event: String(this.shopFilterIsEvent()),
      shop_filter_etc: this.filters.etc(),
      sort_column: this.filters.sortColumn(),
    };
    return this.shopService.getRadiusShopsV4(params).pipe(
      map((answer) => {
        const { data, total, query_type, has_next_page } = answer as ShopPage;
        const held = page === 1 ? 0 : this.list.rows().length;
        // A simple query doesn't count: it only knows whether there is more.
        const hasMore = query_type === 'simple' ? !!has_next_page : total > held + data.length;
        void this.quotationStorage.getFilterLalamoveQuotations().then((quotations) => this.takePrices(quotations));
        return { data, total: hasMore ? Infinity : held + data.length };
      }),
    );
  }

  private takePrices(quotations: CourierQuotation[]): void {
    const prices = quotations
      .filter(({ delivery_price, currency }) => (delivery_price ?? 0) > 0 && currency)
      .map(({ shop_id, delivery_price, currency }): [string, string] => [
        String(shop_id),
        this.mycurrency.transform(delivery_price, currency) ?? '',
      ]);
    if (prices.length) this.courierPrices.update((known) => ({ ...known, ...Object.fromEntries(prices) }));
  }
}
