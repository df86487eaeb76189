import { inject } from '@angular/core';
import { catchError } from 'rxjs';

import { Id } from '@/core/records/common';
import { DeliveryOrder, DeliveryOrderStatus, Order } from '@/core/records/order';
import { DeliveryOrderService, Sent } from '@/core/transactions/delivery-order-service';

import { BackendState, backendState, delivererText, isWith } from '../backend-state';
import { DeliveryOrderRealtimeService } from '../delivery-order-realtime-service';
import { isDenied, letDenialsPass } from '../denials';
import { MessageRealtimeService } from '../message-realtime-service';
import { OrderCalls, formerOf } from '../order-calls';
import { FollowOptions, OrderMirror } from '../order-mirror';
import { RealtimeDeliveryOrder, RealtimeOrder } from '../records';
import { Step, StepKind } from './step';

interface Changed {
  delivery_order: Partial<DeliveryOrder>;
  message: string;
}

/**
 * An agency's job goes to its next status, or is called off by the agency or the shop. The agency sends a deliverer with
 * it, or takes it back from them; or the deliverer gives it back.
 */
export function jobSteps() {
  const backend = backendState();
  const calls = inject(OrderCalls);
  const jobService = inject(DeliveryOrderService);
  const liveJobs = inject(DeliveryOrderRealtimeService);
  const messages = inject(MessageRealtimeService);
  const mirror = inject(OrderMirror);

  const status: StepKind<RealtimeDeliveryOrder, DeliveryOrderStatus, Changed> = {
    changeBackend: ({ record, to }, how) => jobService.changeStatus(record.id!, to, how),

    isInBackend: async ({ record, to }) => (await backend.job(record.id!)).job.status === to,

    tellEverybody: async (step, { message }) => {
      const { record, to, isSilent } = step;
      const { job } = await follow(step, () => backend.job(record.id!), isSilent ? '' : message);
      return job!.status === to;
    },

    catchUp: ({ id }) => mirror.followOthers(() => backend.job(id!)),
  };

  const deliverer: StepKind<RealtimeDeliveryOrder, Id, Sent> = {
    changeBackend: ({ record, to }, how) =>
      jobService.updateDelivery(record, { worker_id: to }, how).pipe(
        catchError((reason: unknown) => {
          // Refused when the first request has arrived, and only its answer was lost: they are off the job already.
          if (how && !to) return givenBack(record, reason);
          throw reason;
        }),
      ),

    isInBackend: async ({ record, to }) => isWith((await backend.order(record.order_id!)).order, to),

    tellEverybody: async (step, { worker_id, worker, updated_at, order, order_message }, isAgain) => {
      const { record, to, reason: farewell } = step;
      const ask = (): Promise<BackendState> =>
        backend.job(record.id!).catch(async (reason: unknown) => {
          const { order: now } = await givenBack(record, reason, order);
          return { job: { ...record, worker_id, worker, updated_at, order: now }, order: now as RealtimeOrder };
        });
      const isNewest = (now: Partial<RealtimeOrder>) => isWith(now, to);
      const following = follow(step, ask, farewell, { text: () => order_message, isNewest });
      // After giving a job back, a deliverer may not read it once somebody else has been sent.
      const followed = await (to ? following : following.catch(letDenialsPass));
      if (!followed || !isNewest(followed.order)) return false;
      const before_worker_id = formerOf(record, followed.order, isAgain);
      const call = { id: record.order_id!, worker_id: to, told: { before_worker_id, delivery_type: 'shop' } } as const;
      if (!followed.isCalled) await calls.send(call, followed.order);
      return true;
    },

    catchUp: ({ id }) => mirror.followOthers(() => backend.job(id!), delivererText),
  };

  /** Shows a change of the job, with a message in its room by the same update. */
  async function follow(
    { record, messageId }: Step<RealtimeDeliveryOrder, unknown>,
    ask: () => Promise<BackendState>,
    words = '',
    options: FollowOptions = {},
  ) {
    const message = await messages.getChatMessage(record.room_id!, words, null, null, 'text', { id: messageId });
    const say = words ? (_: unknown, job?: RealtimeDeliveryOrder) => liveJobs.sayQuery(job!, message) : undefined;
    const followed = await mirror.follow(ask, { ...options, say });
    if (words && followed.isNews) await liveJobs.call(followed.job!, message);
    return followed;
  }

  /**
   * A deliverer who has given a job back can't read it any more, but still its order, until the agency calls the job
   * off: then the last known order counts.
   */
  async function givenBack(record: RealtimeDeliveryOrder, reason: unknown, known?: Sent['order']): Promise<Sent> {
    if (!isDenied(reason)) throw reason;
    const now = await backend.order(record.order_id!).catch(letDenialsPass);
    const order = (now?.order as Order | undefined) ?? known;
    if (!order || order.worker_id) throw reason;
    // Some backends leave out that nobody brings it.
    const nobody = { worker_id: null, worker: null };
    return { ...nobody, updated_at: order.updated_at!, order: { ...order, ...nobody }, order_message: '' };
  }

  return { status, deliverer };
}
