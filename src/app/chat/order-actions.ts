import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { formatDate, readDate } from '@/core/format/date';
import { momentAt } from '@/core/format/local-iso';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { shopTime } from '@/core/format/shop-time';
import { typedAmount } from '@/core/format/typed-amount';
import { ModalController } from '@/core/overlays/modal-controller';
import { Order } from '@/core/records/order';
import { OrderStatus, orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';
import { LalamoveApiOrderService } from '@/delivery/courier/lalamove-api-order-service';
import { DeliveryAssignment } from '@/delivery/delivery-assignment';
import { chooseShopWorker } from '@/delivery/open-worker-modals';
import { askCancelReason, askCookingMinutes, askDelay } from '@/orders/modals/open-order-modals';
import { OrderMove } from '@/orders/order-move';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { GrabScreen, GrabService } from '@/shared/outside/grab-service';
import { ChatUtil } from '@/shared/rights/chat-util';

import { ChatPage } from './chat-page';
import { openReservationDate } from './open-reservation-date';
import { Room } from './room';
import { RoomSending } from './room-sending';

const prepaid = '카드로 결제된 주문은 배달비를 변경할 수 없습니다';

/** Carries out what is tapped in the bars of an order's room. */
@Injectable()
export class OrderActions {
  private readonly alertService = inject(AlertService);
  private readonly assignment = inject(DeliveryAssignment);
  private readonly chatPage = inject(ChatPage);
  private readonly chatUtil = inject(ChatUtil);
  private readonly grabService = inject(GrabService);
  private readonly lalamoveApiOrderService = inject(LalamoveApiOrderService);
  private readonly modals = inject(ModalController);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly orderMove = inject(OrderMove);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly failures = inject(Failures);
  private readonly room = inject(Room);
  private readonly sending = inject(RoomSending);
  private readonly toastService = inject(ToastService);

  /** A new order counts as confirmed when the shop's owner opens it. */
  begin(): void {
    const order = this.room.order();
    const isOwner = sameId(order?.shop?.user_id, this.room.currentUser()?.id);
    if (order && Number(order.status) === orderStatus.received && isOwner)
      void this.changeOrderStatus(orderStatus.confirmed);
  }

  async changeOrderStatus(status: OrderStatus, status_message = ''): Promise<void> {
    const order = this.room.order()!;
    if (status === orderStatus.completed && this.isCourierOnItsWay()) {
      void this.toastService.warningTopToast('라라무브 주문이 진행 중입니다. 라라무브 주문을 종료해 주세요');
      return;
    }
    const changes = await this.run(
      () => this.orderMove.move(order, status, 'middle', status_message),
      '주문 상태를 변경중입니다',
    );
    if (!changes) return;
    this.change(changes);
    if (status === orderStatus.cancelled && order.payment_method === 'online-card') this.room.loadTransactionPage();
  }

  /** Asks for the cooking time first, and changes the status even without an answer. */
  async changeCookingStatus(status: OrderStatus): Promise<void> {
    const { data, role } = await askCookingMinutes(this.modals, this.room.order()!, false);
    if (role === 'changed')
      void this.saveMinutes({ cooking_minute: data!.cookingMinute }, false).catch((reason: unknown) =>
        this.failures.tell(reason),
      );
    await this.changeOrderStatus(status);
  }

  async orderCancelConfirm(): Promise<void> {
    if (this.isHeldByCourier()) return;
    const { shop, user_id } = this.room.order()!;
    const { data } = await askCancelReason(this.modals, shop?.user_id, user_id);
    // A courier may have been called meanwhile.
    if (data?.state === 'selected' && !this.isHeldByCourier())
      await this.changeOrderStatus(orderStatus.cancelled, data.statusMessage);
  }

  async presentChangeCookingMinuteModal(): Promise<void> {
    const { data, role } = await askCookingMinutes(this.modals, this.room.order()!);
    if (role === 'changed') await this.run(() => this.saveMinutes({ cooking_minute: data!.cookingMinute }));
  }

  async presentChangePreDelaySecModal(): Promise<void> {
    const { data, role } = await askDelay(this.modals, this.room.order()!);
    if (role === 'changed') await this.run(() => this.saveMinutes({ pre_delay_sec: data!.preDelaySec }));
  }

  orderFinish(): void {
    void this.alertService.confirm('주문을 마감 하시겠습니까?', async () => {
      const order = this.room.order()!;
      const isDone = await this.run(async () => {
        await firstValueFrom(this.orderService.orderFinish(order, order));
        return true;
      });
      if (isDone) this.change({ status: orderStatus.completed });
    });
  }

  updateArrivedCount(): void {
    void this.alertService.confirm('도착알림을 발송하시겠습니까?', async () => {
      const answer = await this.run(() => firstValueFrom(this.orderService.updateArrivedCount(this.room.order()!)));
      if (!answer) return;
      void this.toastService.warningMiddleToast('도착알림을 발송하였습니다');
      await this.orderRealtimeService
        .updateOrder(this.change({ arrived_count: answer.arrived_count }), ['arrived_count'])
        .catch((error: unknown) => console.warn('live order', error));
    });
  }

  async changeReservationDate(): Promise<void> {
    const order = this.room.order()!;
    const timezone = order.shop?.timezone;
    const { data: date } = await openReservationDate(this.modals, order.reservation_date, timezone);
    if (!date) return;
    const answer = await this.run(() =>
      firstValueFrom(this.orderService.updateReservationDate(order, { reservation_date: momentAt(date, timezone)! })),
    );
    if (!answer) return;
    const { reservation_date } = answer;
    const text = `예약일자변경 ${formatDate(readDate(shopTime(reservation_date, timezone))!, 'M-dd HH:mm')}`;
    void this.toastService.warningTopToast('예약정보가 변경되었습니다');
    await this.orderRealtimeService
      .updateOrderWithMessage(this.change({ reservation_date }), ['reservation_date'], text)
      .catch((error: unknown) => console.warn('live order', error));
  }

  /** Lets the shop choose a deliverer; everybody else sees the map. */
  async presentShopWorkerListModal(): Promise<void> {
    const order = { ...this.room.order()! };
    if (!this.chatUtil.iamShop(order, this.room.currentUser())) return void this.chatPage.openMap();
    const { data } = await chooseShopWorker(this.modals, order);
    if (data?.state === 'selected' && order.delivery_type === 'grab')
      await this.sending.sendMessage(data.orderMessage!);
  }

  openChangeShipPrice(): void {
    const { ship_price, currency } = this.room.order()!;
    if (this.isPrepaid()) return void this.toastService.warningTopToast(prepaid);
    const placeholder = this.mycurrency.transform(ship_price, currency);
    this.askAmount('변경하실 금액을 입력해주세요', '', '변경', placeholder, undefined, async (price) => {
      const answer = await this.run(() =>
        firstValueFrom(
          this.orderService.changePrice(this.room.order()!.id!, {
            order: { ship_price: price },
            is_notification: true,
          }),
        ),
      );
      if (answer) this.take(answer.order, 'ship_price', 'grand_total');
    });
  }

  confirmChangeShipGrab(): void {
    if (this.isHeldByCourier()) return;
    void this.alertService.confirm('그랩 배달로 변경하시겠습니까?', async () => {
      await this.openShopToCustomerExpressGrab();
      this.askFee('grab', this.isPrepaid() ? '그랩 배달로 변경하시겠습니까?' : '견적 비용을 입력해주세요');
    });
  }

  confirmChangeShipApp(): void {
    if (this.isHeldByCourier()) return;
    this.askFee('app', '자체 배달로 변경하시겠습니까?', '배달 비용을 입력해주세요');
  }

  async confirmChangeShipLalamove(): Promise<void> {
    const answer = await this.run(
      () => firstValueFrom(this.lalamoveApiOrderService.createOrderQuotation({ order_id: this.room.order()!.id! })),
      '견적정보를 가져오는 중입니다. 잠시만 기다려주세요',
    );
    if (!answer || this.room.acting.isLeft()) return;
    const { error_id, error_message: refusal, quotation } = answer;
    const { delivery_price: price, currency = '' } = quotation ?? {};
    if (error_id || !price) {
      void this.toastService.warningTopToast((typeof refusal === 'string' ? refusal : refusal?.message) ?? '');
      return;
    }
    const quote = `${this.alertService.text('라라무브 배달 견적')} : ${this.mycurrency.transform(price, currency)}`;
    this.askFee('lalamove', '라라무브 배달로 변경하시겠습니까?', quote, price, currency);
  }

  openShopToCustomerExpressGrab = () => this.openGrab('EXPRESS');
  openGrabCustomerToShop = () => this.openGrab('BOOKING');

  gotoShopCustomer(): void {
    void this.chatPage.gotoShopCustomer(this.room.order()?.user_id);
  }

  /** Resolves to nothing when another action runs or this one fails; the failure has been told by then. */
  private run<T>(action: () => Promise<T>, text = ''): Promise<T | undefined> {
    return this.room.acting.run(action, text).catch((error: unknown) => {
      console.info('an action of the room', error);
      return undefined;
    });
  }

  private async saveMinutes(
    order: { cooking_minute: number } | { pre_delay_sec: number },
    is_notification = true,
  ): Promise<void> {
    const answer = await firstValueFrom(
      this.orderService.changeShippingTime(this.room.order()!.id!, { order, is_notification }),
    );
    this.take(answer.order, ...(Object.keys(order) as (keyof Order)[]), 'pre_shipping_sec');
  }

  /** Asks for the new delivery fee, unless a card has already paid. */
  private askFee(partner: string, header: string, message = '', price?: number, unit?: string): void {
    const { currency = '', ship_price = 0 } = this.room.order()!;
    const change = (fee: number) => this.changeShopDeliveryType(partner, fee);
    if (this.isPrepaid()) void this.alertService.confirm(header, () => void change(ship_price), prepaid);
    else this.askAmount(header, message, '확인', unit ?? currency, price, change);
  }

  private async changeShopDeliveryType(shop_delivery_type: string, ship_price: number): Promise<void> {
    if (shop_delivery_type !== 'lalamove' && this.isHeldByCourier()) return;
    const order = this.room.order()!;
    const change = () =>
      firstValueFrom(
        this.orderService.changeShopDeliveryType(order.id!, {
          order: { shop_delivery_type, ship_price },
          is_notification: true,
        }),
      );
    const answer = await this.run(() =>
      shop_delivery_type === 'app' ? change() : this.assignment.release(order, change),
    );
    if (answer) this.take(answer.order, 'shop_delivery_type', 'ship_price', 'grand_total');
  }

  private askAmount(
    header: string,
    message: string,
    button: string,
    placeholder: string,
    value: number | undefined,
    done: (price: number) => Promise<void>,
  ): void {
    const take = ({ price1 }: { price1: string }) => {
      const price = typedAmount(price1);
      if (/^\d/.test(price) && Number(price) >= 0) return void done(Number(price));
      void this.toastService.warningTopToast('금액을 입력해주세요');
      return false;
    };
    void this.alertService.promptNumber(header, take, message, button, placeholder, value);
  }

  private async openGrab(screen: GrabScreen): Promise<void> {
    const { id, ship, shop } = this.room.order() ?? {};
    if (!id || !ship || !shop) return;
    const place = ({ lat, lng, address }: { lat?: number; lng?: number; address?: string }) => ({
      lat: lat!,
      lng: lng!,
      address: address ?? '',
    });
    const [customer, store] = [place(ship), place(shop)];
    if (screen === 'EXPRESS') await this.grabService.openGrab(customer, store, screen);
    // Who picks the order up may have told only their part of town.
    else await this.grabService.openGrab(store, customer.address ? customer : undefined, screen);
  }

  private isPrepaid = () => this.room.order()?.payment_method === 'online-card';

  private isCourierOnItsWay = () => this.chatUtil.progressLalamove(this.room.order()?.progress_lalamove_api_order);

  private isHeldByCourier(): boolean {
    if (!this.isCourierOnItsWay()) return false;
    void this.toastService.warningTopToast('라라무브 주문이 진행 중입니다. 먼저 라라무브 주문을 종료해 주세요');
    return true;
  }

  /** Shows the backend's answer until the live order has it, too. */
  private change(fields: Partial<Order>): Order {
    const order = { ...this.room.order()!, ...fields };
    this.room.order.set(order);
    return order;
  }

  private take(answer: Partial<Order>, ...fields: (keyof Order)[]): void {
    this.change(Object.fromEntries(fields.map((field) => [field, answer[field]])));
  }
}
