import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ModalController } from '@/core/overlays/modal-controller';
import { Cart, CartItem } from '@/core/records/cart';
import { Id } from '@/core/records/common';
import { Coupon } from '@/core/records/coupon';
import { OrderType } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { Promotion, Shop } from '@/core/records/shop';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { CartEventService } from '@/shared/cart/cart-event-service';
import { CartService } from '@/shared/cart/cart-service';
import { cartAmount, cartTotals } from '@/shared/cart/cart-totals';
import { leaving } from '@/shared/once/way-back';
import { CourierFee } from '@/shop/page/courier-fee';
import { openShopCoupons } from '@/shop/page/open-shop-coupons';

import { freeDeliveryRatio, grandTotal, orderTypes } from './cart-terms';
import { gotoShopConfirm } from './goto-shop-confirm';

/** Why a cart can't be ordered yet, by the status that the backend gives one of its lines. */
const complaints = [
  { status: 'removed', text: '관리자에 의해 삭제된 상품이 있습니다. 장바구니를 확인해주세요' },
  { status: 'display', text: '관리자에 의해 판매중지된 상품이 있습니다. 장바구니를 확인해주세요' },
  { status: 'stock', text: '재고 수량이 변경된 상품이 있습니다. 장바구니를 확인해주세요' },
];

/**
 * The cart as the backend confirms it, and the way to the checkout. The cart's page and its tab differ
 * only in what they draw around it; each provides its own.
 */
@Injectable()
export class CartCheck {
  private readonly alertService = inject(AlertService);
  private readonly cartService = inject(CartService);
  private readonly courier = inject(CourierFee);
  private readonly modals = inject(ModalController);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly orderService = inject(OrderService);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  private readonly gotoShopConfirm = gotoShopConfirm();
  private readonly isLeft = leaving();

  readonly cart = signal<Cart | undefined>(undefined);
  readonly items = computed(() => this.cart()?.items ?? []);
  readonly count = computed(() => this.items().reduce((sum, { qty }) => sum + qty, 0));

  readonly loading = signal(true);
  readonly errorGetCheckout = signal(false);
  readonly promotions = signal<Promotion[]>([]);
  readonly shopCoupons = signal<Coupon[]>([]);
  readonly isBlock = signal(false);
  private readonly checkedShop = signal<Shop | undefined>(undefined);
  readonly lalamoveQuotationLoading = this.courier.loading;

  /** The shop, with the courier's price in place of its own. */
  readonly shop = computed(() => {
    const shop = this.checkedShop();
    const quotation = this.courier.quotation();
    if (!shop || !quotation || !sameId(quotation.shop_id, shop.id)) return shop;
    return {
      ...shop,
      pre_delivery_price: quotation.delivery_price,
      delivery_type_label: this.mycurrency.transform(quotation.delivery_price, quotation.currency) ?? '',
    };
  });

  /** Taken from the dishes until the shop is loaded. */
  readonly currency = computed(() => this.checkedShop()?.currency ?? this.items()[0]?.product?.currency);

  readonly trxOptions = computed(() => (this.checkedShop() ? orderTypes(this.checkedShop()!, this.isBlock()) : []));
  private readonly wanted = signal<OrderType | undefined>(undefined);
  readonly option = computed(() => {
    const open = this.trxOptions().filter(({ disabled }) => !disabled);
    return open.find(({ value }) => value === this.wanted()) ?? open[0];
  });
  readonly trx = computed(() => this.option()?.value);
  /** The colour that the backend gives the chosen way to order. */
  readonly trxColor = computed(() => `var(--ion-color-${this.option()?.color || 'medium'}, var(--ion-color-primary))`);

  readonly totals = computed(() => grandTotal(this.cart(), this.shop(), this.trx()));
  readonly limitFreeValue = computed(() => freeDeliveryRatio(this.cart(), this.shop()));
  readonly hasFee = computed(
    () => this.trx() === 'delivery' || (this.trx() === 'reservation' && !!this.shop()?.can_pickup),
  );
  readonly isServiceProduct = computed(() => {
    const { is_service_product, service_product_id, service_product_limit } = this.shop() ?? {};
    return (
      !!is_service_product && !!service_product_id && (this.cart()?.sub_total ?? 0) >= (service_product_limit ?? 0)
    );
  });

  /** How much more must be ordered before the shop delivers. */
  readonly missing = computed(() =>
    this.trx() === 'delivery' ? Math.max(0, (this.shop()?.limit_price || 0) - cartAmount(this.cart())) : 0,
  );

  private asked = 0;
  private storing = 0;

  constructor() {
    inject(CartEventService)
      .getCartUpdatedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((cart) => {
        this.follow(cart);
        // Another window has begun one with another shop. Whoever comes back to this page asks anyway.
        const isKnown = !cart || sameId(cart.shop_id, this.checkedShop()?.id);
        if (!isKnown && !this.loading() && !this.isLeft()) void this.check();
      });
  }

  async open(): Promise<void> {
    const cart = await this.cartService.getCart();
    if (cart?.items.some(({ options }) => !options)) {
      cart.items = this.whole(cart.items);
      await this.cartService.saveCart(cart);
    }
    this.cart.set(cart);
    await this.recall();
    await this.check();
  }

  /** The way to order that was chosen for this cart, maybe on its other page. */
  private async recall(): Promise<void> {
    this.wanted.set((await this.cartService.getTyped<{ wanted?: OrderType }>())?.wanted);
  }

  /** Lines are told apart by their `options`, which may be missing in old orders and where there are none. */
  private whole(items: CartItem[]): CartItem[] {
    return this.cartService.mergeItems(items.map((item) => ({ ...item, options: item.options ?? [] })));
  }

  /** Asks the backend what has become of prices, stock and the shop. */
  async check(): Promise<void> {
    const cart = this.cart();
    const turn = ++this.asked;
    this.loading.set(!!cart?.shop_id);
    this.errorGetCheckout.set(false);
    if (!cart?.shop_id) return;
    try {
      // Keeps the shop on screen while it is asked again, but not for another one.
      if (!sameId(cart.shop_id, this.checkedShop()?.id)) {
        this.checkedShop.set(undefined);
        await this.recall();
      }
      const answer = await firstValueFrom(this.orderService.checkCart(cart));
      if (turn !== this.asked) return;
      // If the cart has changed since, the answer doesn't count, and the backend is asked again.
      if (!this.isSame(cart) || !(await this.take(answer.cart, cart))) return await this.check();
      this.promotions.set((answer.promotions ?? []) as Promotion[]);
      this.checkedShop.set(answer.shop);
      this.isBlock.set(answer.is_block);
      this.shopCoupons.set(answer.shop_coupons ?? []);
      if (answer.is_third_part_delivery) void this.courier.ask(answer.shop);
      else this.courier.quotation.set(undefined);
    } catch {
      if (turn === this.asked) this.errorGetCheckout.set(true);
    }
    if (turn === this.asked) this.loading.set(false);
  }

  /** False when another page or window has changed or ordered the cart: it would come back, and be ordered twice. */
  private async take(answer: Cart | undefined, asked: Cart): Promise<boolean> {
    if (!answer) return true;
    // Of a deleted dish some backends send only the id. With its record the line has a name, and can be taken out.
    const recordOf = (id?: Id) => asked.items.find(({ product }) => sameId(product?.id, id))?.product;
    const items = this.whole(
      answer.items.map((line) => ({ ...line, product: line.product ?? recordOf(line.product_id) })),
    );
    const checked = { ...answer, ...cartTotals(items), items };
    this.cart.set(checked);
    const isTaken = await this.cartService.saveChecked(checked, asked);
    if (!isTaken) this.follow(await this.cartService.getCart());
    return isTaken;
  }

  async onTrxOption(wanted: OrderType): Promise<void> {
    this.wanted.set(wanted);
    const cart = this.cart()!;
    await this.cartService.saveTyped({ ...(await this.cartService.getTyped()), wanted }, cart);
  }

  price = (item: CartItem) => this.cartService.getProductPrice(item);

  async updateCartItem(item: CartItem, qty: number): Promise<void> {
    const isEnough = item.status === 'stock' && (item.product?.stock ?? 0) >= qty;
    const line = { ...item, qty, ...(isEnough && { status: '', status_text: '' }) };
    await this.change(
      this.items().map((one) => (one === item ? line : one)),
      () => this.cartService.updateCartItem(line),
    );
  }

  async deleteCartItem(item: CartItem): Promise<void> {
    if (!this.items().includes(item)) return;
    await this.change(
      this.items().filter((one) => one !== item),
      () => this.cartService.deleteCartItem(item),
    );
  }

  deleteCartConfirm(): void {
    void this.alertService.confirm('장바구니 전체를 삭제할까요?', () => void this.cartService.deleteCart());
  }

  presentShopCouponModal(): void {
    void this.soundService.playSelection();
    void openShopCoupons(this.modals, this.cart()?.shop_id ?? '');
  }

  async gotoCheckout(): Promise<void> {
    const type = this.trx();
    const shop = this.shop();
    if (!type || !shop || this.isBlock()) return;
    const user = await this.userService.getCurrentUser();
    if (!user) {
      await this.router.navigateByUrl('/session/login');
      return;
    }
    if (sameId(shop.owner?.id, user.id)) {
      void this.toastService.dangerBottomToast('자신의 상점에 주문 할 수 없습니다');
      return;
    }
    const complaint = complaints.find(({ status }) => this.items().some((item) => item.status === status));
    if (complaint) {
      void this.toastService.warningMiddleToast(complaint.text);
      return;
    }
    if (this.missing()) {
      this.gotoShopConfirm(shop.id);
      return;
    }
    void this.soundService.playSelection();
    await this.router.navigateByUrl(`/checkout/${type}`);
  }

  /** Shows the change before it is stored, so that quick taps add up. */
  private async change(items: CartItem[], store: () => Promise<unknown>): Promise<void> {
    this.cart.update((cart) => cart && { ...cart, items, ...cartTotals(items) });
    this.storing++;
    try {
      await store();
    } finally {
      this.storing--;
      this.follow(await this.cartService.getCart());
    }
  }

  /** Takes over the stored cart. Lines that stay keep their warnings. */
  private follow(cart: Cart | undefined): void {
    if (this.storing) return;
    const known = this.items();
    this.cart.set(
      cart && {
        ...cart,
        items: cart.items.map((item) => {
          const before = known[this.cartService.cartItemIndex(known, item)];
          return { ...item, status: before?.status, status_text: before?.status_text };
        }),
      },
    );
  }

  private isSame({ items }: Cart): boolean {
    return contentOf(items) === contentOf(this.items());
  }
}

const contentOf = (items: CartItem[]) =>
  JSON.stringify(items.map(({ product, options, qty }) => [String(product?.id), options?.map(({ id }) => id), qty]));
