import type { DeliveryOrderStatus } from '../../src/app/core/records/order';
import { stamp } from '../city/dates';
import { canEdit } from '../city/product-view';
import type { Job } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { jobView, orderView } from './orders';

const announcements: Record<DeliveryOrderStatus, string> = {
  pending: '배달요청업소',
  reception: '배달대행 주문이 접수 되었습니다. 더 필요한 사항이 있으시면 말씀 해주세요',
  processing: '배달을 시작 하였습니다',
  completed: '배달을 완료 하였습니다',
  canceled: '취소',
};

function theirs(ask: Ask): Job {
  const user = signedIn(ask);
  const job = ask.book.jobs.get(ask.params['id']);
  if (!job) throw refuse(404, 'Not found.');
  const agency = ask.city.agencies.get(job.agency_id);
  const concerns =
    agency?.owner_id === user.id ||
    agency?.workers.some(({ user_id }) => user_id === user.id) ||
    canEdit(ask.city.shops.get(job.shop_id)!, ask);
  if (!concerns) throw refuse(403, 'This action is unauthorized.');
  return job;
}

export const deliveryOrders = routes({
  'GET /delivery-orders/:id': (ask) => (ask.book.jobs.get(ask.params['id']) ? jobView(ask, theirs(ask)) : {}),

  'GET /delivery-orders/:id/locale-message/:locale': (ask) => {
    const { id, order } = jobView(ask, theirs(ask));
    return [`#${id} ${order.shop.name}`, order.shop.address, order.ship.address, order.ship.address_detail]
      .filter(Boolean)
      .join('\n');
  },

  'PUT /delivery-orders/:id/delivery': (ask) => {
    const job = theirs(ask);
    const worker = ask.city.people.get(ask.body['worker_id'] as string);
    ask.book.jobs.change(job, { worker_id: worker?.id ?? null, updated_at: stamp(ask.now) });
    const order = ask.book.orders.get(job.order_id)!;
    ask.book.orders.change(order, { worker_id: worker?.id ?? null, updated_at: stamp(ask.now) });
    const { worker_id, worker: shown, updated_at } = jobView(ask, job);
    return {
      worker_id,
      worker: shown,
      updated_at,
      order: orderView(ask, order),
      order_message: `담당배달직원: ${worker?.name ?? '-'}`,
    };
  },

  'PUT /delivery-orders/:id/change-status/:status': (ask) => {
    const job = theirs(ask);
    const status = ask.params['status'] as DeliveryOrderStatus;
    if (!Object.hasOwn(announcements, status) || job.status === 'completed' || job.status === 'canceled') {
      throw refuse(422, invalid);
    }
    ask.book.jobs.change(job, {
      status,
      updated_at: stamp(ask.now),
      ...(status === 'canceled' && { worker_id: null }),
    });
    return { delivery_order: jobView(ask, job), message: announcements[status] };
  },
});
