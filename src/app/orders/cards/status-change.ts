import { Injectable, inject } from '@angular/core';

import { ToastService } from '@/core/feedback/toast-service';
import { OrderStatus } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';

import { LiveOrder } from './live-order';

/** Moves an order on from a list. */
@Injectable({ providedIn: 'root' })
export class StatusChange {
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly toastService = inject(ToastService);

  /**
   * The backend decides, then everybody sees it, then they are told. Fails when the backend refuses, which has been
   * said by then. Without a live write the order has moved on all the same.
   */
  async run(order: LiveOrder, status: OrderStatus): Promise<LiveOrder> {
    const { order_message, delivery_start_timestamp, reply_time, delivery_time, updated_at } =
      await this.orderRealtimeService.takeStep(order, status);
    const changed = { ...order, status, delivery_start_timestamp, reply_time, delivery_time, updated_at };
    try {
      const isFirst = await this.orderRealtimeService.updateOrderStatus(changed, order_message);
      if (!isFirst) {
        // Somebody ended it in the same moment; the list tells the rest.
        void this.toastService.warningTopToast('변경할 수 없는 주문상태입니다');
        return order;
      }
    } catch {
      void this.toastService.dangerTopToast(
        '실시간 주문상태변경에 실패하였습니다. 문제가 지속될시 담당자에게 문의바랍니다',
      );
      return changed;
    }
    void this.toastService.successTopToast('주문상태가 변경되었습니다');
    this.orderService.changeStatusNotification(order).subscribe({ error: () => undefined });
    return changed;
  }
}
