import { Injectable, inject } from '@angular/core';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Order } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';
import { OrderService } from '@/core/transactions/order-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';

/** The one way for an order to move on, from its card or in its room: the backend is asked, then everybody is told. */
@Injectable({ providedIn: 'root' })
export class OrderMove {
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);

  /** What the step changes in the order, and the words for everybody. Fails when the backend refuses. */
  async ask(order: Order, status: OrderStatus, reason = ''): Promise<{ step: Partial<Order>; words: string }> {
    void this.soundService.playSelection();
    const { order_message, delivery_start_timestamp, reply_time, delivery_time, updated_at } =
      await this.orderRealtimeService.takeStep(order, status, reason);
    const step = { status, delivery_start_timestamp, reply_time, delivery_time, updated_at };
    return { step, words: order_message };
  }

  /**
   * Says at this place of the screen that it worked. Answers false when somebody else ended the order in the same
   * moment. Without a live write it has moved on all the same.
   */
  async tell(order: Order, words: string, place: 'top' | 'middle'): Promise<boolean> {
    try {
      if (!(await this.orderRealtimeService.updateOrderStatus(order, words))) {
        void this.toastService.warningTopToast('변경할 수 없는 주문상태입니다');
        return false;
      }
    } catch (error) {
      console.warn('live order', error);
      const failed = '실시간 주문상태변경에 실패하였습니다. 문제가 지속될시 담당자에게 문의바랍니다';
      void this.toastService.dangerTopToast(failed);
      return true;
    }
    const done = '주문상태가 변경되었습니다';
    void (place === 'top' ? this.toastService.successTopToast(done) : this.toastService.successMiddleToast(done));
    this.orderService.changeStatusNotification(order).subscribe({ error: () => undefined });
    return true;
  }
}
