import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { answered, quietly } from '@/core/http/api';
import { Id, noAnswer } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { OrderService } from '@/core/transactions/order-service';

import { RealtimeDeliveryOrder, RealtimeOrder } from './records';

/** What the backend says of an order, and of the agency's job for it. What it leaves out stays as it is. */
export interface BackendState {
  order: Partial<RealtimeOrder>;
  job?: RealtimeDeliveryOrder;
}

/** What the backend changes with an order's status. */
export const statusFields = [
  'status',
  'reply_time',
  'delivery_time',
  'delivery_start_timestamp',
  'updated_at',
] as const;

/**
 * Who brings an order, and how. Without `updated_at`: the time of arrival is reckoned from that, and stays the same with
 * another deliverer.
 */
export const assignment = [
  'delivery_type',
  'worker_id',
  'worker',
  'delivery_room_id',
  'agency_id',
  'grab_price',
  'delivery_order_id',
] as const;

/** Some backends leave out whatever is empty or zero. */
const putBack = (order: Partial<RealtimeOrder>, fields: readonly string[]) =>
  ({ status: 0, ...Object.fromEntries(fields.map((field) => [field, ''])), ...order }) as RealtimeOrder;

/** Asks the backend for an order, or for an agency's job with its order, as they are now. */
export function backendState() {
  const jobs = inject(DeliveryOrderService);
  const orders = inject(OrderService);

  return {
    order: async (id: Id) => {
      const order = (await firstValueFrom(orders.getById(id, quietly(answered())))) as RealtimeOrder;
      return { order: putBack(order, assignment) };
    },
    /** Agencies may read their job, and so its order, even after they have called it off. */
    job: async (id: Id): Promise<Required<BackendState>> => {
      const job = (await firstValueFrom(jobs.getById(id, quietly()))) as RealtimeDeliveryOrder | null;
      // Some backends refuse a job by a record without an id, as if it weren't there.
      const refusal: unknown = job ? '주문정보가 없습니다' : noAnswer;
      if (!job?.id) throw refusal;
      // While the job runs, its order may come with fewer fields.
      const fields = job.status === 'canceled' ? assignment : ['worker_id', 'worker'];
      return { job, order: putBack(job.order as RealtimeOrder, fields) };
    },
  };
}

/** Whether an order is with this deliverer, or with nobody. */
export const isWith = ({ worker_id }: Partial<RealtimeOrder>, who: Id | null | undefined) =>
  who ? sameId(worker_id, who) : !worker_id;

/** The first message in a deliverer's rooms, as the backend words it. */
export const delivererText = ({ worker }: Partial<RealtimeOrder>) => ['담당배달직원', worker?.name ?? '-'].join(': ');
