import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormControl } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';

import { ShopEventService } from '@/core/events/shop-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ShopService } from '@/core/market/shop-service';
import { AppOrder, AppProduct, ShopBanner } from '@/core/records/app-order';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { ListState } from '@/shared/lists/list-state';
import { keep, kept } from '@/shared/once/kept';
import { Newest } from '@/shared/once/newest';
import { OfficeHeader } from '@/shared/page/office-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';
import { SafePipe } from '@/shared/text/safe';
import { SelectField } from '@/shop-manage/catalogue/fields/select-field';
import { recordSaving } from '@/shop-manage/catalogue/records/record-saving';

import { AppOrderService } from './app-order-service';
import { BannerChoice } from './banner-choice';
import { choices } from './choices';
import { offeredProducts } from './offered-products';

type Category = AppProduct['category'];

/** Where a shop buys advertising. */
@Component({
  selector: 'app-app-products',
  imports: [
    BannerChoice,
    DateToDayPipe,
    IonContent,
    IonProgressBar,
    ListState,
    MycurrencyPipe,
    OfficeHeader,
    SafePipe,
    SelectField,
    TranslatePipe,
  ],
  templateUrl: './app-products-page.html',
  styleUrl: './app-products-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppProductsPage {
  private readonly alertService = inject(AlertService);
  private readonly appOrderService = inject(AppOrderService);
  private readonly router = inject(Router);
  private readonly shopEvents = inject(ShopEventService);
  private readonly shopService = inject(ShopService);
  private readonly toastService = inject(ToastService);

  protected readonly shopId = new FormControl<Id>(
    kept<Id>('shopId') ?? inject(ActivatedRoute).snapshot.queryParamMap.get('selected_shop_id') ?? '',
  );
  private readonly chosenId = signal(this.shopId.value!);
  private readonly shops = signal<Partial<Shop>[] | undefined>(undefined);
  protected readonly shopChoices = computed(() => choices(this.shops(), this.chosenId()));
  protected readonly shop = computed(() => this.shops()?.find(({ id }) => sameId(id, this.chosenId())));

  protected readonly products = offeredProducts(this.chosenId);
  private readonly saving = recordSaving();
  protected readonly buying = this.saving.submitting;

  private readonly banners = signal<ShopBanner[]>([]);
  private readonly bannerRequest = new Newest();
  /** The chosen banners: one for all products of a category. */
  protected readonly bannerIds = signal<Partial<Record<Category, Id>>>({});

  /** "Try again" also loads the shops and banners. */
  protected readonly offer = { ...this.products, restart: () => this.load() };

  constructor() {
    void this.load();
  }

  protected changeShop(id: Id): void {
    if (sameId(id, this.chosenId())) return;
    this.chosenId.set(id);
    // Owners without enough money pay in their bank's app first.
    keep('shopId', id);
    this.bannerIds.set({});
    // The banners of the shop before can't be used for this one.
    this.banners.set([]);
    void this.products.refresh();
    this.loadBanners();
  }

  protected hasBanner({ category }: AppProduct): boolean {
    return category.includes('home') || category === 'order-top';
  }

  protected bannersFor({ category }: AppProduct): ShopBanner[] {
    return this.banners().filter(({ position }) => position === category);
  }

  protected chooseBanner({ category }: AppProduct, id: Id): void {
    this.bannerIds.update((ids) => ({ ...ids, [category]: id }));
  }

  /** Until when the shop already has what it would buy. */
  protected endOf({ category }: AppProduct): string | null | undefined {
    if (category === 'premium') return this.shop()?.premium_end_at_static;
    return category === 'highlight' ? this.shop()?.highlight_end_at_static : undefined;
  }

  protected placeOrderConfirm(product: AppProduct): void {
    const banner_id = this.hasBanner(product) ? this.bannerIds()[product.category] : undefined;
    if (this.hasBanner(product) && !banner_id) {
      void this.toastService.warningMiddleToast('배너를 선택해주세요');
      return;
    }
    if (!this.chosenId()) {
      void this.toastService.warningMiddleToast('구매상점을 선택해주세요');
      return;
    }
    const order = { shop_id: this.chosenId(), shop: this.shop(), product_id: product.id, banner_id };
    void this.alertService.confirm('광고상품을 구매 하시겠습니까?', () => void this.placeOrder(order));
  }

  private placeOrder(order: AppOrder): Promise<void> {
    // The list must be loaded again, even if this gets no answer.
    this.appOrderService.init = true;
    return this.saving.send(
      () => this.appOrderService.add(order),
      ({ id }) => {
        void this.load();
        this.shopEvents.publishShopUpdated({ id: order.shop_id });
        const queryParams = { selected_shop_id: order.shop_id };
        void this.alertService.confirm(
          '구매가 완료되었습니다. 구매 상세페이지로 이동하시겠습니까?',
          () => void this.router.navigate(['/shop-manage/app-orders', id], { queryParams }),
        );
      },
      { list: '/shop-manage/app-orders' },
    );
  }

  private load(): Promise<void> {
    this.loadBanners();
    this.loadShops();
    return this.products.refresh();
  }

  private loadBanners(): void {
    this.bannerRequest.cancel();
    if (!this.chosenId()) return;
    this.bannerRequest
      .run(this.shopService.getShopBanners(this.chosenId()))
      .subscribe({ next: (banners) => this.banners.set(banners), error: () => {} });
  }

  private loadShops(): void {
    this.shopService
      .getMyshops()
      .subscribe({ next: (shops) => this.shops.set(shops), error: () => this.shops.update((known) => known ?? []) });
  }
}
