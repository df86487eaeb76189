import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, forkJoin, lastValueFrom } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { readDate } from '@/core/format/date';
import { localIso } from '@/core/format/local-iso';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { GaService } from '@/core/language/ga-service';
import { CodeGroupService } from '@/core/market/code-group-service';
import { LalamoveEventService } from '@/core/market/lalamove-event-service';
import { Cart } from '@/core/records/cart';
import { CodeGroupOption } from '@/core/records/code-group';
import { CourierQuotation } from '@/core/records/courier-quotation';
import { OrderType } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { OrderShip, User } from '@/core/records/user';
import { serverNow } from '@/core/server-now';
import { OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { CartService } from '@/shared/cart/cart-service';
import { linesOf } from '@/shared/cart/lines-of';
import { Newest } from '@/shared/once/newest';
import { ShopPageService } from '@/shop/page/shop-page-service';

import { BegunOrder } from '../placing/begun-order';
import { CheckoutBuildForm } from './checkout-build-form';
import { CheckoutInfo, CheckoutOrder, PlaceOrderRequest, PointOption } from './checkout-info';
import { courierTerms } from './courier-terms';
import { typeLabels } from './headings';
import { heldForm } from './held-form';
import { isBrought, orderSums } from './order-sums';

export const transferAccounts = ['bank_account', 'korea_bank_account'] as const;
export type TransferAccount = (typeof transferAccounts)[number];

/** Nobody can bring anything at a time that has passed. */
export const isPast = (date: string, now: number): boolean => !!date && (readDate(date)?.getTime() ?? 0) < now;

/** With or without a leading zero it is the same telephone. */
const numberOf = ({ calling_code, telephone }: Pick<User, 'calling_code' | 'telephone'>) =>
  `${calling_code ?? ''} ${(telephone ?? '').replace(/\D/g, '').replace(/^0/, '')}`;

const chosenOf = (order: Partial<PlaceOrderRequest>) => ({
  is_pickup: order.is_pickup,
  user_coupon_id: order.user_coupon_id,
  review_service_product_name: order.review_service_product_name,
  meet_cash_method: order.meet_cash_method,
});

/**
 * The order that is being put together: what the backend said of it, what the customer has chosen, and what follows
 * from both. Nothing that follows is kept, so no amount can be older than what it is made of.
 */
@Injectable()
export class Checkout {
  private readonly auth = inject(Auth);
  private readonly begunOrder = inject(BegunOrder);
  private readonly builder = inject(CheckoutBuildForm);
  private readonly cartService = inject(CartService);
  private readonly codeGroupService = inject(CodeGroupService);
  private readonly gaService = inject(GaService);
  private readonly lalamoveEventService = inject(LalamoveEventService);
  private readonly loadingService = inject(LoadingService);
  private readonly locationEventService = inject(LocationEventService);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly orderService = inject(OrderService);
  private readonly shopPageService = inject(ShopPageService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  readonly type = signal<OrderType>('delivery');
  readonly cart = signal(new Cart());
  readonly user = signal(new User());
  /** The stored delivery location. */
  readonly orderShip = signal(new OrderShip());
  readonly telephoneOptions = signal<CodeGroupOption[]>([]);

  private readonly info = signal<CheckoutInfo | undefined>(undefined);
  /** What the customer had chosen before the card was declined. */
  private unpaid?: PlaceOrderRequest;
  /** The cart's lines, as the last answer priced them. */
  private knownLines = '';
  readonly orderInfo = computed(() => this.info()?.order);
  readonly shopInfo = computed(() => this.info()?.shop_info);
  readonly userCoupons = computed(() => this.info()?.user_info.user_coupons ?? []);
  readonly paymentInfo = computed(() => this.info()?.payment_info);
  readonly orderLabel = computed(() => this.info()?.order_label ?? typeLabels[this.type()]);
  readonly isOrderAvailable = computed(() => this.info()?.is_order_available ?? false);

  private readonly orderForm = heldForm(this.builder.buildOrderCheckoutForm({} as CheckoutOrder));
  private readonly shipForm = heldForm(this.builder.buildOrderShipNewForm());
  readonly form = this.orderForm.form;
  readonly order = this.orderForm.value;
  readonly orderShipForm = this.shipForm.form;
  readonly ship = this.shipForm.value;
  readonly pointOption = signal<PointOption | null>(null);
  readonly isSaveOrderComment = signal(false);

  private readonly asking = new Newest();
  private readonly quoting = new Newest();
  private readonly getCheckoutLoading = signal(true);
  private readonly isUserLoading = signal(true);
  /** Without a place there is nothing to ask for; the start may still find one. */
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

  /** Somebody goes to the customer. */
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

  /** None while a newer answer is on its way. */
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
  /** The number on the page is the one that the customer has proved to be theirs. */
  readonly isVerified = computed(
    () => !!this.user().telephone_verified_at && numberOf(this.ship()) === numberOf(this.user()),
  );

  private readonly bankTransferOption = signal<TransferAccount>('bank_account');
  /** The shop may have only one of the two. */
  readonly transferAccount = computed(() => {
    const [shop, option] = [this.shopInfo(), this.bankTransferOption()];
    return shop?.[option] ? option : transferAccounts.find((other) => shop?.[other]);
  });
  /** Where the customer sends the money. */
  readonly account = computed(() => {
    const [shop, transferAccount] = [this.shopInfo(), this.transferAccount()];
    const { payment_method } = this.order();
    if (payment_method === 'gcash') return shop?.gcash_account ?? '';
    return (payment_method === 'bank-transfer' && transferAccount && shop?.[transferAccount]) || '';
  });

  constructor() {
    this.locationEventService
      .getAddressChangedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => {
        this.orderShip.set(place);
        void this.userService.saveOrderShipAndSaveLatest(place);
        // The position may be found before the cart is read; then the start asks.
        if (this.cart().items.length) void this.getCheckoutInfo();
      });
  }

  async start(type: OrderType): Promise<void> {
    this.type.set(type);
    const [place, user, cart] = await Promise.all([
      this.userService.getOrderShip(),
      this.userService.getCurrentUser(),
      this.cartService.getCart(),
    ]);
    if (place) this.orderShip.set(place);
    this.user.set(user ?? new User());
    this.cart.set(cart ?? new Cart());
    this.initOrderShipForm();
    const unpaid = await this.begunOrder.unpaid(this.cart());
    if (unpaid?.type === type) this.unpaid = unpaid;
    if (this.existLocation() && this.cart().items.length) void this.getCheckoutInfo().then(() => this.trackStart());
    else this.getCheckoutLoading.set(false);
    this.getMe();
    this.getCodeGroups();
  }

  /** Whether the amounts on the page are those of the cart as it is now. */
  async isCartSame(): Promise<boolean> {
    return linesOf((await this.cartService.getCart()) ?? new Cart()) === this.knownLines;
  }

  /** The cart may have changed while the customer was on another page. Answers whether there is anything to order. */
  async follow(): Promise<boolean> {
    const cart = (await this.cartService.getCart()) ?? new Cart();
    if (!cart.items.length) return false;
    if (JSON.stringify(cart) === JSON.stringify(this.cart()) && !this.errorGetCheckout()) return true;
    this.cart.set(cart);
    if (this.existLocation()) await this.getCheckoutInfo();
    return true;
  }

  /** Asked again, for another place or because a price has changed, the page keeps what was typed and chosen. */
  async getCheckoutInfo(): Promise<void> {
    const lines = linesOf(this.cart());
    this.errorGetCheckout.set(false);
    const cover = this.info() && this.loadingService.presentCleanLoading();
    const method = (this.info() ? this.order() : this.unpaid)?.payment_method ?? undefined;
    const answer = forkJoin([
      this.orderService.checkoutInfo<CheckoutInfo>(this.type(), this.cart(), this.orderShip(), method),
      this.userService.getIsSaveOrderComment(),
      this.userService.getOrderComment(),
    ]);
    try {
      const [info, isSaved, comment] =
        (await lastValueFrom(this.asking.run(answer), { defaultValue: undefined })) ?? [];
      // Overtaken by a newer question.
      if (!info) return;
      const isFirst = !this.info();
      this.take(info);
      this.knownLines = lines;
      if (isFirst) {
        this.isSaveOrderComment.set(!!isSaved);
        if (isSaved && !this.unpaid && !this.order().comment) this.form().patchValue({ comment: comment ?? '' });
      }
      this.unpaid = undefined;
    } catch {
      this.errorGetCheckout.set(true);
    } finally {
      void cover?.then((shown) => shown.dismiss());
    }
    this.getCheckoutLoading.set(false);
  }

  chooseAccount(option: TransferAccount): void {
    this.bankTransferOption.set(option);
  }

  toggleIsPickup(isPickup: boolean): void {
    if (this.type() === 'reservation') this.form().patchValue({ is_pickup: isPickup });
  }

  changeReviewAgree(isAgreed: boolean): void {
    const review_service_product_name = (isAgreed && this.shopInfo()?.review_service_product_name) || '';
    this.form().patchValue({ review_service_product_name });
  }

  onChangePayment(): void {
    if (this.orderInfo()?.shop_delivery_type === 'lalamove') this.getLalamoveQuotation();
  }

  /** The customer has proved a number, maybe another one than was on the page. */
  async useVerified(updatedUser: User): Promise<void> {
    const { telephone, calling_code = '', telephone_verified_at } = updatedUser;
    this.user.update((user) => ({ ...user, telephone, calling_code, telephone_verified_at }));
    const form = this.orderShipForm();
    form.patchValue({ calling_code, telephone: telephone ?? '' });
    form.controls.telephone.markAsDirty();
    await this.userService.saveCurrentUser(updatedUser);
  }

  /** Only a number that was changed here is said to be proved; of any other the backend knows. */
  placedShip(): NonNullable<PlaceOrderRequest['ship']> {
    const { lat, lng, ...ship } = this.ship();
    const is_verify = this.isNumberChanged() && this.isVerified();
    return { ...ship, lat: lat ?? undefined, lng: lng ?? undefined, is_verify };
  }

  private isNumberChanged(): boolean {
    const { telephone, calling_code } = this.orderShipForm().controls;
    return telephone.dirty || calling_code.dirty;
  }

  private take(info: CheckoutInfo): void {
    const { order, shop_info, user_info, payment_info } = info;
    // Lists that are empty may be missing.
    shop_info.point_options ??= [];
    user_info.user_coupons ??= [];
    payment_info.user_payments ??= [];
    const [form, ship] = [this.builder.buildOrderCheckoutForm(order), this.builder.buildOrderShipEditForm(order.ship)];
    const [chosen, typed] = this.info() ? [this.order(), this.ship()] : [this.unpaid, this.unpaid?.ship];
    if (chosen) form.patchValue(chosenOf(chosen));
    else form.patchValue({ is_pickup: this.type() === 'reservation' && shop_info.can_pickup });
    const { comment, reservation_date: wanted } = chosen ?? this.order();
    // A closed shop takes no order for now.
    const dates = [wanted, shop_info.default_reservation_date].filter((date) => date && !isPast(date, serverNow()));
    form.patchValue({ comment, reservation_date: localIso(dates[0], shop_info.timezone) ?? '' });
    if (wanted && dates[0] !== wanted)
      void this.toastService.warningLongMiddleToast('예약 시간이 지나 변경되었습니다', '주문 전에 시간을 확인해주세요');
    if (typed) {
      const { address_detail, calling_code, telephone } = typed;
      // A house number belongs to its street.
      ship.patchValue({ calling_code, telephone, ...(typed.address === order.ship.address && { address_detail }) });
    }
    if (this.isNumberChanged()) ship.controls.telephone.markAsDirty();
    const { user_coupon_id } = form.getRawValue();
    const isUsable = user_info.user_coupons.some(({ id, disabled }) => !disabled && sameId(id, user_coupon_id));
    if (user_coupon_id && !isUsable) {
      form.patchValue({ user_coupon_id: '' });
      void this.toastService.warningMiddleToast('선택하신 바우처는 이 주문에 사용할 수 없습니다');
    }
    const spent = this.pointOption()?.use_point ?? this.unpaid?.use_point;
    this.pointOption.set(shop_info.point_options.find(({ use_point }) => use_point === spent) ?? null);
    this.quotation.set(undefined);
    this.info.set(info);
    this.orderForm.use(form);
    this.shipForm.use(ship);
    if (order.shop_delivery_type === 'lalamove') this.getLalamoveQuotation();
  }

  /** The courier's price depends on how it is paid. Without an answer the backend's fee stays. */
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

  private initOrderShipForm(): void {
    const { address, address_detail, lat, lng } = this.orderShip();
    const { calling_code, telephone } = this.user();
    const form = this.builder.buildOrderShipEditForm({
      address,
      address_detail,
      lat,
      lng,
      calling_code,
      telephone: telephone ?? '',
    });
    this.shipForm.use(form);
  }

  private getMe(): void {
    this.auth
      .me()
      .pipe(finalize(() => this.isUserLoading.set(false)))
      // Without an answer the stored user has to do.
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
