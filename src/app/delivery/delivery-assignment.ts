import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { noAnswer } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { Assigned, OrderService } from '@/core/transactions/order-service';
import { assignment } from '@/realtime/order-mirror';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { Rs } from '@/realtime/realtime-paths';
import { DeliveryChoice, Steps } from '@/realtime/steps';

import { assigned, assigning } from './assigning';

/** Hands an order to whoever brings it, and takes it from whoever did before. */
@Injectable({ providedIn: 'root' })
export class DeliveryAssignment {
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly rs = inject(Rs);
  private readonly steps = inject(Steps);
  private readonly toastService = inject(ToastService);

  private readonly assign = assigning();

  /** Resolves to the backend's words about it, or to nothing when a step failed or somebody else's choice stands. */
  updateDelivery(order: Order, choice: DeliveryChoice): Promise<string | undefined> {
    return this.assign(async () => {
      // Another phone may have called a courier since the choice was opened.
      const now = await this.orderRealtimeService.getOrderOnce(order.id!);
      const isGone = choice.type && now && now.shop_delivery_type !== order.shop_delivery_type;
      const answer = isGone ? this.tellOvertaken() : await this.handOver(order, choice);
      if (!answer) return undefined;
      for (const field of assignment) Object.assign(order, { [field]: answer[field] });
      void this.toastService.warningTopToast(
        choice.type === 'agency'
          ? '배달 대행사에 배달 주문을 접수하였습니다. 접수완료까지 잠시만 기다려주세요'
          : assigned(choice.workerId),
      );
      return answer.order_message;
    });
  }

  /**
   * Whoever has the order is off it, and knows, before it `goes` to a courier; refused there, it is theirs again. Part of
   * an action, which tells of failures. Resolves to nothing when somebody else's choice stands.
   */
  async release<T>(shown: Pick<Order, 'id' | 'delivery_type'>, goes: () => Promise<T>): Promise<T | undefined> {
    // Another phone may just have given it out, or this one have been cut off before it could tell.
    const order = await firstValueFrom(this.orderService.getById(shown.id!));
    const { delivery_type: type, worker_id: workerId, agency_id: agencyId, grab_price: price } = order;
    if (!type && !shown.delivery_type) return goes();
    if (!(await this.handOver(order, { type: '' }))) return undefined;
    try {
      const answer = await goes();
      void this.toastService.warningTopToast(assigned(''));
      return answer;
    } catch (reason) {
      // Without an answer it may well have gone.
      if (type && reason !== noAnswer) await this.handOver(order, { type, workerId, agencyId, price });
      throw reason;
    }
  }

  private async handOver(order: Order, choice: DeliveryChoice): Promise<Assigned | undefined> {
    const to = { ...choice, room: this.rs.getRoomId() };
    const { answer, outcome } = await this.steps.assignments.take({ ...order }, to);
    if (outcome === 'untold') throw new Error('Nobody knows yet who brings the order.');
    return outcome === 'told' ? answer : this.tellOvertaken();
  }

  private tellOvertaken(): undefined {
    void this.toastService.warningTopToast('그동안 다른 사람도 같은 항목을 변경했습니다');
  }
}
