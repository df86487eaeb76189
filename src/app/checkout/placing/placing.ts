import { Injectable, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { openPhoneVerify } from '@/account/profile/open-phone-verify';
import { CardPayment } from '@/checkout/card/card-payment';
import { GaService } from '@/core/analytics/ga-service';
import { AppsFlyerService } from '@/core/device/apps-flyer-service';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { shopTime } from '@/core/format/shop-time';
import { AppEventService } from '@/core/market/app-event-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { noAnswer } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { isCancelled } from '@/core/records/order-status';
import { OrderService } from '@/core/transactions/order-service';
import { OtherAccount } from '@/core/user/other-account';
import { UserService } from '@/core/user/user-service';
import { BrowserWindow } from '@/platform/browser-window';
import { ConnectService } from '@/realtime/connect-service';
import { Turns } from '@/realtime/turns';
import { busy } from '@/shared/once/busy';
import { leaving } from '@/shared/once/way-back';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { AcceptedOrder } from '../card/payment-service';
import { gotoShopConfirm } from '../cart/goto-shop-confirm';
import { Checkout } from '../page/checkout';
import { PlaceOrderRequest } from '../page/checkout-info';
import { AfterPlacing, placingTurn } from './after-placing';
import { Agreed, Begun, BegunOrder } from './begun-order';
import { OrderFault, orderFault } from './order-fault';

/** Users of these providers needn't verify their phone number. */
const trustedProviders = ['kakao', 'facebook'];

const messages: Partial<Record<OrderFault, string>> = {
  'no-time': '예약 시간을 선택해주세요',
  'too-far': '설정 하신 위치는 너무 멀어 배달이 불가능 한 지역 입니다. 다른 위치나 업소를 선택해 주세요',
  'no-address': '배달지 정보가 필요 합니다 \n변경하기 버튼으로 위치를 선택해 주세요',
  'no-detail': '상세주소(지번, 건물명, 호텔명)를 입력 해주세요',
  'wrong-number': '휴대폰 번호를 다시 확인해주세요',
  'unproved-number': '전화번호 인증이 필요합니다',
  'below-zero': '할인 금액이 결제 금액보다 많습니다. 할인정보를 확인해 주세요',
  'no-payment': '결제 방법을 선택해주세요',
};

/**
 * From the tap on the order button to the order's conversation: `BegunOrder` remembers what was confirmed, `AfterPlacing`
 * goes on once the backend has it, `OrderAnnouncer` shows it live and rings the shop.
 */
@Injectable()
export class Placing {
  private readonly after = inject(AfterPlacing);
  private readonly alertService = inject(AlertService);
  private readonly appEventService = inject(AppEventService);
  private readonly appsFlyerService = inject(AppsFlyerService);
  private readonly begunOrder = inject(BegunOrder);
  private readonly browser = inject(BrowserWindow);
  private readonly cardPayment = inject(CardPayment);
  private readonly checkoutState = inject(Checkout);
  private readonly connectService = inject(ConnectService);
  private readonly dateToDay = inject(DateToDayPipe);
  private readonly failures = inject(Failures);
  private readonly gaService = inject(GaService);
  private readonly loadingService = inject(LoadingService);
  private readonly modals = inject(ModalController);
  private readonly orderService = inject(OrderService);
  private readonly otherAccount = inject(OtherAccount);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly turns = inject(Turns);
  private readonly userService = inject(UserService);
  private readonly gotoShopConfirm = gotoShopConfirm();
  private readonly isLeft = leaving();

  readonly ordering = busy();
  /** An order is being sent. */
  readonly isCheckoutLoading = signal(false);
  /** The field that the customer must correct. */
  readonly wanted = signal<'no-detail' | 'wrong-number' | undefined>(undefined);

  /** One tap, one order: until this one has come to an end, further taps do nothing. */
  orderConfirm(): Promise<void> {
    return this.ordering.run(async () => {
      if (await this.otherAccount.look()) return;
      const doubt = await this.begunOrder.read();
      if (!(await this.userService.getCurrentUser())) {
        await this.router.navigateByUrl('/session/login');
      } else if ((await this.isCartSame()) && this.valid()) {
        const seen = this.seen();
        if (await this.isAgreed(seen.order)) await this.checkout(seen, doubt);
      }
    });
  }

  async presentPhoneVerifyModal(): Promise<void> {
    const { telephone, calling_code } = this.checkoutState.ship();
    const { data, role } = await openPhoneVerify(this.modals, {
      isSave: false,
      telephone: telephone!.replaceAll('-', ''),
      callingCode: calling_code,
    });
    if (role === 'verify' && data) await this.checkoutState.useVerified(data.updatedUser);
  }

  private valid(): boolean {
    const state = this.checkoutState;
    const [shop, ship, user] = [state.shopInfo(), state.ship(), state.user()];
    const order = { ...state.order(), ...state.sums() };
    if (!shop || !state.sums()) return false;
    const fault = orderFault({
      shop,
      order,
      isOffline: this.connectService.disconnectRealtime(),
      isLocation: state.isLocation(),
      isReached: state.isOrderAvailable(),
      hasAddress: state.existOrderShip(),
      addressDetail: ship.address_detail,
      isNumberWrong: state.isNumberWrong(),
      isNumberProved: trustedProviders.includes(user.provider ?? '') || state.isVerified(),
    });
    if (fault) this.refuse(fault);
    return !fault;
  }

  private refuse(fault: OrderFault): void {
    void this.soundService.playError();
    if (fault === 'offline') void this.toastService.networkToast();
    else if (fault === 'too-little') this.gotoShopConfirm(this.checkoutState.order().shop_id);
    else void this.toastService.warningMiddleToast(messages[fault]!);

    if (fault === 'unproved-number') void this.presentPhoneVerifyModal();
    this.wanted.set(undefined);
    if (fault === 'no-detail' || fault === 'wrong-number') this.wanted.set(fault);
  }

  private async isAgreed({ reservation_date, type }: PlaceOrderRequest): Promise<boolean> {
    const { on_pre_order, message, timezone } = this.checkoutState.shopInfo()!;
    const date = shopTime(reservation_date, timezone);
    const isAhead = on_pre_order && type === 'delivery';
    const time = this.dateToDay.transform(date, '', 'LLLS', this.translate.getCurrentLang() ?? undefined);
    const when = time || this.alertService.text('지금');
    let isAgreed = false;
    const question = await this.alertService.confirm(
      isAhead ? '예약 주문을 접수하시겠습니까?' : '주문을 접수하시겠습니까?',
      () => void (isAgreed = true),
      isAhead ? when : `${when}\n${this.alertService.text(message)}`,
    );
    await question.onDidDismiss();
    return isAgreed;
  }

  /**
   * Whether the cart is still the one on this page: another window may have ordered or changed it. If not, shows the
   * new amounts or the empty cart.
   */
  private async isCartSame(): Promise<boolean> {
    if (await this.checkoutState.isCartSame()) return true;
    if (await this.checkoutState.follow()) {
      void this.toastService.warningMiddleToast('금액이 변경되었습니다. 다시 확인해주세요');
    } else await this.router.navigateByUrl('/cart-basic', { replaceUrl: true });
    return false;
  }

  /** `doubt` is an order whose outcome nobody knew yet when the customer tapped. */
  private async checkout(seen: Agreed, doubt?: Begun): Promise<void> {
    // For whoever comes back with a declined card: nothing was stored while another window had changed the cart.
    this.checkoutState.choose({});
    // The card gateway of an earlier try may still be loading.
    this.browser.stay();
    const isCard = seen.order.payment_method === 'online-card';
    const work = () =>
      this.turns.take(placingTurn, async () => {
        await this.begunOrder.confirmAgain(seen.order, this.checkoutState.cart(), doubt);
        await this.orderOnce(seen);
      });
    try {
      await (isCard ? work() : this.covered(work));
    } catch (reason) {
      this.after.tellUnknown(reason);
    }
  }

  private async orderOnce(seen: Agreed): Promise<void> {
    if (!(await this.isCartSame())) return;
    const order = { ...seen.order, room_id: await this.begunOrder.roomId() };
    const agreed = { ...seen, order };
    // An earlier try may have worked although its answer was lost.
    const found = await this.begunOrder.find();
    if (found && isCancelled(found.order)) {
      // The earlier order was cancelled, and its room can't be used again: starts anew.
      await this.begunOrder.end(found.order);
      return this.orderOnce(seen);
    }
    const accepted = found ?? (await (order.payment_method === 'online-card' ? this.pay(agreed) : this.place(agreed)));
    if (accepted) await this.finish(accepted, agreed);
  }

  private async place(agreed: Agreed): Promise<AcceptedOrder | undefined> {
    await this.begunOrder.begin(agreed);
    try {
      return await firstValueFrom(this.orderService.placeOrderV2(agreed.order));
    } catch (reason) {
      // Looks twice: a request without an answer may still be on its way.
      for (const pause of reason === noAnswer ? [0, 1500] : [0]) {
        await new Promise((resolve) => setTimeout(resolve, pause));
        const accepted = await this.begunOrder.find();
        if (accepted) return accepted;
      }
      return this.refused(reason);
    }
  }

  private pay(agreed: Agreed): Promise<AcceptedOrder | undefined> {
    return this.cardPayment.onlineCardOrder(agreed, this.isLeft).catch((reason: unknown) => this.refused(reason));
  }

  /** The order didn't arrive, or the backend refused it, since prices or opening hours have changed. */
  private async refused(reason: unknown): Promise<undefined> {
    const begun = await this.begunOrder.read();
    if (begun) await this.begunOrder.giveUp(begun);
    if (reason === noAnswer) {
      void this.toastService.warningLongMiddleToast('주문이 접수되지 않았습니다', '다시 주문해 주세요');
      // The request may still be on its way.
      return void this.after.learnLater();
    }
    this.failures.tell(reason);
    void this.checkoutState.askAnew();
  }

  private async finish(accepted: AcceptedOrder, { order, isCommentSaved }: Agreed): Promise<void> {
    if (!(await this.covered(() => this.after.take(accepted)))) return;
    const isSaved = isCommentSaved && !!order.comment;
    await this.userService.saveIsSaveOrderComment(isSaved);
    await this.userService.saveOrderComment(isSaved ? order.comment : '');
    // A cart that is still there has changed since.
    await (this.isLeft() ? this.after.leaveCheckout({ isCartChanged: true }) : this.after.gotoOrders());
    this.trackOrder(accepted.order, order);
  }

  private async covered<T>(work: () => Promise<T>): Promise<T> {
    if (this.isCheckoutLoading()) return work();
    this.isCheckoutLoading.set(true);
    const cover = await this.loadingService.presentLoading('주문 접수중 입니다. \n잠시만 기다려주세요');
    try {
      return await work();
    } finally {
      this.isCheckoutLoading.set(false);
      void cover.dismiss();
    }
  }

  private seen(): Agreed {
    const state = this.checkoutState;
    const ship = state.placedShip();
    const { lat, lng, address, address_detail } = ship;
    const place = state.orderShip();
    return {
      order: { ...state.order(), ...state.sums(), bank_account: state.account(), ship },
      place,
      ship: { ...place, lat, lng, address, address_detail },
      card: state.card(),
      isCommentSaved: !!state.choice().isCommentSaved,
    };
  }

  private trackOrder({ id }: Order, { shop_id, grand_total, currency, user_coupon_id, type }: PlaceOrderRequest): void {
    const user_id = this.checkoutState.user().id;
    const fields = { label: String(id), coupon_used: !!user_coupon_id, delivery_type: type, shop_id, user_id };
    firstValueFrom(this.appEventService.add({ category: 'order_purchase', shop_id, user_id })).catch(() => {});
    this.gaService.track('order_completed', { ...fields, price: grand_total, currency });
    void this.appsFlyerService.logEvent('order_completed', grand_total, currency, fields);
  }
}
