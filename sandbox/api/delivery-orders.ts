import type { DeliveryOrderStatus } from '../../src/app/core/records/order';
import { stamp } from '../city/dates';
import { word } from '../city/save';
import { said } from '../city/words';
import type { Job } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { countJobsLive } from './live';
import { isRepeated, noteMove } from './moves';
import { jobRecord, orderRecord } from './order-record';
import { localeOf, unchangeable } from './orders';
import { theirJob } from './rights';
import { say } from './texts';

/** What is said in the job's room; the app translates these sentences. */
const announcements: Record<Exclude<DeliveryOrderStatus, 'pending'>, string> = {
  reception: '배달대행 주문이 접수 되었습니다. 더 필요한 사항이 있으시면 말씀 해주세요',
  processing: '배달을 시작 하였습니다',
  completed: '배달을 완료 하였습니다',
  canceled: '배달 요청을 취소하였습니다',
};
const ways: Record<DeliveryOrderStatus, DeliveryOrderStatus[]> = {
  pending: ['reception', 'processing', 'canceled'],
  reception: ['reception', 'processing', 'completed', 'canceled'],
  processing: ['processing', 'completed', 'canceled'],
  completed: [],
  canceled: [],
};

const nobody = {
  worker_id: null,
  agency_id: null,
  delivery_type: '',
  delivery_room_id: '',
  delivery_order_id: null,
  grab_price: null,
} as const;

export const deliveryOrders = routes({
  'GET /delivery-orders/:id': (context) =>
    context.tables.jobs.get(context.params['id']) ? jobRecord(context, theirJob(context)) : {},

  'GET /delivery-orders/:id/locale-message/:locale': (context) => {
    const job = theirJob(context);
    const locale = localeOf(context);
    const shop = context.city.shops.get(job.shop_id)!;
    const { ship } = context.tables.orders.get(job.order_id)!;
    return [
      `#${job.id}`,
      `${say('pickUpFrom', locale)}: ${said(shop, 'name', locale)}, ${shop.address}, +${shop.calling_code} ${shop.telephone}`,
      `${say('address', locale)}: ${ship.address} ${ship.address_detail}`,
      `${ship.buyer_name}, +${ship.calling_code} ${ship.telephone}`,
    ].join('\n');
  },

  'PUT /delivery-orders/:id/delivery': (context) => {
    const job = theirJob(context);
    const wanted = word(context.body['worker_id']);
    const { workers, owner_id } = context.city.agencies.get(job.agency_id)!;
    const worker = workers.find(({ user_id, is_approve }) => String(user_id) === wanted && is_approve);
    // The agency chooses; a deliverer only steps back.
    if (wanted && signedIn(context).id !== owner_id) throw refuse(403, 'This action is unauthorized.');
    if (!ways[job.status].length) throw refuse(422, unchangeable);
    if (wanted && !worker) throw refuse(422, invalid);
    if (job.worker_id && !worker && signedIn(context).id !== owner_id) callForAnother(context, job, owner_id);
    return assign(context, job, worker?.user_id ?? null);
  },

  'PUT /delivery-orders/:id/change-status/:status': (context) => {
    const job = theirJob(context);
    const status = context.params['status'] as Exclude<DeliveryOrderStatus, 'pending'>;
    if (!isRepeated(context, job, status)) {
      if (!ways[job.status].includes(status)) throw refuse(422, unchangeable);
      noteMove(context, job);
      const updated_at = stamp(context.now);
      context.tables.jobs.change(job, { status, updated_at, ...(status === 'canceled' && { worker_id: null }) });
      countJobsLive(context, job.agency_id);
      const order = context.tables.orders.get(job.order_id)!;
      if (status === 'canceled' && order.delivery_order_id === job.id) {
        context.tables.orders.change(order, { ...nobody, updated_at });
      }
    }
    return { delivery_order: jobRecord(context, job), message: announcements[status] };
  },
});

/** Tells the agency that a deliverer has given a job back: they have left its room, and can't say so there. */
function callForAnother({ tables }: RequestContext, { id, room_id }: Job, owner: number): void {
  const message = '배달원이 배달에서 빠졌습니다. 다른 배달원을 배정해 주세요';
  tables.push(owner, { title: `#${id}`, message, path: `/chats/${room_id}/delivery_orders/${id}` });
}

function assign(context: RequestContext, job: Job, worker_id: number | null) {
  const order = context.tables.orders.get(job.order_id)!;
  const change = { worker_id, updated_at: stamp(context.now) };
  context.tables.jobs.change(job, change);
  // Otherwise, accepting the job a second time would count as a repeated request.
  noteMove(context, job);
  countJobsLive(context, job.agency_id);
  if (order.delivery_order_id === job.id) context.tables.orders.change(order, change);
  const { worker, updated_at } = jobRecord(context, job);
  return {
    worker_id,
    worker,
    updated_at,
    order: orderRecord(context, order),
    order_message: `담당배달직원: ${worker?.name ?? '-'}`,
  };
}
