import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { chevronForwardOutline, searchOutline, shareOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { environment } from '@/core/environment';
import { LocationEventService } from '@/core/events/location-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { Product } from '@/core/records/product';
import { ShopListItem } from '@/core/records/shop-list-item';
import { OrderShip } from '@/core/records/user';
import { SettingStorage } from '@/core/storage/setting-storage';
import { UserService } from '@/core/user/user-service';
import { noMatch } from '@/home/lists/list-filters';
import { ShopItem, shopRowHeight } from '@/home/lists/shop-item';
import { Shell } from '@/platform/shell';
import { ElasticSearchService } from '@/search/elastic-search-service';
import { FoundList, foundList } from '@/search/found-list';
import { indexSuggestions } from '@/search/index-suggestions';
import { SearchBox } from '@/search/search-box';
import { SearchField } from '@/search/search-field';
import { SearchResult, SearchService } from '@/search/search-service';
import { SearchStorage } from '@/search/search-storage';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { askedAgain } from '@/shared/once/asked-again';
import { Newest } from '@/shared/once/newest';
import { pageTop } from '@/shared/once/page-top';
import { SocialSharingService } from '@/shared/share/social-sharing-service';
import { ProductItem, productItemHeight } from '@/shop/product/product-item';

import { ProductFilterBar } from './product-filter-bar';
import { ProductFilters } from './product-filters';

interface Segment {
  value: string;
  label: string;
  /** The text for an empty result. */
  none: string;
  list: FoundList<unknown>;
  filters?: ProductFilters;
  industry?: string;
}

/** What a text finds around the delivery address: some of everything, or all dishes, goods or shops. */
@Component({
  selector: 'app-search',
  imports: [
    Empty,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonToolbar,
    ListSkeleton,
    ProductFilterBar,
    ProductItem,
    SearchBox,
    SearchField,
    ShopItem,
    TranslatePipe,
    VirtualRows,
  ],
  templateUrl: './search-page.html',
  styleUrl: './search-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchPage implements OnInit {
  private readonly elasticSearchService = inject(ElasticSearchService);
  private readonly router = inject(Router);
  private readonly searchService = inject(SearchService);
  private readonly searchStorage = inject(SearchStorage);
  private readonly settingStorage = inject(SettingStorage);
  private readonly socialSharingService = inject(SocialSharingService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  protected readonly icons = { chevronForwardOutline, searchOutline, shareOutline };
  private readonly content = viewChild.required(IonContent);
  protected readonly isNative = inject(Shell).isNative;

  protected readonly searchText = signal(this.query.get('searchText') ?? '');
  protected readonly asked = signal(this.searchText());
  /** Whoever has emptied the field goes on with what was searched for last. */
  private readonly wanted = computed(() => this.searchText() || this.asked());
  protected readonly searchContent = signal(this.query.get('searchContent') || 'base');
  private searchType = this.query.get('searchType') || '1';
  protected readonly isTest = signal(false);
  private readonly toTop = pageTop();
  /** How far each segment had been scrolled. */
  private readonly places = new Map<string, number>();
  protected readonly shopHeight = shopRowHeight();
  protected readonly productHeight = productItemHeight;
  protected readonly noMatch = noMatch;

  /** Undefined until storage has answered. */
  private readonly orderShip = signal<OrderShip | null | undefined>(undefined);
  private readonly here = computed(() => {
    const { lat, lng } = this.orderShip() ?? {};
    return { lat: Number(lat) || 0, lng: Number(lng) || 0 };
  });
  private readonly hasPlace = computed(() => !!this.here().lat && !!this.here().lng);
  private readonly isLocating = inject(LocationEventService).isLocating;
  protected readonly isPlaceless = computed(
    () => this.orderShip() !== undefined && !this.hasPlace() && !this.isLocating(),
  );

  /** The first results of each kind, which come as one record. Without that record the search has failed. */
  private readonly base = foundList<SearchResult>((text) => {
    const params = this.params(text);
    return (page) =>
      this.searchService.search({ page, ...params }).pipe(map((found) => ({ data: found && [found], total: 1 })));
  });
  private readonly shops = foundList<ShopListItem>((text) => {
    const params = this.params(text);
    return (page) =>
      this.searchService.shops({ page, ...params }).pipe(map(({ shops, total }) => ({ data: shops, total })));
  });
  protected readonly segments: readonly Segment[] = [
    { value: 'base', label: '전체', none: '검색 결과가 없어요', list: this.base },
    { value: 'product', label: '메뉴', none: '검색된 메뉴가 없어요', ...this.products('food') },
    { value: 'mart_product', label: '마트', none: '검색된 마트 상품이 없어요', ...this.products('mart') },
    { value: 'shop', label: '업소', none: '검색된 업소가 없어요', list: this.shops },
  ];
  protected readonly segment = computed(
    () => this.segments.find(({ value }) => value === this.searchContent()) ?? this.segments[0],
  );
  protected readonly loading = computed(
    () => this.segments.some(({ list }) => list.searching()) || (!this.hasPlace() && !this.isPlaceless()),
  );
  private readonly optionsRequest = new Newest();
  protected readonly indexLoading = this.optionsRequest.loading;

  protected readonly shopRows = computed(() => (this.segment().list === this.shops ? this.shops.rows() : []));
  protected readonly productRows = computed(() => {
    const { list, filters } = this.segment();
    const rows = filters ? (list.rows() as Product[]) : [];
    return filters?.filterIsOrder() ? rows.filter((product) => product.is_order) : rows;
  });
  /** The first few of each kind; none when there is nothing at all. */
  protected readonly groups = computed(() => {
    const { product_data, mart_product_data, shop_data } = this.base.rows()[0] ?? {};
    const [, product, mart, shop] = this.segments;
    const groups = [
      { ...product, total: product_data?.total ?? 0, products: product_data?.data ?? [], shops: [] },
      { ...mart, total: mart_product_data?.total ?? 0, products: mart_product_data?.data ?? [], shops: [] },
      { ...shop, total: shop_data?.total ?? 0, products: [], shops: shop_data?.data ?? [] },
    ];
    return groups.some(({ products, shops }) => products.length || shops.length) ? groups : [];
  });
  private readonly held = computed(() => {
    const { list } = this.segment();
    return list === this.base ? this.groups() : list.rows();
  });
  /** Nothing was found for the text in the field; false while another one is being typed. */
  protected readonly isEmpty = computed(() => {
    const { list } = this.segment();
    return list.isLoaded() && !!list.text() && list.text() === this.searchText() && !this.held().length;
  });
  protected readonly hasFailed = computed(() => this.segment().list.failed() && !this.held().length);

  protected readonly words = indexSuggestions({
    once: true,
    mayAsk: () => {
      if (this.isPlaceless()) void this.toastService.warningMiddleToast('검색 위치를 설정해주세요');
      return this.hasPlace();
    },
  });

  constructor() {
    askedAgain((query) => {
      this.searchContent.set(query.get('searchContent') || 'base');
      this.searchType = query.get('searchType') || '1';
      this.begin(query.get('searchText') ?? '');
      this.load();
    });
    inject(LocationEventService)
      .getAddressChangedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => {
        this.forget();
        this.lookAround(place);
      });
  }

  async ngOnInit(): Promise<void> {
    void this.settingStorage.getIsTest().then((isTest) => this.isTest.set(isTest));
    this.lookAround(await this.userService.getOrderShip());
  }

  /** Another text, typed or picked from the suggestions. */
  protected searchNew(text: string): void {
    this.begin(text);
    void this.search();
  }

  protected async choose(value: string): Promise<void> {
    const scroller = await this.content().getScrollElement();
    this.places.set(this.searchContent(), scroller.scrollTop);
    this.searchContent.set(value);
    const place = this.segment().list.isLoaded() ? this.places.get(value) : 0;
    setTimeout(() => scroller.scrollTo({ top: place ?? 0 }));
    this.loadOptions();
    void this.search();
  }

  /** All results of one kind, for the text that was searched and not the one being typed. */
  protected more(segment: Segment): void {
    this.searchText.set(this.base.text());
    segment.list.forget();
    void this.choose(segment.value);
  }

  protected filter(): void {
    this.segment().list.forget();
    void this.search();
  }

  protected async search(): Promise<void> {
    this.searchText.set(this.wanted());
    const { searchType } = this;
    const queryParams = { searchText: this.searchText(), searchContent: this.searchContent(), searchType };
    await this.router.navigate(['/search'], { queryParams, replaceUrl: true });
    this.load();
  }

  protected share(): void {
    const names = [...this.productRows(), ...this.shopRows()].map(({ name }) => name);
    const { appName } = environment;
    const text = this.searchText();
    void this.socialSharingService.share(
      names.length ? `${names.join(',')}...` : '',
      this.translate.instant('appName의 "searchText"의 검색 결과 입니다', { appName, searchText: text }) as string,
      undefined,
      `/search?searchText=${encodeURIComponent(text)}`,
    );
  }

  private lookAround(place: OrderShip | null): void {
    this.orderShip.set(place);
    this.words.setUp(this.elasticSearchService.getAutocomplete({ ...this.here(), search_text: this.searchText() }));
    this.loadOptions();
    this.load();
  }

  private begin(text: string): void {
    this.searchText.set(text);
    this.asked.set(text);
    this.words.close();
    this.segment().filters?.reset();
    this.forget();
    this.loadOptions();
  }

  private load(): void {
    const { list } = this.segment();
    const text = this.wanted();
    if (list.isLoaded() || !text) return;
    this.asked.set(text);
    if (!this.hasPlace()) return;
    void this.toTop();
    void list.search(text);
    void this.searchStorage.saveSearchWords(text);
  }

  protected loadOptions(): void {
    const { list, filters, industry } = this.segment();
    if (!filters || list.isLoaded()) return;
    const params = { ...this.here(), search_text: this.wanted(), industry: industry! };
    this.optionsRequest.run(this.searchService.getSearchFilterOptions(params)).subscribe({
      next: (options) => filters.take(options),
      error: () => {},
    });
  }

  private forget(): void {
    this.segments.forEach(({ list }) => list.forget());
  }

  private params(text: string) {
    const { lat, lng } = this.here();
    return { lat: String(lat), lng: String(lng), search_text: text, search_type: this.searchType };
  }

  private products(industry: 'food' | 'mart') {
    const filters = new ProductFilters();
    const list = foundList<Product>((text) => {
      const params = { ...this.params(text), industry, ...filters.params() };
      return (page) =>
        this.searchService
          .productsV2({ page, ...params })
          .pipe(map(({ products, total }) => ({ data: products, total })));
    });
    return { industry, filters, list };
  }
}
