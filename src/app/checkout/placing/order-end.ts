import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { BugReportService, errorText } from '@/core/http/bug-report-service';
import { sameId } from '@/core/records/same-id';
import { OrderShip } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { PlacedOrders } from '@/realtime/placed-orders';
import { CartService } from '@/shared/cart/cart-service';
import { OrderEventService } from '@/shared/small/order-event-service';

import { AcceptedOrder } from '../card/payment-service';
import { BegunOrder } from './begun-order';

/** What follows once the backend has accepted an order, on whichever way it got there. */
@Injectable({ providedIn: 'root' })
export class OrderEnd {
  private readonly begunOrder = inject(BegunOrder);
  private readonly bugReportService = inject(BugReportService);
  private readonly cartService = inject(CartService);
  private readonly nav = inject(NavController);
  private readonly orderEventService = inject(OrderEventService);
  private readonly placedOrders = inject(PlacedOrders);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  /** The order is there whatever fails now, and what is left of it goes on by itself: nobody may order it again. */
  async realtimeOrder({ order, order_message }: AcceptedOrder, ship?: OrderShip | null): Promise<void> {
    const { left, error } = await this.placedOrders.announce(order, order_message);
    await this.begunOrder.end();
    if (left) this.error(left, error);
    else void this.toastService.successTopToast('주문이 접수되었습니다');
    // Somebody may have begun with another shop's cart meanwhile.
    if (sameId((await this.cartService.getCart())?.shop_id, order.shop_id)) await this.cartService.deleteCart();
    if (ship) await this.userService.saveOrderShipAndSaveLatest(ship);
  }

  async gotoOrders(): Promise<void> {
    this.orderEventService.publishOrderSegChange('orders');
    await this.nav.navigateRoot('/order', { replaceUrl: true });
  }

  /** An order whose acceptance the app didn't hear of before it was closed. */
  async init(): Promise<void> {
    // The gateway's return is a page of its own, which does the same.
    if (this.router.url.startsWith('/payments/')) return;
    const accepted = await this.begunOrder.find().catch(() => undefined);
    if (!accepted) return;
    await this.realtimeOrder(accepted, accepted.ship);
    if (this.router.url.startsWith('/checkout')) await this.gotoOrders();
  }

  error(category: string, error: unknown): void {
    void this.toastService.networkToast();
    const report = { category, description: errorText(error), order_id: '' };
    firstValueFrom(this.bugReportService.add(report)).catch(() => {});
  }
}
