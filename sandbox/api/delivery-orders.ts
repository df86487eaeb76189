import type { DeliveryOrderStatus } from '../../src/app/core/records/order';
import { stamp } from '../city/dates';
import { word } from '../city/save';
import { said } from '../city/words';
import type { Job } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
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
  'GET /delivery-orders/:id': (ask) => (ask.book.jobs.get(ask.params['id']) ? jobRecord(ask, theirJob(ask)) : {}),

  'GET /delivery-orders/:id/locale-message/:locale': (ask) => {
    const job = theirJob(ask);
    const locale = localeOf(ask);
    const shop = ask.city.shops.get(job.shop_id)!;
    const { ship } = ask.book.orders.get(job.order_id)!;
    return [
      `#${job.id}`,
      `${say('pickUpFrom', locale)}: ${said(shop, 'name', locale)}, ${shop.address}, +${shop.calling_code} ${shop.telephone}`,
      `${say('address', locale)}: ${ship.address} ${ship.address_detail}`,
      `${ship.buyer_name}, +${ship.calling_code} ${ship.telephone}`,
    ].join('\n');
  },

  'PUT /delivery-orders/:id/delivery': (ask) => {
    const job = theirJob(ask);
    const wanted = word(ask.body['worker_id']);
    const { workers, owner_id } = ask.city.agencies.get(job.agency_id)!;
    const worker = workers.find(({ user_id, is_approve }) => String(user_id) === wanted && is_approve);
    // The agency chooses; a deliverer only steps back.
    if (wanted && signedIn(ask).id !== owner_id) throw refuse(403, 'This action is unauthorized.');
    if (!ways[job.status].length) throw refuse(422, unchangeable);
    if (wanted && !worker) throw refuse(422, invalid);
    if (job.worker_id && !worker && signedIn(ask).id !== owner_id) callForAnother(ask, job, owner_id);
    return assign(ask, job, worker?.user_id ?? null);
  },

  'PUT /delivery-orders/:id/change-status/:status': (ask) => {
    const job = theirJob(ask);
    const status = ask.params['status'] as Exclude<DeliveryOrderStatus, 'pending'>;
    if (!isRepeated(ask, job, status)) {
      if (!ways[job.status].includes(status)) throw refuse(422, unchangeable);
      noteMove(ask, job);
      const updated_at = stamp(ask.now);
      ask.book.jobs.change(job, { status, updated_at, ...(status === 'canceled' && { worker_id: null }) });
      countJobsLive(ask, job.agency_id);
      const order = ask.book.orders.get(job.order_id)!;
      if (status === 'canceled' && order.delivery_order_id === job.id) {
        ask.book.orders.change(order, { ...nobody, updated_at });
      }
    }
    return { delivery_order: jobRecord(ask, job), message: announcements[status] };
  },
});

/** Whoever gives a job back is out of its room before they could ring for the agency there. */
function callForAnother({ book }: Ask, { id, room_id }: Job, owner: number): void {
  const message = '배달원이 배달에서 빠졌습니다. 다른 배달원을 배정해 주세요';
  book.push(owner, { title: `#${id}`, message, path: `/chats/${room_id}/delivery_orders/${id}` });
}

function assign(ask: Ask, job: Job, worker_id: number | null) {
  const order = ask.book.orders.get(job.order_id)!;
  const change = { worker_id, updated_at: stamp(ask.now) };
  ask.book.jobs.change(job, change);
  countJobsLive(ask, job.agency_id);
  if (order.delivery_order_id === job.id) ask.book.orders.change(order, change);
  const { worker, updated_at } = jobRecord(ask, job);
  return {
    worker_id,
    worker,
    updated_at,
    order: orderRecord(ask, order),
    order_message: `담당배달직원: ${worker?.name ?? '-'}`,
  };
}
