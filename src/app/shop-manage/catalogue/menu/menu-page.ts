import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  OnInit,
  computed,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, ParamMap, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline, barcodeOutline } from 'ionicons/icons';
import { distinctUntilChanged, from, merge, skip } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { DateToTimePipe } from '@/core/format/date-to-time';
import { Icon } from '@/core/icon';
import { ProductService } from '@/core/market/product-service';
import { ShopService } from '@/core/market/shop-service';
import { Id } from '@/core/records/common';
import { Product, ProductCategory } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';
import { Auth } from '@/core/user/auth';
import { Shell } from '@/platform/shell';
import { CardList } from '@/shared/lists/card-list';
import { Empty } from '@/shared/lists/empty';
import { ListState } from '@/shared/lists/list-state';
import { isWritten } from '@/shared/once/is-written';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { leaving } from '@/shared/once/way-back';
import { BarcodeService } from '@/shared/outside/barcode-service';
import { OfficeHeader } from '@/shared/page/office-header';

import { recordSaving } from '../records/record-saving';
import { keptProducts } from './kept-products';
import { ProductCategoryEventService } from './product-category-event-service';
import { ProductCategoryService } from './product-category-service';
import { ProductSaveItem } from './product-save-item';

/** All categories together. */
const all = '0';

const isSameSearch = (a: ParamMap, b: ParamMap) =>
  ['categoryId', 'searchText'].every((name) => a.get(name) === b.get(name));

/** A shop's menu in its owner's hands, a category at a time. */
@Component({
  selector: 'app-products',
  imports: [
    CardList,
    DateToTimePipe,
    Empty,
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    IonSearchbar,
    IonToolbar,
    ListState,
    OfficeHeader,
    ProductSaveItem,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './menu-page.html',
  styleUrl: './menu-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly barcodeService = inject(BarcodeService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly isLeft = leaving();
  private readonly productCategoryService = inject(ProductCategoryService);
  private readonly productService = inject(ProductService);
  private readonly router = inject(Router);
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  protected readonly icons = { addOutline, barcodeOutline };

  private readonly route = inject(ActivatedRoute);
  private readonly shopId = this.route.snapshot.paramMap.get('shop_id')!;
  protected readonly home = `/shop-manage/shops/${this.shopId}`;
  protected readonly canScan = inject(Shell).isNative;
  protected readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });

  protected readonly noCategory = {
    title: '먼저 카테고리를 등록해주세요',
    button_text: '카테고리등록하기',
    button_link: `${this.home}/product-categories/new`,
  };

  protected readonly categoryId = signal<Id>(all);
  protected readonly searchText = signal('');
  /** The search text of the shown list, also for its further pages. */
  protected readonly searched = signal('');
  protected readonly productCategorySegmentId = signal<Id>(all);
  protected readonly productCategories = signal<ProductCategory[] | undefined>(undefined);
  protected readonly currentProductCategory = computed(() =>
    this.productCategories()?.find(({ id }) => sameId(id, this.categoryId())),
  );

  protected readonly products = pagedList<Product>(
    (page) => {
      // "Try again" and a pull also bring the categories that didn't come.
      if (!this.productCategories() && !this.categoriesLoading()) this.getProductCategories();
      return this.productService.getShopSimpleProductPage(this.shopId, {
        search_text: this.searched(),
        category_id: this.categoryId(),
        page,
      });
    },
    { fillsPage: true },
  );
  protected readonly deleteConfirm = keptProducts(this.products);
  protected readonly categoriesLoading = signal(false);
  private readonly refreshing = signal(false);
  protected readonly loading = computed(() => this.products.waiting() || this.refreshing() || this.categoriesLoading());
  private readonly saving = recordSaving();

  protected readonly doRefresh = pullToRefresh(async (event) => {
    this.refreshing.set(true);
    await this.products.refresh(event);
    this.refreshing.set(false);
  });

  constructor() {
    const events = inject(ProductCategoryEventService);
    merge(events.getProductCategoryAddedObservable(), events.getProductCategoryUpdatedObservable())
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.getProductCategories());
    // "Back" leads through earlier searches, which are kept in the address. From a dish it leads to the list as it was.
    this.route.queryParamMap
      .pipe(distinctUntilChanged(isSameSearch), skip(1), takeUntilDestroyed())
      .subscribe((query) => {
        if (this.router.currentNavigation()?.trigger === 'popstate') this.readAddress(query);
      });
  }

  ngOnInit(): void {
    this.getProductCategories();
    this.readAddress(this.route.snapshot.queryParamMap);
  }

  private readAddress(query: ParamMap): void {
    this.categoryId.set(query.get('categoryId') ?? all);
    this.searchText.set(query.get('searchText') ?? '');
    this.showInBar(this.categoryId());
    void this.load();
  }

  private load(): Promise<void> {
    this.searched.set(this.searchText());
    return this.products.restart();
  }

  private getProductCategories(): void {
    this.categoriesLoading.set(true);
    const categories = this.shopService.getProductCategoriesUpdate(this.shopId);
    categories.pipe(takeUntilDestroyed(this.destroyRef)).subscribe({
      next: (list) => {
        this.productCategories.set(list);
        this.categoriesLoading.set(false);
        this.showInBar(this.categoryId());
      },
      error: () => this.categoriesLoading.set(false),
    });
  }

  private showInBar(id: Id): void {
    this.productCategorySegmentId.set(id);
    this.later(500, () => {
      const button = this.screen.querySelector(`#product-save-segment-${Number(id)}`);
      button?.scrollIntoView({ behavior: 'smooth', block: 'center', inline: 'center' });
    });
  }

  protected changeCategory(id: Id): void {
    if (sameId(id, this.categoryId())) return;
    void this.soundService.playSelection();
    this.navigate({ categoryId: id }, true);
    this.categoryId.set(id);
    this.showInBar(id);
    void this.load();
  }

  protected searchBar(event: Event): void {
    if (!isWritten(event)) return;
    (event.target as HTMLElement).blur();
    this.search();
  }

  protected cancelSearch(): void {
    this.searchText.set('');
    void this.load();
  }

  private search(replaceUrl = false): void {
    this.navigate({ searchText: this.searchText(), categoryId: this.categoryId() }, replaceUrl);
    void this.load();
  }

  protected productDisplay(isOn: boolean): void {
    void this.saving.send(
      () => this.productCategoryService.productDisplay(this.categoryId(), isOn),
      ({ products }) => {
        this.products.rows.set(products);
        void this.toastService.successTopToast(
          isOn ? '카테고리내 메뉴전체가 판매중으로 설정되었습니다' : '카테고리내 메뉴전체가 준비중으로 설정되었습니다',
        );
      },
    );
  }

  protected deleteCategory(): void {
    void this.alertService.confirm('카테고리를 삭제하시겠습니까?', () => {
      void this.saving.send(
        () => this.productCategoryService.delete(this.categoryId()),
        () => {
          this.categoryId.set(all);
          this.getProductCategories();
          // Replaces the address, so that "back" doesn't lead to the deleted category.
          this.search(true);
        },
      );
    });
  }

  protected async scanBarcode(): Promise<void> {
    const scan = await this.barcodeService.scanBarcode();
    if (!scan.text || scan.cancelled) return;
    this.searchText.set(scan.text);
    await this.load();
    // Somebody may have looked for something else meanwhile, or have left.
    if (this.products.failed() || this.searched() !== scan.text || this.isLeft()) return;
    const [found] = this.products.rows();
    if (!found) return void this.offerNew(scan.text);
    this.productCategorySegmentId.set(found.category_id!);
    void this.router.navigate(['/shop-manage/shops', found.shop_id, 'products', found.id]);
  }

  private offerNew(sku: string): void {
    const place = sameId(this.categoryId(), all) ? [] : ['category', this.categoryId()];
    const open = () => void this.router.navigate([this.home, 'products', 'new', ...place], { queryParams: { sku } });
    void this.alertService.confirm('상품을 찾을 수 없습니다', open, '해당 바코드를 사용하여 신규 등록하시겠습니까?');
  }

  /** Who has left while a category was being deleted stays where they are. */
  private navigate(queryParams: Record<string, Id>, replaceUrl = false): void {
    if (!this.isLeft()) void this.router.navigate([this.home, 'products'], { queryParams, replaceUrl });
  }

  private later(ms: number, act: () => void): void {
    const timer = setTimeout(act, ms);
    this.destroyRef.onDestroy(() => clearTimeout(timer));
  }
}
