import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom, merge } from 'rxjs';

import { closeOverlays } from '@/core/device/back-closes-overlays';
import { LoginEventService } from '@/core/events/login-event-service';
import { OrderEventService } from '@/core/events/order-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { BugReportService, errorText } from '@/core/http/bug-report-service';
import { Order } from '@/core/records/order';
import { hasEnded, isCancelled } from '@/core/records/order-status';
import { ConnectService } from '@/realtime/connect-service';
import { Announced, OrderAnnouncer } from '@/realtime/order-announcer';
import { Turns } from '@/realtime/turns';
import { CartService } from '@/shared/cart/cart-service';

import { AcceptedOrder } from '../card/payment-service';
import { Begun, BegunOrder, isEarlier, isForgotten, wantedAt } from './begun-order';

/** The lock for ordering: one order at a time, across all windows. */
export const placingTurn = 'tovelo:placing';

const longestPause = 60_000;
/** For so long an order without an answer may still reach the backend, in milliseconds. */
const onItsWay = 600_000;

/** "earlier": the customer has confirmed another order since. "undecided": it is late, and they are being asked. */
type Meaning = 'wanted' | 'earlier' | 'undecided' | 'cancelled';

function meaningOf(order: Order, begun?: Begun, isUndecided = false): Meaning {
  if (isCancelled(order)) return 'cancelled';
  if (isUndecided) return 'undecided';
  return begun && isEarlier(begun, order) ? 'earlier' : 'wanted';
}

interface Settled extends Announced {
  meaning: Meaning;
  /** The cart has changed since this was ordered from it. */
  isCartChanged?: boolean;
}

/** What happens once the backend has accepted an order, however the app learned of it. */
@Injectable({ providedIn: 'root' })
export class AfterPlacing {
  private readonly alertService = inject(AlertService);
  private readonly begunOrder = inject(BegunOrder);
  private readonly bugReportService = inject(BugReportService);
  private readonly cartService = inject(CartService);
  private readonly connectService = inject(ConnectService);
  private readonly failures = inject(Failures);
  private readonly loginEventService = inject(LoginEventService);
  private readonly nav = inject(NavController);
  private readonly orderAnnouncer = inject(OrderAnnouncer);
  private readonly orderEventService = inject(OrderEventService);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly turns = inject(Turns);
  private next?: ReturnType<typeof setTimeout>;

  init(): Promise<void> {
    const signedIn = this.loginEventService.getFirebaseLoginAfterObservable();
    merge(this.connectService.back, signedIn).subscribe(() => void this.learn());
    this.orderAnnouncer.decided.subscribe((answered) => {
      void this.turns.take(placingTurn, async () => {
        // Another window may have cancelled it meanwhile.
        const accepted = await this.begunOrder.accepted(answered.order.id!).catch(() => answered);
        const settled = await this.settle(accepted);
        this.tell(settled);
        if (settled.meaning === 'wanted') await this.leaveCheckout(settled);
      });
    });
    return this.learn();
  }

  /** Tells a customer who waits what became of their order. Resolves to whether it is the one they want. */
  async take(accepted: AcceptedOrder): Promise<boolean> {
    const { order } = accepted;
    // The page of an old payment was loaded again.
    if (hasEnded(order) && !isCancelled(order) && !(await this.begunOrder.of(order))) return false;
    const settled = await this.settle(accepted);
    this.tell(settled);
    return settled.meaning === 'wanted';
  }

  /** Nobody knows whether the order was accepted. The customer hears of it as soon as the backend answers. */
  tellUnknown(reason: unknown): void {
    if (!this.failures.isTold(reason)) void this.toastService.networkToast();
    this.learnLater();
  }

  /** Asks again after a pause, as nothing tells that the backend is back while the live connection has held. */
  learnLater(pause = 3000): void {
    clearTimeout(this.next);
    this.next = setTimeout(() => void this.learn(Math.min(2 * pause, longestPause)), pause);
  }

  /** Tells the customer that an earlier order has arrived after all, and that the new one wasn't sent. */
  askForBoth(): void {
    void this.alertService.confirm(
      '먼저 하신 주문이 접수되었습니다',
      () => void this.gotoOrders(),
      '지금 확인하신 주문은 보내지 않았습니다. 장바구니는 그대로 있습니다',
      '주문보기',
      '닫기',
    );
  }

  async gotoOrders(): Promise<void> {
    this.orderEventService.publishOrderSegChange('orders');
    await this.nav.navigateRoot('/order', { replaceUrl: true });
  }

  error(category: string, error: unknown): void {
    if (!this.failures.isTold(error)) void this.toastService.networkToast();
    const report = { category, description: errorText(error), order_id: '' };
    firstValueFrom(this.bugReportService.add(report)).catch(() => {});
  }

  /**
   * Works out what an accepted order means for its customer, and announces it. It exists whatever fails now: it must
   * never be placed again.
   */
  private async settle({ order, order_message }: AcceptedOrder): Promise<Settled> {
    const begun = await this.begunOrder.of(order);
    const announced: Announced = hasEnded(order)
      ? {}
      : await this.orderAnnouncer.announce(order, order_message, begun && wantedAt(begun));
    const settled: Settled = { ...announced, meaning: meaningOf(order, begun, announced.isUndecided) };
    // `decided` calls this again once the customer has answered.
    if (settled.meaning === 'undecided') return settled;
    if (begun && settled.meaning === 'wanted') {
      settled.isCartChanged = !(await this.cartService.deleteOrdered(begun.cart));
      await this.begunOrder.rememberPlace(begun);
    }
    await this.begunOrder.end(order);
    return settled;
  }

  private tell({ meaning, left, error }: Settled): void {
    // The customer may have closed the question.
    if (meaning === 'undecided') this.orderAnnouncer.askAgain();
    if (meaning === 'earlier') this.askForBoth();
    if (meaning === 'cancelled') void this.toastService.warningTopToast('주문이 취소되었습니다');
    else if (left) this.error(left, error);
    else if (meaning === 'wanted') void this.toastService.successTopToast('주문이 접수되었습니다');
  }

  /** After a lost answer, finds out whether the order was placed as soon as the backend can be asked. */
  private async learn(pause?: number): Promise<void> {
    const known = await this.begunOrder.read();
    if (!known || isForgotten(known)) return;
    // The page to which the gateway returns does this itself, but it may be left before it has an answer.
    if (this.router.url.startsWith('/payments/')) return this.learnLater(pause);
    await this.turns.take(placingTurn, async () => {
      const begun = await this.begunOrder.read();
      if (!begun) return;
      const accepted = await this.begunOrder.find().catch(() => null);
      if (accepted === null) return this.learnLater(pause);
      // Meanwhile somebody else may have signed in, or the page of a payment have settled it.
      if (!(await this.begunOrder.of(begun))) return;
      if (accepted) return this.tellFound(accepted);
      await this.tellLost(begun);
      // A request may still be on its way, or the gateway's word that a card was charged.
      if (Date.now() - wantedAt(begun) < onItsWay) this.learnLater(pause);
    });
  }

  private async tellLost(begun: Begun): Promise<void> {
    // Who left the gateway without paying needs no message.
    if (!begun.order_invoice_id && !begun.isGivenUp) {
      void this.toastService.warningLongMiddleToast('주문이 접수되지 않았습니다', '다시 주문해 주세요');
    }
    await this.begunOrder.giveUp(begun);
  }

  private async tellFound(accepted: AcceptedOrder): Promise<void> {
    const settled = await this.settle(accepted);
    if (settled.meaning === 'cancelled') void this.toastService.warningTopToast('주문이 취소되었습니다');
    if (settled.meaning === 'earlier') this.askForBoth();
    if (settled.meaning !== 'wanted') return;
    const { id, room_id, shop } = accepted.order;
    const header = this.alertService.text('주문이 접수되었습니다');
    void this.toastService.notificationToast(header, shop?.name ?? '', `/chats/${room_id}/orders/${id}`, 8000);
    await this.leaveCheckout(settled);
  }

  /** Leaves the checkout for the orders, unless the customer has filled the cart again. */
  async leaveCheckout({ isCartChanged }: Pick<Settled, 'isCartChanged'>): Promise<void> {
    if (!this.router.url.startsWith('/checkout')) return;
    if (!(await this.cartService.getCart())) {
      // Perhaps the customer is just being asked whether to order.
      await closeOverlays();
      await this.gotoOrders();
    } else if (isCartChanged) this.askForBoth();
  }
}
