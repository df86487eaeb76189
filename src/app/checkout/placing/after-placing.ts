import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom, merge } from 'rxjs';

import { OrderEventService } from '@/core/events/order-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { BugReportService, errorText } from '@/core/http/bug-report-service';
import { Id } from '@/core/records/common';
import { orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderShip } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { ConnectService } from '@/realtime/connect-service';
import { OrderAnnouncer } from '@/realtime/order-announcer';
import { Turns } from '@/realtime/turns';
import { CartService } from '@/shared/cart/cart-service';

import { AcceptedOrder } from '../card/payment-service';
import { Begun, BegunOrder } from './begun-order';

/** One order is placed at a time, also by several windows. */
export const placingTurn = 'tovelo:placing';

/** What follows once the backend has accepted an order, on whichever way it got there. */
@Injectable({ providedIn: 'root' })
export class AfterPlacing {
  private readonly alertService = inject(AlertService);
  private readonly begunOrder = inject(BegunOrder);
  private readonly bugReportService = inject(BugReportService);
  private readonly cartService = inject(CartService);
  private readonly connectService = inject(ConnectService);
  private readonly nav = inject(NavController);
  private readonly orderAnnouncer = inject(OrderAnnouncer);
  private readonly orderEventService = inject(OrderEventService);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly turns = inject(Turns);
  private readonly userService = inject(UserService);

  /** A late order whose customer has agreed to another one since: the cart is for that. */
  private passedOver?: Id;

  init(): Promise<void> {
    merge(this.connectService.back, this.orderAnnouncer.decided).subscribe(() => void this.learn());
    return this.learn();
  }

  /** The order is there whatever fails now, and what is left of it goes on by itself: nobody may order it again. */
  async realtimeOrder(accepted: AcceptedOrder, ship?: OrderShip | null): Promise<void> {
    const { left, error } = await this.orderAnnouncer.announce(accepted.order, accepted.order_message);
    await this.emptyCart(accepted);
    await this.begunOrder.end();
    if (left) this.error(left, error);
    else void this.toastService.successTopToast('주문이 접수되었습니다');
    if (ship) await this.userService.saveOrderShipAndSaveLatest(ship);
  }

  /** The customer has given it up for lost and agreed to another one, which isn't sent: do they want both? */
  async tellEarlier({ order, order_message }: AcceptedOrder): Promise<void> {
    const begun = await this.begunOrder.read();
    const { left, error, isUndecided } = await this.orderAnnouncer.announce(order, order_message, begun?.begun_at);
    if (isUndecided) {
      this.passedOver = order.id;
      return this.orderAnnouncer.askAgain();
    }
    await this.begunOrder.end();
    if (left) this.error(left, error);
    this.askForBoth();
  }

  async gotoOrders(): Promise<void> {
    this.orderEventService.publishOrderSegChange('orders');
    await this.nav.navigateRoot('/order', { replaceUrl: true });
  }

  error(category: string, error: unknown): void {
    void this.toastService.networkToast();
    const report = { category, description: errorText(error), order_id: '' };
    firstValueFrom(this.bugReportService.add(report)).catch(() => {});
  }

  /** Whoever was left in doubt about an order learns what became of it as soon as the backend can be asked. */
  private async learn(): Promise<void> {
    // The gateway's return is a page of its own, which does the same.
    if (this.router.url.startsWith('/payments/') || !(await this.begunOrder.read())) return;
    await this.turns.take(placingTurn, async () => {
      const begun = await this.begunOrder.read();
      const accepted = await this.begunOrder.find().catch(() => null);
      if (!begun || accepted === null) return;
      await (accepted ? this.tellFound(begun, accepted) : this.tellLost(begun));
    });
  }

  private async tellLost(begun: Begun): Promise<void> {
    // Who has left the gateway without paying knows it.
    if (!begun.order_invoice_id && !begun.isGivenUp) {
      void this.toastService.warningLongMiddleToast('주문이 접수되지 않았습니다', '다시 주문해 주세요');
    }
    await this.begunOrder.giveUp(begun);
  }

  private async tellFound({ ship, begun_at }: Begun, accepted: AcceptedOrder): Promise<void> {
    const { order, order_message } = accepted;
    if (sameId(order.status, orderStatus.cancelled)) return this.begunOrder.end();
    const { isUndecided } = await this.orderAnnouncer.announce(order, order_message, begun_at);
    // With its customer's answer this comes again.
    if (isUndecided) return;
    const wasInCart = !sameId(order.id, this.passedOver) && (await this.emptyCart(accepted));
    await this.begunOrder.end();
    if (ship) await this.userService.saveOrderShipAndSaveLatest(ship);
    if (!this.router.url.startsWith('/checkout')) {
      const { id, room_id, shop } = order;
      const header = this.alertService.text('주문이 접수되었습니다');
      await this.toastService.notificationToast(header, shop.name ?? '', `/chats/${room_id}/orders/${id}`, 8000);
    } else if (wasInCart) {
      void this.toastService.successTopToast('주문이 접수되었습니다');
      await this.gotoOrders();
    } else this.askForBoth();
  }

  private askForBoth(): void {
    void this.alertService.confirm(
      '먼저 하신 주문이 접수되었습니다',
      () => void this.gotoOrders(),
      '지금 확인하신 주문은 보내지 않았습니다. 장바구니는 그대로 있습니다',
      '주문보기',
      '닫기',
    );
  }

  /** Answers whether it still held what was ordered. */
  private async emptyCart(accepted: AcceptedOrder): Promise<boolean> {
    const begun = await this.begunOrder.read();
    return !!begun && !(await this.begunOrder.isEarlier(accepted)) && this.cartService.deleteOrdered(begun.cart);
  }
}
