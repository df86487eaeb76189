import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { Id } from '@/core/records/common';
import { DeliveryOrder } from '@/core/records/order';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { OrderService } from '@/core/transactions/order-service';
import { DeliveryOrderRealtimeService } from '@/realtime/delivery-order-realtime-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { RealtimeDeliveryOrder, RealtimeOrder } from '@/realtime/records';

import { assigned, assigning } from './assigning';
import { DeliveryRealtimeService, timesOf } from './delivery-realtime-service';

type Answer = { order_message: string; worker_id: Id | null };

/** Gives an agency's job to one of its deliverers, or takes it back. */
@Injectable({ providedIn: 'root' })
export class DeliveryOrderComponentService {
  private readonly deliveryOrderRealtimeService = inject(DeliveryOrderRealtimeService);
  private readonly deliveryOrderService = inject(DeliveryOrderService);
  private readonly deliveryRealtimeService = inject(DeliveryRealtimeService);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly toastService = inject(ToastService);

  private readonly assign = assigning();

  /**
   * An empty `chosen` takes the job from whoever has it, also when that is somebody else by now than `known`. `done` is
   * called once everybody has been told, and `farewell` before: whoever is out of a room can say nothing there.
   */
  async updateDeliveryWorker(
    known: Id | null | undefined,
    chosen: Id | null | undefined,
    job: DeliveryOrder,
    done: (answer: Answer, job: DeliveryOrder) => void,
    farewell?: () => Promise<unknown>,
  ): Promise<void> {
    const answer = await this.assign(async () => {
      const said = await firstValueFrom(this.deliveryOrderService.updateDelivery(job, { worker_id: chosen ?? '' }));
      const { worker_id, worker, updated_at, order_message } = said;
      Object.assign(job, { worker_id, worker, updated_at, order: said.order });

      const live = job as RealtimeDeliveryOrder;
      const order = said.order as RealtimeOrder;
      const now = await this.orderRealtimeService.getOrderOnce(order.id!);
      Object.assign(order, now && timesOf(now));
      const before = now ? now.worker_id : known;
      await farewell?.();
      for (const id of new Set([before, known].flatMap((one) => (one ? [String(one)] : [])))) {
        await this.deliveryOrderRealtimeService.deleteDeliveryOrder(live, order, id);
      }
      if (worker_id && worker) await this.deliveryRealtimeService.createDeliveryOrder(live, order_message);
      await this.deliveryOrderRealtimeService.updateDeliveryOrder(live, ['worker_id', 'worker', 'updated_at', 'order']);
      await this.orderRealtimeService.updateOrder(order, ['worker_id', 'worker']);

      const told = { before_worker_id: before ?? '', delivery_type: 'shop' };
      await firstValueFrom(this.orderService.updateDeliveryNotification(order, told));
      void this.toastService.warningTopToast(assigned(chosen));
      return said;
    });
    if (answer) done(answer, job);
  }
}
