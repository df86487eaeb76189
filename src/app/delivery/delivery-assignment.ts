import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { Failures } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { quietly } from '@/core/http/api';
import { noAnswer } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { hasEnded } from '@/core/records/order-status';
import { Assigned, OrderService } from '@/core/transactions/order-service';
import { assignment } from '@/realtime/backend-state';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { Rs } from '@/realtime/realtime-paths';
import { DeliveryChoice, Steps } from '@/realtime/steps';
import { ChatUtil } from '@/shared/rights/chat-util';

import { assigned, assigning } from './assigning';

/** Hands an order to whoever brings it, and takes it from whoever did before. */
@Injectable({ providedIn: 'root' })
export class DeliveryAssignment {
  private readonly chatUtil = inject(ChatUtil);
  private readonly failures = inject(Failures);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly rs = inject(Rs);
  private readonly steps = inject(Steps);
  private readonly toastService = inject(ToastService);

  private readonly assign = assigning();

  /** Resolves to the backend's message; to undefined after a failure, or when another phone was faster. */
  updateDelivery(order: Order, choice: DeliveryChoice): Promise<string | undefined> {
    return this.assign(order.id!, choice, async () => {
      const isGone = choice.type && (await this.hasGoneToCourier(order));
      const answer = isGone ? this.tellOvertaken() : await this.handOver(order, choice);
      if (!answer) return undefined;
      if (choice.type && !this.chatUtil.isWithCourier(order)) void this.relieveLate(order);
      for (const field of assignment) Object.assign(order, { [field]: answer[field] });
      void this.toastService.warningTopToast(
        choice.type === 'agency'
          ? '배달 대행사에 배달 주문을 접수하였습니다. 접수완료까지 잠시만 기다려주세요'
          : assigned(choice.workerId),
      );
      // A backend may have no words for taking an order back.
      return answer.order_message ?? '';
    });
  }

  /**
   * Takes the order from its deliverer before it `goes` to a courier. If `goes` fails, nobody brings the order,
   * which the shop has read by then. With a `partner`, only while the order is still theirs. Call it within an action,
   * which shows errors. Resolves to undefined when another phone was faster.
   */
  async release<T>(
    shown: Pick<Order, 'id' | 'delivery_type'>,
    goes: () => Promise<T>,
    partner?: string,
  ): Promise<T | undefined> {
    // Asked again: another phone may have changed the deliverer, perhaps without reaching the live database.
    const order = await firstValueFrom(this.orderService.getById(shown.id!)).catch((reason: unknown) => {
      // Shown here: nothing has been sent yet, but the action would say that it may have worked.
      this.failures.tell(reason);
      throw reason;
    });
    if (partner && this.chatUtil.shipPartner(order) !== partner) return this.tellOvertaken();
    if ((order.delivery_type || shown.delivery_type) && !(await this.relieve(order))) return undefined;
    return goes().finally(() => void this.relieveLate(order));
  }

  /** While one phone called the courier, another one may have sent a deliverer, or the other way round. */
  private async relieveLate({ id }: Order): Promise<void> {
    try {
      const order = await firstValueFrom(this.orderService.getById(id!, quietly()));
      if (order.delivery_type && !hasEnded(order) && this.chatUtil.isWithCourier(order)) await this.relieve(order);
    } catch (error) {
      console.warn('who else brings it', error);
    }
  }

  /** Resolves to false when another phone was faster. */
  private async relieve(order: Order): Promise<boolean> {
    if (!(await this.handOver(order, { type: '' }))) return false;
    // In the middle, as an error at the top would cover it.
    void this.toastService.warningMiddleToast(assigned(''));
    return true;
  }

  /** Whether another phone has chosen a courier since this order was shown. */
  private async hasGoneToCourier(shown: Order): Promise<boolean> {
    const { isWithCourier, shipPartner } = this.chatUtil;
    const live = await this.orderRealtimeService.getOrderOnce(shown.id!);
    if (!isWithCourier(live) || shipPartner(live) === shipPartner(shown)) return false;
    // The live copy may be out of date: asks the backend.
    const now = await firstValueFrom(this.orderService.getByIdSimple(shown.id!, quietly())).catch((reason: unknown) => {
      if (reason === noAnswer) throw reason;
      return undefined;
    });
    return shipPartner(now) === shipPartner(live);
  }

  private async handOver(order: Order, choice: DeliveryChoice): Promise<Assigned | undefined> {
    const room = this.rs.getRoomId();
    const { answer, outcome } = await this.steps.assignments.take({ ...order }, choice, { room });
    if (outcome === 'untold') throw new Error('Nobody knows yet who brings the order.');
    return outcome === 'told' ? answer : this.tellOvertaken();
  }

  private tellOvertaken(): undefined {
    void this.toastService.warningTopToast('그동안 다른 사람도 같은 항목을 변경했습니다');
  }
}
