import { Injectable, inject } from '@angular/core';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Order } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';
import { Steps } from '@/realtime/steps';

/** Shown when the backend has the new status, but the live database doesn't yet. */
export const untold = '실시간 주문상태변경에 실패하였습니다. 문제가 지속될시 담당자에게 문의바랍니다';

/** Moves an order on, from its card or in its room, and shows the outcome. */
@Injectable({ providedIn: 'root' })
export class OrderMove {
  private readonly soundService = inject(SoundService);
  private readonly steps = inject(Steps);
  private readonly toastService = inject(ToastService);

  /**
   * Resolves to what has changed in the order, or to nothing when others have taken it further meanwhile. Rejects when
   * the backend refuses, or doesn't answer.
   */
  async move(
    order: Order,
    status: OrderStatus,
    place: 'top' | 'middle',
    reason = '',
  ): Promise<Partial<Order> | undefined> {
    void this.soundService.playSelection();
    const { answer, outcome } = await this.steps.orders.take(order, status, { reason });
    if (outcome === 'overtaken') {
      void this.toastService.warningTopToast('그동안 다른 사람도 같은 항목을 변경했습니다');
      return undefined;
    }
    const { delivery_start_timestamp, reply_time, delivery_time, updated_at } = answer;
    if (outcome === 'untold') {
      void this.toastService.dangerTopToast(untold);
    } else {
      const done = '주문상태가 변경되었습니다';
      void (place === 'top' ? this.toastService.successTopToast(done) : this.toastService.successMiddleToast(done));
    }
    return { status, delivery_start_timestamp, reply_time, delivery_time, updated_at };
  }
}
