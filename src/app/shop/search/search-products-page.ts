import { ChangeDetectionStrategy, Component, OnInit, computed, effect, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute, ParamMap, Router } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { gridOutline, listOutline, menuOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { ShopService } from '@/core/market/shop-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Product, ProductCategory } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { ProductListType, SettingStorage } from '@/core/storage/setting-storage';
import { Shell } from '@/platform/shell';
import { ElasticSearchService } from '@/search/elastic-search-service';
import { foundList } from '@/search/found-list';
import { indexSuggestions } from '@/search/index-suggestions';
import { SearchBox } from '@/search/search-box';
import { SearchField } from '@/search/search-field';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ListState } from '@/shared/lists/list-state';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { askedAgain } from '@/shared/once/asked-again';
import { Newest } from '@/shared/once/newest';
import { pullToRefresh } from '@/shared/once/pull';
import { BackToTop } from '@/shared/page/back-to-top';
import { gridList } from '@/shop/menu/grid-list';
import { ProductCartHeader, headerHeight } from '@/shop/menu/product-cart-header';
import { ProductCartItem } from '@/shop/menu/product-cart-item';
import { ProductGrid } from '@/shop/menu/product-grid';
import { openShopProductCategories } from '@/shop/more/open-shop-product-categories';
import { afterOffice } from '@/shop/page/after-office';
import { ShopFooter } from '@/shop/page/shop-footer';
import { ShopScrollProducts } from '@/shop/page/shop-scroll-products';

import { MenuRow, isHeading, menuRows } from './menu-rows';

type FieldShop = Partial<Shop> & { is_product_grid_list?: boolean };
type Category = ProductCategory & { product_list_type?: ProductListType };

/** Stands for all parts of the menu. */
const all = '0';
const rowHeight = 100;

/** What a shop sells, by word and by part of its menu. */
@Component({
  selector: 'app-search-products',
  imports: [
    BackToTop,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    ListSkeleton,
    ListState,
    ProductCartHeader,
    ProductCartItem,
    ProductGrid,
    SearchBox,
    SearchField,
    ShopFooter,
    ShopScrollProducts,
    TranslatePipe,
    VirtualRows,
  ],
  templateUrl: './search-products-page.html',
  styleUrl: './search-products-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchProductsPage implements OnInit {
  private readonly elasticSearchService = inject(ElasticSearchService);
  private readonly loadingService = inject(LoadingService);
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shell = inject(Shell);
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);
  private readonly translate = inject(TranslateService);
  private readonly route = inject(ActivatedRoute).snapshot;
  protected readonly icons = { gridOutline, listOutline, menuOutline };
  private readonly content = viewChild.required(IonContent);
  private readonly field = viewChild.required(SearchField);

  protected readonly id = this.route.paramMap.get('id')!;
  protected readonly searchText = signal('');
  protected readonly categoryId = signal<Id>(all);
  private waitsForWords = false;
  protected readonly locale = this.translate.getCurrentLang() ?? 'ko';
  protected readonly isTest = signal(false);

  /** Undefined while they load. */
  protected readonly productCategories = signal<Category[] | undefined>(undefined);
  private readonly shop = signal<FieldShop>({});
  /** For the cart bar. */
  protected readonly cartShop = computed(() => ({ is_order: true, ...this.shop(), id: this.id, is_delivery: true }));

  protected readonly products = {
    ...foundList(
      (search_text) => {
        const params = {
          search_text,
          category_id: String(this.categoryId()),
          filter_is_order: false,
          width: this.shell.width,
        };
        return (page) =>
          this.shopService
            .getShopProductSearchV2(this.id, { ...params, page })
            // Headings come from the categories: counted among the products, they would end the list too early.
            .pipe(map((answer) => ({ ...answer, data: answer.data.filter((row) => !row.is_header) })));
      },
      (request) => gridList(request),
    ),
    /** "Try again" also brings what else is missing of the page. */
    restart: () => this.start(),
  };
  /** During a search the old rows stay, under an overlay. For another part of the menu a skeleton shows. */
  private readonly isCovered = signal(false);
  protected readonly waits = computed(
    () => (this.products.searching() && !this.isCovered()) || !this.productCategories() || this.products.waiting(),
  );
  private readonly recentRequest = new Newest();
  protected readonly recentProducts = signal<Product[]>([]);

  private readonly isWhole = computed(() => this.isAll() && !this.products.text());
  protected readonly isAll = computed(() => sameId(this.categoryId(), all));
  protected readonly rows = computed((): MenuRow[] =>
    menuRows(this.products.rows(), this.isWhole() ? this.productCategories() : undefined),
  );
  protected readonly heightOf = (row: MenuRow) => (isHeading(row) ? headerHeight(row.category) : rowHeight);
  protected readonly isHeading = isHeading;

  protected readonly selectProductListType = signal<ProductListType>(null);
  protected readonly isGrid = computed(() => {
    if (this.isWhole()) return false;
    const category = this.productCategories()?.find(({ id }) => sameId(id, this.categoryId()));
    const type = this.selectProductListType() ?? category?.product_list_type;
    return this.shop().is_product_grid_list ? type !== 'list' : type === 'grid';
  });

  protected readonly count = computed(() => {
    const total = this.products.total();
    // The Korean table holds each text as it stands in the code, so it has no place for the number.
    return this.locale === 'ko' ? `총 ${total}개 상품` : this.say('총 total개 상품', { total });
  });
  protected readonly none = computed(() => {
    const word = this.products.text();
    const gap = this.locale === 'ko' ? '' : ' ';
    return { title: word ? `'${word}'${gap}${this.say('로 검색 된 메뉴가 없습니다')}` : '메뉴정보가 없어요' };
  });

  protected readonly words = indexSuggestions({ once: true });
  protected readonly pull = pullToRefresh(async (event) => {
    await this.start();
    await (event.target as HTMLIonRefresherElement).complete();
  });

  constructor() {
    this.read(this.route.queryParamMap);
    askedAgain((query) => {
      this.read(query);
      this.words.close();
      void this.start();
    });
    afterOffice(() => {
      this.getResentProducts();
      void this.products.reread();
    });
    effect(() => {
      const id = `product-segment-${this.categoryId()}`;
      if (this.productCategories()?.length) {
        setTimeout(() => document.getElementById(id)?.scrollIntoView({ inline: 'center', block: 'nearest' }));
      }
    });
  }

  async ngOnInit(): Promise<void> {
    void this.start();
    this.isTest.set(await this.settingStorage.getIsTest());
    this.selectProductListType.set(await this.settingStorage.getProductListType());
  }

  ionViewDidEnter(): void {
    if (this.waitsForWords) void this.field().focus();
    this.waitsForWords = false;
  }

  /** A word is looked for in the whole menu. */
  protected async search(text: string): Promise<void> {
    this.searchText.set(text);
    this.categoryId.set(all);
    const cover = this.loadingService.presentCleanLoading();
    this.isCovered.set(true);
    await this.renavigate();
    this.isCovered.set(false);
    void cover.then((shown) => shown.dismiss());
  }

  protected changeCategory(id: Id = all): void {
    if (sameId(id, this.categoryId())) return;
    if (!sameId(id, all)) this.searchText.set('');
    this.moveTo(id);
  }

  protected async openCategories(): Promise<void> {
    void this.soundService.playSelection();
    const { data, role } = await openShopProductCategories(this.modals, this.id);
    if (role !== 'select' || sameId(data?.product_category_id, this.categoryId())) return;
    // The word is kept when somebody goes from the whole menu into a part.
    if (!this.isAll()) this.searchText.set('');
    this.moveTo(data?.product_category_id ?? all);
  }

  protected async renavigate(): Promise<void> {
    const queryParams = { searchText: this.searchText(), categoryId: this.categoryId() };
    await this.router.navigate(['/shops', this.id, 'search-products'], { queryParams, replaceUrl: true });
    this.words.close();
    if (!this.searchText()) this.getResentProducts();
    await this.load();
  }

  private read(query: ParamMap): void {
    this.searchText.set(query.get('searchText') ?? '');
    this.categoryId.set(query.get('categoryId') || all);
    this.waitsForWords = query.get('focus') === 'searchBar';
  }

  private moveTo(id: Id): void {
    void this.soundService.playSelection();
    this.categoryId.set(id);
    void this.renavigate();
  }

  /** Asks for the list, and for what else isn't here yet. */
  private async start(): Promise<void> {
    if (!this.productCategories()?.length) this.getShop();
    this.getResentProducts();
    await this.load();
  }

  private getShop(): void {
    this.words.setUp(this.elasticSearchService.getAutocompleteShopProducts(this.id));
    const fields = 'id,limit_price,currency,is_order,on_pre_order,is_product_grid_list';
    this.shopService.getFieldShop(this.id, fields).subscribe({
      next: (shop) => this.shop.set(shop ?? {}),
      error: () => {},
    });
    this.shopService.getProductCategoriesDisplay(this.id).subscribe({
      next: (categories) => this.productCategories.set(categories ?? []),
      error: () => this.productCategories.set([]),
    });
  }

  private async load(): Promise<void> {
    await this.products.search(this.searchText());
    await this.content().scrollToTop();
  }

  private getResentProducts(): void {
    const params = { category_id: String(this.categoryId()), search_text: this.searchText(), width: this.shell.width };
    this.recentRequest.run(this.shopService.getResentProducts(this.id, params)).subscribe({
      next: (products) => this.recentProducts.set(products ?? []),
      error: () => {},
    });
  }

  private say = (key: string, params?: object) => this.translate.instant(key, params) as string;
}
