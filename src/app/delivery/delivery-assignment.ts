import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';
import { DeliveryOrderRealtimeService } from '@/realtime/delivery-order-realtime-service';
import { OrderRealtimeService, assignment } from '@/realtime/order-realtime-service';
import { isRefusal } from '@/realtime/realtime-database';
import { Rs } from '@/realtime/realtime-paths';
import { RealtimeDeliveryOrder, RealtimeOrder } from '@/realtime/records';

import { assigned, assigning } from './assigning';
import { DeliveryRealtimeService, timesOf } from './delivery-realtime-service';

/** Who brings an order: "shop", "agency", "grab", or nobody with an empty type. */
export interface DeliveryChoice {
  type: string;
  workerId?: Id | null;
  agencyId?: Id | null;
  price?: number | string | null;
}

/** Hands an order to whoever brings it, and takes it from whoever did before. */
@Injectable({ providedIn: 'root' })
export class DeliveryAssignment {
  private readonly deliveryOrderRealtimeService = inject(DeliveryOrderRealtimeService);
  private readonly deliveryRealtimeService = inject(DeliveryRealtimeService);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly rs = inject(Rs);
  private readonly toastService = inject(ToastService);

  private readonly assign = assigning();

  /**
   * Resolves to the backend's words about it, or to nothing when a step failed or somebody else's choice stands. They may
   * also have given it out since the order was looked at, and an earlier try may have got half of the way: it is taken
   * from all of them.
   */
  updateDelivery(order: Order, { type, workerId, agencyId, price }: DeliveryChoice): Promise<string | undefined> {
    const held = { ...order };
    return this.assign(async () => {
      const answer = await firstValueFrom(
        this.orderService.updateDelivery(order, {
          agency_id: agencyId ?? '',
          worker_id: workerId ?? '',
          delivery_type: type,
          grab_price: price ?? '',
          room_id: this.rs.getRoomId(),
        }),
      );
      const { order_message: text, delivery_order: job } = answer;
      for (const field of assignment) Object.assign(order, { [field]: answer[field] });

      const live = order as RealtimeOrder;
      const now = await this.orderRealtimeService.getOrderOnce(order.id!);
      Object.assign(live, now && timesOf(now));
      let later = await this.later(order);
      if (!later) {
        let refusal: Error | undefined;
        try {
          await this.deliveryRealtimeService.takeFrom(live, [now, held]);
          if (answer.worker_id && answer.worker) await this.deliveryRealtimeService.createOrder(live, text);
          await this.orderRealtimeService.updateOrder(live, assignment);
          if (job) await this.deliveryOrderRealtimeService.createOrder(job, text);
        } catch (error) {
          // The database takes no choice that another one has overtaken.
          if (!isRefusal(error)) throw error;
          refusal = error as Error;
        }
        later = await this.later(order);
        if (refusal && !later) throw refusal;
        if (later) await this.giveWay(live, later, job);
        const before = later ? answer.worker_id : (now ?? held).worker_id;
        await firstValueFrom(this.orderService.updateDeliveryNotification(order, { before_worker_id: before ?? '' }));
      }
      if (later) {
        void this.toastService.warningTopToast('그동안 다른 사람도 같은 항목을 변경했습니다');
        return undefined;
      }
      void this.toastService.warningTopToast(
        type === 'agency'
          ? '배달 대행사에 배달 주문을 접수하였습니다. 접수완료까지 잠시만 기다려주세요'
          : assigned(workerId),
      );
      return text;
    });
  }

  /** The order as somebody has given it out since, if that is known. Every assignment has a room of its own. */
  private async later({ id, delivery_room_id }: Pick<Order, 'id' | 'delivery_room_id'>): Promise<Order | undefined> {
    const last = await firstValueFrom(this.orderService.getById(id!)).catch(() => undefined);
    return (last?.delivery_room_id || '') === (delivery_room_id || '') ? undefined : last;
  }

  /** Of two phones that choose in the same moment the backend's last one counts; the other takes back what it wrote. */
  private async giveWay(order: RealtimeOrder, later: Order, job?: RealtimeDeliveryOrder): Promise<void> {
    if (job) await this.deliveryOrderRealtimeService.updateDeliveryOrder({ ...job, status: 'canceled' }, ['status']);
    for (let last: Order | undefined = later; last; last = await this.later(order)) {
      if (!sameId(last.worker_id, order.worker_id)) await this.deliveryRealtimeService.takeFrom(order, [{ ...order }]);
      for (const field of assignment) Object.assign(order, { [field]: last[field] });
      await this.orderRealtimeService.updateOrder(order, assignment);
    }
  }
}
