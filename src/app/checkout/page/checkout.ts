import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, lastValueFrom } from 'rxjs';

import { GaService } from '@/core/analytics/ga-service';
import { LocationEventService } from '@/core/events/location-event-service';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { quietly } from '@/core/http/api';
import { CodeGroupService } from '@/core/market/code-group-service';
import { LalamoveEventService } from '@/core/market/lalamove-event-service';
import { Cart } from '@/core/records/cart';
import { CodeGroupOption } from '@/core/records/code-group';
import { CourierQuotation } from '@/core/records/courier-quotation';
import { putBack } from '@/core/records/lists';
import { OrderType } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { OrderShip, User, isSamePlace } from '@/core/records/user';
import { serverNow } from '@/core/server-now';
import { OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ConnectService } from '@/realtime/connect-service';
import { CartService } from '@/shared/cart/cart-service';
import { linesOf } from '@/shared/cart/lines-of';
import { Pattern } from '@/shared/forms/pattern';
import { Newest } from '@/shared/once/newest';
import { ShopPageService } from '@/shop/page/shop-page-service';

import { chosenCard } from '../card/payment-info';
import { CheckoutInfo, CheckoutShip, PaymentMethod, PlaceOrderRequest } from './checkout-info';
import { Choice, chosenOrder, telephoneOf, transferAccounts } from './choice';
import { courierTerms } from './courier-terms';
import { typeLabels } from './headings';
import { isBrought, orderSums } from './order-sums';

/**
 * The order that is being put together: the backend's last answer, the customer's choices, and what is computed from
 * both. None of that is stored, so no amount can be out of date.
 */
@Injectable()
export class Checkout {
  private readonly auth = inject(Auth);
  private readonly cartService = inject(CartService);
  private readonly codeGroupService = inject(CodeGroupService);
  private readonly connectService = inject(ConnectService);
  private readonly failures = inject(Failures);
  private readonly gaService = inject(GaService);
  private readonly lalamoveEventService = inject(LalamoveEventService);
  private readonly loadingService = inject(LoadingService);
  private readonly locationEventService = inject(LocationEventService);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly orderService = inject(OrderService);
  private readonly pattern = inject(Pattern);
  private readonly shopPageService = inject(ShopPageService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  readonly type = signal<OrderType>('delivery');
  readonly cart = signal(new Cart());
  readonly user = signal(new User());
  /** The delivery location as stored on the device. */
  readonly orderShip = signal(new OrderShip());
  /** Typed for this order in place of the location's own detail; null until then. */
  private readonly typedDoor = signal<string | null>(null);
  readonly telephoneOptions = signal<CodeGroupOption[]>([]);

  private readonly info = signal<CheckoutInfo | undefined>(undefined);
  private readonly chosen = signal<Choice>({});
  readonly choice = this.chosen.asReadonly();
  /** The cart's lines, as the last answer priced them. */
  private knownLines = '';
  /** The place that the last answer is about. */
  private readonly knownPlace = signal<OrderShip | undefined>(undefined);
  readonly orderInfo = computed(() => this.info()?.order);
  readonly shopInfo = computed(() => this.info()?.shop_info);
  readonly userCoupons = computed(() => this.info()?.user_info.user_coupons ?? []);
  readonly paymentInfo = computed(() => this.info()?.payment_info);
  readonly card = computed(() => chosenCard(this.paymentInfo()!, this.choice().card));
  readonly orderLabel = computed(() => this.info()?.order_label ?? typeLabels[this.type()]);
  readonly isOrderAvailable = computed(() => this.info()?.is_order_available ?? false);

  readonly order = computed(() => chosenOrder(this.type(), this.info(), this.choice()));
  readonly ship = computed((): CheckoutShip => {
    const [place, user, prepared, typed] = [this.orderShip(), this.user(), this.orderInfo()?.ship, this.choice()];
    const known = this.knownPlace() === place ? prepared : undefined;
    const typedDoor = this.isLocation() ? this.typedDoor() : null;
    return {
      address: known?.address || place.address || '',
      address_detail: typedDoor ?? known?.address_detail ?? place.address_detail ?? '',
      buyer_id: prepared?.buyer_id ?? '',
      buyer_name: prepared?.buyer_name ?? '',
      delivery_distance_text: prepared?.delivery_distance_text ?? '',
      delivery_distance_value: prepared?.delivery_distance_value ?? '',
      delivery_duration_text: prepared?.delivery_duration_text ?? '',
      delivery_duration_value: prepared?.delivery_duration_value ?? '',
      lat: known?.lat || place.lat,
      lng: known?.lng || place.lng,
      calling_code: typed.calling_code ?? prepared?.calling_code ?? user.calling_code ?? '',
      telephone: typed.telephone ?? prepared?.telephone ?? user.telephone ?? '',
    };
  });
  readonly pointOption = computed(() => {
    const { use_point } = this.choice();
    return this.shopInfo()?.point_options.find((option) => option.use_point === use_point) ?? null;
  });

  private readonly asking = new Newest();
  private readonly quoting = new Newest();
  private readonly getCheckoutLoading = signal(true);
  private readonly isUserLoading = signal(true);
  /** Also while the app is still looking for the delivery address. */
  readonly isLoading = computed(
    () =>
      this.getCheckoutLoading() ||
      this.isUserLoading() ||
      (!this.info() && this.asking.loading()) ||
      (!this.existLocation() && this.locationEventService.isLocating()),
  );
  readonly errorGetCheckout = signal(false);
  readonly lalamoveQuotationLoading = this.quoting.loading;
  private readonly quotation = signal<CourierQuotation | undefined>(undefined);

  /** Somebody goes to the customer, so the address counts. */
  readonly isLocation = computed(() => isBrought(this.type(), this.order().is_pickup));
  readonly selectedUserCoupon = computed(() => {
    const { user_coupon_id } = this.order();
    return this.userCoupons().find(({ id }) => sameId(id, user_coupon_id));
  });
  readonly availCouponCount = computed(() => this.userCoupons().filter(({ disabled }) => !disabled).length);
  readonly availPointCount = computed(() => this.shopInfo()?.point_options.length ?? 0);

  private readonly courier = computed(() => {
    const [quotation, order, shop] = [this.quotation(), this.orderInfo(), this.shopInfo()];
    return quotation && order && shop && courierTerms(quotation, shop, order, this.isLocation());
  });
  readonly deliveryTypeLabel = computed(() => {
    const { delivery_price, currency } = this.quotation() ?? {};
    const courier = this.courier();
    if (!courier) return this.shopInfo()?.delivery_type_label ?? '';
    const price = this.mycurrency.transform(delivery_price, currency);
    return courier.isFree ? `<del>${price}</del>` : price;
  });

  /** Undefined while new prices are loading. */
  readonly sums = computed(() => {
    const order = this.orderInfo();
    if (!order || this.asking.loading() || this.quoting.loading()) return undefined;
    const fee = this.courier()?.ship_price ?? order.ship_price;
    const priced = { ...order, ship_price: fee };
    return orderSums(priced, this.isLocation(), this.pointOption(), this.selectedUserCoupon());
  });

  readonly existLocation = computed(() => !!this.ship().lat && !!this.ship().lng);
  readonly existOrderShip = computed(() => {
    const { address } = this.ship();
    return this.existLocation() && !!address && address !== '주소를 선택해주세요';
  });
  readonly isNumberWrong = computed(() => {
    const { calling_code, telephone } = this.ship();
    return !this.pattern.telephone(calling_code).test(telephone ?? '');
  });
  /** The number on the page is the one that the customer has proved to be theirs. */
  readonly isVerified = computed(
    () => !!this.user().telephone_verified_at && telephoneOf(this.ship()) === telephoneOf(this.user()),
  );

  /** The chosen account, or the only one that the shop has. */
  readonly transferAccount = computed(() => {
    const [shop, { transfer_account }] = [this.shopInfo(), this.choice()];
    return [transfer_account, ...transferAccounts].find((option) => option && shop?.[option]);
  });
  /** The account to which the customer transfers the money. */
  readonly account = computed(() => {
    const [shop, transferAccount] = [this.shopInfo(), this.transferAccount()];
    const { payment_method } = this.order();
    if (payment_method === 'gcash') return shop?.gcash_account ?? '';
    return (payment_method === 'bank-transfer' && transferAccount && shop?.[transferAccount]) || '';
  });

  constructor() {
    inject(DestroyRef).onDestroy(() => this.asking.cancel());
    this.locationEventService
      .getAddressChangedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => {
        this.orderShip.set(place);
        this.typedDoor.set(null);
        void this.userService.saveOrderShipAndSaveLatest(place);
        // Before the cart is read, `start` asks instead.
        if (this.cart().items.length) void this.getCheckoutInfo();
      });
  }

  async start(type: OrderType): Promise<void> {
    this.type.set(type);
    const [place, typedDoor, user, cart, kept, isCommentSaved, comment] = await Promise.all([
      this.userService.getOrderShip(),
      this.userService.getTypedDoor(),
      this.userService.getCurrentUser(),
      this.cartService.getCart(),
      this.cartService.getTyped<Choice & { type?: OrderType }>(),
      this.userService.getIsSaveOrderComment(),
      this.userService.getOrderComment(),
    ]);
    if (place) this.orderShip.set(place);
    this.typedDoor.set(typedDoor);
    this.user.set(user ?? new User());
    this.cart.set(cart ?? new Cart());
    const usual = isCommentSaved ? { isCommentSaved, comment: comment ?? '' } : {};
    const { type: keptFor, ...choice } = kept ?? {};
    // A time for a booking isn't one for a delivery.
    if (keptFor !== type) choice.reservation_date = undefined;
    this.chosen.set({ ...usual, ...choice });
    if (this.existLocation() && this.cart().items.length) void this.getCheckoutInfo().then(() => this.trackStart());
    else this.getCheckoutLoading.set(false);
    this.getMe();
    this.getCodeGroups();
  }

  /** Whether the amounts on the page are those of the cart as it is now. */
  async isCartSame(): Promise<boolean> {
    return linesOf((await this.cartService.getCart()) ?? new Cart()) === this.knownLines;
  }

  /** Takes over changes of the cart from other pages. Resolves to whether there is anything to order. */
  async follow(): Promise<boolean> {
    const [place, typedDoor] = await Promise.all([this.userService.getOrderShip(), this.userService.getTypedDoor()]);
    const cart = (await this.cartService.getCart()) ?? new Cart();
    if (!cart.items.length) return false;
    // Before the first cart is here, `start` reads all of this.
    const isBegun = !!this.cart().items.length;
    // Another window may have begun a cart with another shop, which has choices of its own.
    if (isBegun && !sameId(cart.shop_id, this.cart().shop_id)) {
      await this.start(this.type());
      return true;
    }
    // Or chosen another address.
    const isMoved = isBegun && !!place && !isSamePlace(this.orderShip(), place);
    if (isMoved) {
      this.orderShip.set(place);
      this.typedDoor.set(typedDoor);
    }
    const isSame = !isMoved && JSON.stringify(cart) === JSON.stringify(this.cart());
    if (isSame && !this.errorGetCheckout()) return true;
    this.cart.set(cart);
    if (this.existLocation()) void this.askAnew();
    return true;
  }

  /** Asks the backend while the customer waits with the page covered. */
  async getCheckoutInfo(): Promise<void> {
    const cover = this.info() && this.loadingService.presentCleanLoading();
    await this.ask();
    void cover?.then((shown) => shown.dismiss());
  }

  /** Asks again in the background, since time has passed or a price has changed: the page stays, without amounts. */
  askAnew(): Promise<void> {
    const isShown = this.info() && !this.errorGetCheckout();
    return isShown ? this.ask(true) : this.getCheckoutInfo();
  }

  /**
   * Stored at once: people go back to the cart before they order, and a phone that is short of memory ends this page
   * while they are in their bank's app.
   */
  choose(choice: Choice): void {
    this.chosen.update((chosen) => ({ ...chosen, ...choice }));
    void this.cartService.saveTyped({ ...this.choice(), type: this.type() }, this.cart());
  }

  choosePayment(payment_method: PaymentMethod): void {
    this.choose({ payment_method });
    if (this.orderInfo()?.shop_delivery_type === 'lalamove') this.getLalamoveQuotation();
  }

  /** As `choose`, but belongs to the delivery location. */
  changeDoor(door: string): void {
    this.typedDoor.set(door);
    void this.userService.saveTypedDoor(door, this.orderShip());
  }

  /** The customer has proved a number, maybe another one than was on the page. */
  async useVerified(updatedUser: User): Promise<void> {
    const { telephone, calling_code = '', telephone_verified_at } = updatedUser;
    this.user.update((user) => ({ ...user, telephone, calling_code, telephone_verified_at }));
    this.choose({ calling_code, telephone: telephone ?? '' });
    await this.userService.saveCurrentUser(updatedUser);
  }

  /** `is_verify` is only for a number that was changed here: the backend knows whether any other is verified. */
  placedShip(): NonNullable<PlaceOrderRequest['ship']> {
    const { calling_code, telephone } = this.choice();
    const isChanged = calling_code !== undefined || telephone !== undefined;
    return { ...this.ship(), is_verify: isChanged && this.isVerified() };
  }

  private async ask(isByItself = false): Promise<void> {
    const [cart, place] = [this.cart(), this.orderShip()];
    this.errorGetCheckout.set(false);
    // At first the backend proposes one: the shop may no longer take what was chosen days ago.
    const method = (this.info() && this.order().payment_method) || undefined;
    const how = isByItself ? quietly() : undefined;
    const question = this.orderService.checkoutInfo<CheckoutInfo>(this.type(), cart, place, method, how);
    const answer = isByItself ? question.pipe(this.connectService.untilAnswered({ orRefused: true })) : question;
    try {
      const info = await lastValueFrom(this.asking.run(answer), { defaultValue: undefined });
      // A newer request has replaced this one.
      if (!info) return;
      this.knownLines = linesOf(cart);
      this.knownPlace.set(place);
      this.take(info);
    } catch (reason) {
      if (isByItself) this.failures.tell(reason);
      this.errorGetCheckout.set(true);
    }
    this.getCheckoutLoading.set(false);
  }

  /** Takes over the answer. Choices that are no longer possible are removed, and the customer is told. */
  private take(info: CheckoutInfo): void {
    // Not everybody has vouchers, and not every shop takes cards.
    info.user_info ??= { user_coupons: [] };
    info.payment_info ??= { user_payments: [], one_pay_banks: [] };
    putBack(['user_coupons'], info.user_info);
    putBack(['user_payments', 'one_pay_banks'], info.payment_info);
    putBack(['meet_cash_method_options', 'payment_options', 'point_options'], info.shop_info);
    const shown = this.order().reservation_date;
    const isOver = !!shown && shown < serverNow();
    // Only a time that the customer has chosen can have passed: the proposed one is the shop's.
    if (isOver) this.choose({ reservation_date: undefined });
    this.quoting.cancel();
    this.quotation.set(undefined);
    this.info.set(info);
    if (isOver && this.order().reservation_date !== shown)
      void this.toastService.warningLongMiddleToast('예약 시간이 지나 변경되었습니다', '주문 전에 시간을 확인해주세요');

    const { user_coupon_id, use_point } = this.choice();
    const voucher = this.selectedUserCoupon();
    if (user_coupon_id && (!voucher || voucher.disabled)) {
      this.choose({ user_coupon_id: '' });
      void this.toastService.warningMiddleToast('선택하신 바우처는 이 주문에 사용할 수 없습니다');
    }
    if (use_point && !this.pointOption()) {
      this.choose({ use_point: 0 });
      void this.toastService.warningMiddleToast('선택하신 포인트는 이 주문에 사용할 수 없습니다');
    }
    if (info.order.shop_delivery_type === 'lalamove') this.getLalamoveQuotation();
  }

  /** The courier's price depends on how it is paid. On failure the backend's fee stays. */
  private getLalamoveQuotation(): void {
    const { shop_id, shop_delivery_type, payment_method, sub_total } = this.order();
    const { address = '', address_detail = '' } = this.orderShip();
    this.quoting
      .run(
        this.shopPageService.getLalamoveQuotation(shop_id, {
          delivery_type: shop_delivery_type ?? '',
          ship_address: address,
          ship_address_detail: address_detail,
          payment_method: payment_method ?? '',
          sub_total,
        }),
      )
      .subscribe({
        next: (quotation) => {
          if (quotation.status !== 'success') return;
          this.quotation.set(quotation);
          this.lalamoveEventService.publishChangeQuotation(quotation);
        },
        error: () => {},
      });
  }

  private getMe(): void {
    this.auth
      .me()
      .pipe(finalize(() => this.isUserLoading.set(false)))
      // On failure the stored user has to do.
      .subscribe({ next: (user) => this.user.set(user), error: () => {} });
  }

  private getCodeGroups(): void {
    this.codeGroupService
      .getCodeGroupsByIdMulti(['telephone'])
      .subscribe({ next: ({ telephone = [] }) => this.telephoneOptions.set(telephone), error: () => {} });
  }

  private trackStart(): void {
    const shop = this.shopInfo();
    if (!shop) return;
    this.gaService.track('start_checkout', {
      label: shop.shop_name,
      delivery_type: this.type(),
      shop_id: this.order().shop_id,
      user_id: this.user().id,
    });
  }
}
