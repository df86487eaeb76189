import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { quietly } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { OrderService } from '@/core/transactions/order-service';

import { BackendState } from '../order-mirror';
import { RealtimeDeliveryOrder, RealtimeOrder } from '../records';

/** Asks the backend for an order, or for an agency's job with its order, as they are now. */
export function backendState() {
  const jobs = inject(DeliveryOrderService);
  const orders = inject(OrderService);

  return {
    order: async (id: Id) => ({ order: (await firstValueFrom(orders.getById(id, quietly()))) as RealtimeOrder }),
    /** Agencies may read their job, and so its order, even after they have called it off. */
    job: async (id: Id): Promise<Required<BackendState>> => {
      const job = (await firstValueFrom(jobs.getById(id, quietly()))) as RealtimeDeliveryOrder;
      return { job, order: job.order as RealtimeOrder };
    },
  };
}

/** Whether an order is with this deliverer, or with nobody. */
export const isWith = ({ worker_id }: Partial<RealtimeOrder>, who: Id | null | undefined) =>
  who ? sameId(worker_id, who) : !worker_id;

/**
 * The deliverer before a step, for the push about it, when the live database already shows the step. Empty when another
 * phone has shown it, as that phone has called them.
 */
export function formerOf({ worker_id }: { worker_id?: Id | null }, now: Partial<RealtimeOrder>, isAgain: boolean): Id {
  return (isAgain || isWith(now, worker_id) ? worker_id : '') ?? '';
}

/** The first message in a deliverer's rooms, as the backend words it. */
export const delivererText = ({ worker }: Partial<RealtimeOrder>) => ['담당배달직원', worker?.name ?? '-'].join(': ');
