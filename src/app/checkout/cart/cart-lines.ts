import { DecimalPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { addOutline, chevronForward, informationCircleOutline } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { ButtonQuantityModule } from '@/shared/cart/button-quantity';
import { justMoved } from '@/shared/once/just-moved';
import { PopoverService } from '@/shared/popovers/popover-service';
import { Markup } from '@/shared/text/markup';
import { ShopCouponBanner } from '@/shop/page/shop-coupon-banner';
import { DiscountFromPipe } from '@/shop/product/discount-from';

import { CartCheck } from './cart-check';

/** The dishes in the cart, the ways to order them, and the costs. */
@Component({
  selector: 'app-cart-lines',
  imports: [
    ButtonQuantityModule,
    DecimalPipe,
    DiscountFromPipe,
    Icon,
    IonSpinner,
    Markup,
    MycurrencyPipe,
    RouterLink,
    ShopCouponBanner,
    TranslatePipe,
  ],
  templateUrl: './cart-lines.html',
  styleUrl: './cart-lines.scss',
  host: { '[style.--chosen]': 'check.trxColor()', '[style.pointer-events]': "isMoving() ? 'none' : null" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartLines {
  protected readonly check = inject(CartCheck);
  protected readonly popovers = inject(PopoverService);
  protected readonly isKorean = inject(TranslateService).getCurrentLang() === 'ko';
  protected readonly icons = { addOutline, chevronForward, informationCircleOutline };
  protected readonly mediator =
    '(주)Tovelo는 통신판매중개자로서, 상품/거래정보 및 거래와 관련하여 통신판매 당사자의 고의 또는 과실로 소비자에게 발생하는 손해에 대해 책임을 지지 않습니다.';

  /** The shop's promotions, coloured by whether this order already earns them. */
  protected readonly promotions = computed(() => {
    const isDiscounted = (this.check.cart()?.discount_amount ?? 0) > 0;
    const earned: Record<string, boolean> = {
      discount: isDiscounted,
      discount_limit: isDiscounted,
      service_product: this.check.isServiceProduct(),
      service_product_limit: this.check.isServiceProduct(),
      point: true,
      review_service: true,
    };
    return this.check
      .promotions()
      .filter(({ type = '' }) => type in earned)
      .map(({ type = '', text }) => ({ text, isOn: earned[type] }));
  });

  private readonly lines = viewChild.required<ElementRef<HTMLElement>>('lines');
  private readonly top = signal(0);
  private readonly names = computed(() =>
    this.check.items().map(({ product, options, status_text }) => {
      return [product?.id, ...(options ?? []).map(({ id }) => id), status_text].join();
    }),
  );
  /** True for a moment after the lines have moved: a tap would hit another line than the one that was aimed at. */
  protected readonly isMoving = justMoved(() => (this.top() ? [this.top(), ...this.names()] : []));

  constructor() {
    afterRenderEffect(() => {
      const { loading, shopCoupons, trxOptions } = this.check;
      // Read here, so that this runs again when anything above the lines changes.
      void [loading(), shopCoupons(), trxOptions(), this.promotions()];
      this.top.set(this.lines().nativeElement.offsetTop);
    });
  }
}
