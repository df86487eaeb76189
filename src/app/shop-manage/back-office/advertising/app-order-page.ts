import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { FormControl } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ShopService } from '@/core/market/shop-service';
import { AppOrder, AppProduct } from '@/core/records/app-order';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { ListState } from '@/shared/lists/list-state';
import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { CodeGroupLabelPipe } from '@/shared/status/labels';
import { SafePipe } from '@/shared/text/safe';
import { SelectField } from '@/shop-manage/catalogue/fields/select-field';
import { editedRecord } from '@/shop-manage/catalogue/records/edited-record';

import { codeGroup } from '../code-groups';
import { Fact } from '../facts';
import { ShopSearchRow } from '../shop-search-row';
import { AppOrderService } from './app-order-service';
import { choices } from './choices';
import { offeredProducts } from './offered-products';

const list = '/shop-manage/app-orders';

/** One purchase of an advertising product, or a new one. */
@Component({
  selector: 'app-app-order',
  imports: [
    CodeGroupLabelPipe,
    DecimalPipe,
    DefaultStatusColorPipe,
    Fact,
    IonContent,
    IonFooter,
    ListState,
    OfficeHeader,
    SafePipe,
    SelectField,
    ShopSearchRow,
    TranslatePipe,
  ],
  templateUrl: './app-order-page.html',
  styleUrls: ['../record-page.scss', './app-order-page.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppOrderPage {
  private readonly appOrderService = inject(AppOrderService);
  private readonly shopEvents = inject(ShopEventService);
  private readonly shopService = inject(ShopService);
  private readonly toastService = inject(ToastService);
  private readonly selectedShopId = inject(ActivatedRoute).snapshot.queryParamMap.get('selected_shop_id') ?? '';

  private readonly shops = signal<Partial<Shop>[] | undefined>(undefined);
  private readonly myshops = this.shopService.getMyshops().pipe(tap((shops) => this.shops.set(shops)));

  protected readonly statuses = codeGroup('default-status');
  protected readonly page = editedRecord(
    (id) => {
      void this.products.refresh();
      // A new purchase begins with the shops that can pay for it.
      return id === 'new' ? this.myshops.pipe(map(() => new AppOrder())) : this.appOrderService.getById(id);
    },
    (order: AppOrder) => this.show(order),
    () => ({ shop: this.shopId.value, product: this.productId.value }),
    list,
  );

  protected readonly order = signal(new AppOrder());
  /** Of a new purchase: who pays, and what for. */
  protected readonly shop = signal<Partial<Shop> | undefined>(undefined);
  protected readonly product = signal<AppProduct | undefined>(undefined);
  protected readonly shopId = new FormControl<Id>('');
  protected readonly productId = new FormControl<Id>('');

  protected readonly products = offeredProducts(() => this.order().shop_id ?? this.selectedShopId);
  protected readonly shopChoices = computed(() => choices(this.shops(), this.order().shop_id, this.order().shop?.name));
  protected readonly productChoices = computed(() =>
    choices(
      this.products.waiting() ? undefined : this.products.rows(),
      this.order().product_id,
      this.order().product?.name,
    ),
  );
  protected readonly isBusy = computed(
    () => this.page.submitting() || this.page.state.waiting() || this.products.loading(),
  );

  constructor() {
    effect(() => (this.page.isNew && this.products.rows().length ? this.productId.enable() : this.productId.disable()));
    if (!this.page.isNew) {
      this.shopId.disable();
      this.myshops.subscribe({ error: () => this.shops.set([]) });
    } else if (this.selectedShopId) {
      this.shopId.setValue(this.selectedShopId);
      this.order.set({ shop_id: this.selectedShopId });
      this.shopService.getById(this.selectedShopId).subscribe({
        next: (shop) => {
          if (sameId(this.order().shop_id, shop.id)) this.setShop(shop);
        },
        error: () => {},
      });
    }
    void this.page.load();
  }

  protected shopOf(id: Id): Partial<Shop> | undefined {
    return this.shops()?.find((shop) => sameId(shop.id, id));
  }

  /** Resets the product: another shop may have other ones to buy. */
  protected chooseShop(shop: Partial<Shop> | undefined): void {
    if (!shop || sameId(shop.id, this.shop()?.id)) return;
    this.setShop(shop);
    this.chooseProduct('');
    void this.products.restart();
  }

  protected chooseProduct(id: Id): void {
    this.productId.setValue(id);
    this.product.set(this.products.rows().find((product) => sameId(product.id, id)));
  }

  protected requestConfirm(): void {
    const { shop_id, shop } = this.order();
    const product_id = this.product()?.id;
    if (!shop_id) {
      void this.toastService.warningMiddleToast('구매상점을 선택해주세요');
      return;
    }
    if (!product_id) {
      void this.toastService.warningMiddleToast('구매상품을 선택해주세요');
      return;
    }
    this.page.ask('광고상품을 구매 하시겠습니까?', () => {
      // The list must be loaded again, even if this gets no answer.
      this.appOrderService.init = true;
      return this.page.send(
        () => this.appOrderService.add({ shop_id, product_id, shop }),
        async () => {
          void this.toastService.successTopToast('요청이 완료되었습니다');
          this.shopEvents.publishShopUpdated({ id: shop_id });
          await this.page.leave();
        },
        { list },
      );
    });
  }

  private setShop(shop: Partial<Shop>): void {
    this.shop.set(shop);
    this.shopId.setValue(shop.id!);
    this.order.set({ shop_id: shop.id, shop });
  }

  private async show(order: AppOrder): Promise<void> {
    if (this.page.isNew) return;
    if (!order.id) {
      void this.toastService.warningMiddleToast('데이터가 없습니다');
      await this.page.leave();
      return;
    }
    this.order.set(order);
    this.shopId.setValue(order.shop_id ?? '');
    this.productId.setValue(order.product_id ?? '');
  }
}
