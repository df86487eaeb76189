import { Injectable, inject } from '@angular/core';

import { ToastService } from '@/core/feedback/toast-service';
import { Order } from '@/core/records/order';
import { assignment } from '@/realtime/order-mirror';
import { Rs } from '@/realtime/realtime-paths';
import { DeliveryChoice, Steps } from '@/realtime/steps';

import { assigned, assigning } from './assigning';

/** Hands an order to whoever brings it, and takes it from whoever did before. */
@Injectable({ providedIn: 'root' })
export class DeliveryAssignment {
  private readonly rs = inject(Rs);
  private readonly steps = inject(Steps);
  private readonly toastService = inject(ToastService);

  private readonly assign = assigning();

  /** Resolves to the backend's words about it, or to nothing when a step failed or somebody else's choice stands. */
  updateDelivery(order: Order, choice: DeliveryChoice): Promise<string | undefined> {
    return this.assign(async () => {
      const to = { ...choice, room: this.rs.getRoomId() };
      const taken = await this.steps.assignments.take({ ...order }, to);
      if (taken.outcome === 'untold') throw new Error('Nobody knows yet who brings the order.');
      if (taken.outcome === 'overtaken') {
        void this.toastService.warningTopToast('그동안 다른 사람도 같은 항목을 변경했습니다');
        return undefined;
      }
      const { answer } = taken;
      for (const field of assignment) Object.assign(order, { [field]: answer[field] });
      void this.toastService.warningTopToast(
        choice.type === 'agency'
          ? '배달 대행사에 배달 주문을 접수하였습니다. 접수완료까지 잠시만 기다려주세요'
          : assigned(choice.workerId),
      );
      return answer.order_message;
    });
  }
}
