import { Injectable, inject } from '@angular/core';

import { ToastService } from '@/core/feedback/toast-service';
import { Id } from '@/core/records/common';
import { DeliveryOrder } from '@/core/records/order';
import { Sent } from '@/core/transactions/delivery-order-service';
import { RealtimeDeliveryOrder } from '@/realtime/records';
import { Steps } from '@/realtime/steps';

import { assigned, assigning } from './assigning';

/** Gives an agency's job to one of its deliverers, or takes it back. */
@Injectable({ providedIn: 'root' })
export class DeliveryOrderComponentService {
  private readonly steps = inject(Steps);
  private readonly toastService = inject(ToastService);

  private readonly assign = assigning();

  /**
   * An empty `chosen` takes the job from its deliverer, even if that is no longer `known`. `done` is called once
   * everybody can see it. `farewell` is the last message of a deliverer who leaves the room by this.
   */
  async updateDeliveryWorker(
    known: Id | null | undefined,
    chosen: Id,
    job: DeliveryOrder,
    done: (answer: Sent, job: DeliveryOrder) => void,
    farewell?: string,
  ): Promise<void> {
    const answer = await this.assign(job.id!, chosen, async () => {
      const held = { ...job, worker_id: known } as RealtimeDeliveryOrder;
      const taken = await this.steps.sendings.take(held, chosen, { reason: farewell });
      if (taken.outcome === 'untold') throw new Error('Nobody knows yet who has the job.');
      if (taken.outcome === 'overtaken') {
        void this.toastService.warningTopToast('그동안 다른 사람도 같은 항목을 변경했습니다');
        return undefined;
      }
      void this.toastService.warningTopToast(assigned(chosen));
      return taken.answer;
    });
    if (!answer) return;
    const { worker_id, worker, updated_at, order } = answer;
    done(answer, Object.assign(job, { worker_id, worker, updated_at, order }));
  }
}
