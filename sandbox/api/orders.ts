import type { OrderType } from '../../src/app/core/records/order';
import type { OrderStatus } from '../../src/app/core/records/order-status';
import { stamp } from '../city/dates';
import { money } from '../city/money';
import { record, word } from '../city/save';
import { locales } from '../city/words';
import { drawReceipt } from '../receipt';
import type { Job, PlacedOrder } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { lastInvoice } from './invoice-view';
import { booked, isPrepaid } from './ledger';
import { closeLive, endJobLive, isNewRoom, isVisitor, leaveDeliveryRoom, noticeLive, updateLive } from './live';
import { isOverdue, isRepeated, noteMove } from './moves';
import { agencyFee, jobRecord, lineRow, orderRecord, shippingSeconds, writtenOut } from './order-record';
import { callOwner, requestedDate, takeFromStock } from './place-order';
import { paged } from './resource';
import { hasArrived, rideNow } from './rides';
import { recordsOfShops, rolesIn, theirOrder } from './rights';

/** What is said in the room when an order moves on; the app translates these sentences. */
const announcements: Record<Exclude<OrderStatus, 1>, Partial<Record<OrderType, string>> & { delivery: string }> = {
  0: { delivery: '죄송합니다. 이번 주문은 취소 하겠습니다. 다음에 꼭 이용 부탁 드릴게요' },
  2: { delivery: '주문이 확인 되었습니다. 더 필요한 사항이 있으시면 말씀 해주세요' },
  3: { delivery: '조리를 시작 하겠습니다', reservation: '예약 준비중입니다' },
  4: { delivery: '배달을 시작 하였습니다', reservation: '직원이 출발하였습니다' },
  5: {
    delivery: '배달직원이 고객님이 계신곳에 도착했습니다',
    packing: '포장 준비가 완료되었습니다',
    reservation: '예약 준비가 완료되었습니다',
  },
  6: {
    delivery:
      '주문이 완료되었습니다.\n서비스가 마음에 드셨다면 꼭 리뷰 부탁드립니다.\n포인트가 적립됩니다.\n이용해 주셔서 감사합니다!',
  },
};
const withdrawn = '이번 주문은 취소해 주세요. 다음에 이용 할게요';

/** What is said in the room of an order that has come to its status. */
export function announcement(context: RequestContext, order: PlacedOrder): string {
  const { status, type, is_pickup } = order;
  if (status === 1) return writtenOut(context, order, 'ko', context.locale);
  if (status === 5 && is_pickup) return '직원이 고객님이 계신곳에 도착했습니다';
  return announcements[status][type] ?? announcements[status].delivery;
}

/** A customer who cancels says something else than a shop that does. */
const saidBy = (context: RequestContext, order: PlacedOrder) =>
  order.status === 0 && order.user_id === context.user?.id ? withdrawn : announcement(context, order);

/** An amount or a duration from a body. */
const positive = (value: unknown): number => {
  const number = Number(word(value) || NaN);
  if (!Number.isFinite(number) || number < 0) throw refuse(422, invalid);
  return number;
};

const change = (context: RequestContext, order: PlacedOrder, fields: Partial<PlacedOrder>) =>
  context.tables.orders.change(order, { ...fields, updated_at: stamp(context.now) });

const secondsSince = ({ now }: RequestContext, { timestamp }: { timestamp: number }) =>
  Math.round((now.getTime() - timestamp) / 1000);

export const hasEnded = ({ status }: PlacedOrder) => status === 0 || status === 6;
export const unchangeable = '변경할 수 없는 주문상태입니다';

/** The order in the path, as long as something can be changed about it. */
function openOrder(context: RequestContext, wanted: Parameters<typeof theirOrder>[1]): PlacedOrder {
  const order = theirOrder(context, wanted);
  if (hasEnded(order)) throw refuse(422, unchangeable);
  return order;
}

/** Refuses while a courier rides for the order: the shop has to call the courier off first. */
function checkCourier({ tables }: RequestContext, { id }: PlacedOrder): void {
  const ride = rideNow(tables, id);
  if (ride && !hasArrived(ride)) {
    throw refuse(422, '라라무브 주문이 진행 중입니다. 먼저 라라무브 주문을 종료해 주세요');
  }
}

const roomOf = ({ room_id, id }: PlacedOrder) => `/chats/${room_id}/orders/${id}`;

const tell = (context: RequestContext, userId: number | null | undefined, order: PlacedOrder, message: string) => {
  // After the end the deliverer can't open the room any more.
  const isOut = hasEnded(order) && userId === order.worker_id && isVisitor(context, order);
  if (userId) context.tables.push(userId, { title: `#${order.id}`, message, ...(!isOut && { path: roomOf(order) }) });
};

/**
 * Orders only move forward. Customers can only cancel, until somebody has begun. Of two people who take the same step
 * the second is refused, and sees what the first has done.
 */
function checkStep(context: RequestContext, order: PlacedOrder, to: OrderStatus): void {
  const roles = rolesIn(context, order, signedIn(context));
  const isStaff = roles.includes('shop') || (roles.includes('worker') && to !== 0);
  const canWithdraw = order.status === 1 || (order.status === 2 && !!order.reservation_date);
  if (!isStaff && !(roles.includes('customer') && to === 0)) throw refuse(403, 'This action is unauthorized.');
  if (hasEnded(order) || (to !== 0 && to <= order.status) || (!isStaff && !canWithdraw)) {
    if (isOverdue(order)) {
      if (hasEnded(order)) closeLive(context, order);
      else updateLive(context, order, { status: order.status, updated_at: order.updated_at });
    }
    throw refuse(422, unchangeable);
  }
  if (to === 0) checkCourier(context, order);
}

/** An agency's job ends with its order, or when somebody else brings that. */
function endJob(context: RequestContext, { delivery_order_id }: PlacedOrder, status: 'completed' | 'canceled'): void {
  const job = context.tables.jobs.get(delivery_order_id);
  if (!job || job.status === 'completed' || job.status === 'canceled') return;
  const { id, agency_id, room_id, worker_id } = job;
  const message = status === 'completed' ? '배달을 완료 하였습니다' : '배달 요청을 취소하였습니다';
  const isOver = { status, updated_at: stamp(context.now), ...(status === 'canceled' && { worker_id: null }) };
  endJobLive(context, context.tables.jobs.change(job, isOver), message, worker_id);
  const path = `/chats/${room_id}/delivery_orders/${id}`;
  // A cancelled job has no deliverer any more: they are told about the order instead.
  for (const person of new Set([context.city.agencies.get(agency_id)?.owner_id, job.worker_id])) {
    if (person && person !== context.user?.id) context.tables.push(person, { title: `#${id}`, message, path });
  }
}

/** Returns stock, voucher and points of a cancelled order. */
function giveBack(context: RequestContext, order: PlacedOrder): void {
  const { issuedVouchers } = context.city;
  takeFromStock(context, order.items, -1);
  const voucher = issuedVouchers.get(order.user_coupon_id);
  if (voucher) issuedVouchers.change(voucher, { used_at: null });
  booked.cancelled(context, order);
  endJob(context, order, 'canceled');
  leaveDeliveryRoom(context, order);
}

function complete(context: RequestContext, order: PlacedOrder): void {
  booked.completed(context, order);
  endJob(context, order, 'completed');
  leaveDeliveryRoom(context, order);
}

/**
 * For an agency that has cancelled its job: it has no part in the order any more, but still has to tell its deliverer.
 */
function orderOfJob({ city, params, tables, user }: RequestContext): PlacedOrder | undefined {
  const runs = ({ agency_id }: Job) => city.agencies.get(agency_id)?.owner_id === user?.id;
  const job = tables.jobs.all().find((one) => String(one.order_id) === params['id'] && runs(one));
  return tables.orders.get(job?.order_id);
}

/** Hands the delivery to an agency, which gets a job and a room of its own. */
function newJob(context: RequestContext, order: PlacedOrder, agencyId: number, roomId: string): Job {
  const at = stamp(context.now);
  return context.tables.jobs.add({
    order_id: order.id,
    agency_id: agencyId,
    shop_id: order.shop_id,
    worker_id: null,
    room_id: roomId,
    status: 'pending',
    grand_total: agencyFee(context, agencyId, order),
    created_at: at,
    updated_at: at,
  });
}

const assignments = ['', 'shop', 'agency', 'grab'] as const;
const partners = ['app', 'grab', 'lalamove'] as const;

/** The chosen one of a few words. */
function oneOf<T extends string>(words: readonly T[], value: unknown): T {
  const found = words.find((one) => one === (value ?? ''));
  if (found === undefined) throw refuse(422, invalid);
  return found;
}

export const orders = routes({
  'GET /orders': (context) => {
    const found = recordsOfShops(
      context,
      context.tables.orders.all(),
      ({ id, ship }) => `#${id} ${ship.buyer_name} ${ship.telephone}`,
    );
    const { data, ...rest } = paged(found, context.query);
    return { data: data.map(({ record: order }) => orderRecord(context, order)), ...rest };
  },
  'GET /users/my/orders': (context) => {
    const mine = context.tables.orders
      .of(signedIn(context).id)
      .filter(({ is_deleted, shop_id }) => !is_deleted && context.city.shops.get(shop_id));
    const { data, ...rest } = paged(mine.reverse(), context.query);
    return { data: data.map((order) => orderRecord(context, order)), ...rest };
  },
  'DELETE /users/:user_id/orders/:id': (context) => {
    context.tables.orders.change(theirOrder(context, ['customer']), { is_deleted: true });
    return {};
  },

  'GET /orders/:id': (context) => orderRecord(context, theirOrder(context)),
  'GET /orders/:id/simple': (context) =>
    context.tables.orders.get(context.params['id']) ? orderRecord(context, theirOrder(context)) : {},
  'GET /orders/:id/location': (context) => orderRecord(context, theirOrder(context)),
  'GET /orders/:id/items': (context) => theirOrder(context).items.map((line) => lineRow(context, line)),
  'GET /orders/:id/locale-items': (context) => {
    const { id, items } = theirOrder(context);
    const locale_items = items.map((line) => {
      const row = lineRow(context, line);
      const product_translations = context.city.products.get(line.product_id)?.translations ?? [];
      return { ...row, product: row.product && { ...row.product, product_translations } };
    });
    return { order: { id, locale_items } };
  },
  'GET /orders/:id/last-order-invoice': (context) => {
    const order = theirOrder(context);
    return { order: { id: order.id, last_order_invoice: lastInvoice(context.tables, order) } };
  },
  'GET /orders/:id/locale-message/:locale': (context) => writtenOut(context, theirOrder(context), localeOf(context)),

  'PUT /orders/:id/change-status/:status': (context) => {
    const order = theirOrder(context);
    const status = Number(context.params['status']) as OrderStatus;
    if (!(status in announcements)) throw refuse(422, invalid);
    if (!isRepeated(context, order, status)) {
      checkStep(context, order, status);
      noteMove(context, order);
      change(context, order, {
        status,
        reply_time: order.reply_time ?? secondsSince(context, order),
        ...(status === 4 && { delivery_start_timestamp: Math.floor(context.now.getTime() / 1000) }),
        ...(status >= 5 && { delivery_time: order.delivery_time ?? stamp(context.now) }),
      });
      if (status === 0) giveBack(context, order);
      if (status === 6) complete(context, order);
      // The arrival counts as announced once, and can be announced again.
      if (status === 5)
        updateLive(context, order, { arrived_count: change(context, order, { arrived_count: 1 }).arrived_count });
    }
    const reason = word(context.body['status_message']).slice(0, 200);
    return {
      order_message: [saidBy(context, order), reason].filter(Boolean).join('\n'),
      delivery_start_timestamp: order.delivery_start_timestamp,
      reply_time: order.reply_time,
      delivery_time: order.delivery_time,
      updated_at: order.updated_at,
    };
  },
  'PUT /orders/:id/change-status-notification': (context) => {
    const order = theirOrder(context);
    const { user_id } = context.city.shops.get(order.shop_id)!;
    for (const id of new Set([order.user_id, user_id, order.worker_id])) {
      if (id !== context.user?.id) tell(context, id, order, saidBy(context, order));
    }
    return {};
  },
  'PUT /orders/:id/order-finish': (context) => {
    const order = openOrder(context, ['customer', 'shop', 'worker']);
    change(context, order, { status: 6, delivery_time: order.delivery_time ?? stamp(context.now) });
    complete(context, order);
    closeLive(context, order);
    return {};
  },

  'PUT /orders/:id/delivery': (context) => {
    const order = openOrder(context, ['shop']);
    const { body, city } = context;
    const type = oneOf(assignments, body['delivery_type']);
    // Each choice comes with a new room. The same one means that the phone asks again, perhaps as the first answer was
    // lost.
    if (type && order.delivery_room_id === body['room_id']) return assigned(context, order);
    const room_id = isNewRoom(context, body['room_id']) ? body['room_id'] : '';
    const worker = type === 'shop' ? city.people.get(word(body['worker_id'])) : undefined;
    const agency = type === 'agency' ? city.agencies.get(word(body['agency_id'])) : undefined;
    const works = city.shops.get(order.shop_id)!.workers.some((one) => one.user_id === worker?.id && one.is_approve);
    if ((type === 'shop' && !works) || (type === 'agency' && !agency) || (type && !room_id)) throw refuse(422, invalid);
    endJob(context, order, 'canceled');
    leaveDeliveryRoom(context, order);
    const job = agency && newJob(context, order, agency.id, room_id);
    change(context, order, {
      worker_id: worker?.id ?? null,
      agency_id: agency?.id ?? null,
      delivery_type: type,
      grab_price: type === 'grab' ? positive(body['grab_price'] || order.ship_price) : null,
      delivery_room_id: type && room_id,
      delivery_order_id: job?.id ?? null,
    });
    return assigned(context, order);
  },
  'POST /orders/:id/delivery-notification': (context) => {
    const order = orderOfJob(context) ?? theirOrder(context, ['shop', 'worker', 'agency']);
    const before = Number(word(context.body['before_worker_id'])) || null;
    const say = (to: number | null | undefined, message: string, path?: string) => {
      if (to && to !== context.user?.id) context.tables.push(to, { title: `#${order.id}`, message, path });
    };
    // Without a path: the room they have open leads them to their orders, and a push about the page on the screen might
    // not show.
    if (before !== order.worker_id) say(before, '배달 담당에서 제외되었습니다');
    const job = context.tables.jobs.get(order.delivery_order_id);
    if (order.worker_id) say(order.worker_id, '배달할 주문이 있습니다', roomOf(order));
    else if (job && !context.body['delivery_type']) {
      const { owner_id } = context.city.agencies.get(job.agency_id)!;
      say(owner_id, '새 배달 요청이 있습니다', `/chats/${job.room_id}/delivery_orders/${job.id}`);
    }
    return {};
  },

  'PUT /orders/:id/reply-time': (context) => {
    const order = theirOrder(context, ['shop']);
    return {
      reply_time: change(context, order, { reply_time: order.reply_time ?? secondsSince(context, order) }).reply_time,
    };
  },
  'PUT /orders/:id/arrived-count': (context) => {
    const order = openOrder(context, ['shop', 'worker']);
    tell(context, order.user_id, order, announcements[5].delivery);
    return { arrived_count: change(context, order, { arrived_count: order.arrived_count + 1 }).arrived_count };
  },
  'PUT /orders/:id/reservation-date': (context) => {
    const order = openOrder(context, ['shop']);
    const reservation_date = requestedDate(context, context.city.shops.get(order.shop_id)!);
    if (!reservation_date) throw refuse(422, invalid);
    change(context, order, { reservation_date });
    return { reservation_date };
  },

  'PUT /orders/:id/change-price': (context) => {
    const order = openOrder(context, ['shop']);
    const before = order.ship_price;
    if (isPrepaid(order)) throw refuse(422, '카드로 결제된 주문은 배달비를 변경할 수 없습니다');
    const prices = reprice(context, order);
    if (order.ship_price !== before) notice(context, order, feeMessage(order, before, order.ship_price));
    return { order: prices };
  },
  'PUT /orders/:id/change-shipping-time': (context) => {
    const order = openOrder(context, ['shop', 'worker']);
    const { cooking_minute, pre_delay_sec } = record(context.body['order']);
    change(context, order, {
      ...(cooking_minute !== undefined && { cooking_minute: positive(cooking_minute) }),
      ...(pre_delay_sec !== undefined && { pre_delay_sec: positive(pre_delay_sec) }),
    });
    const times = {
      cooking_minute: order.cooking_minute,
      pre_delay_sec: order.pre_delay_sec,
      pre_shipping_sec: shippingSeconds(order),
    };
    updateLive(context, order, times);
    const what = cooking_minute === undefined ? '배달 지연시간이 변경되었습니다' : '조리(준비)시간이 변경되었습니다';
    notice(context, order, what);
    return { order: times };
  },
  'PUT /orders/:id/change-shop-delivery-type': (context) => {
    const order = openOrder(context, ['shop']);
    const shop_delivery_type = oneOf(partners, record(context.body['order'])['shop_delivery_type']);
    if (shop_delivery_type !== 'lalamove') checkCourier(context, order);
    const { ship_price, grand_total } = isPrepaid(order) ? order : reprice(context, order);
    change(context, order, { shop_delivery_type });
    updateLive(context, order, { shop_delivery_type });
    const fee = isPrepaid(order) ? '' : `\n새로운배달비: ${money(ship_price, order.currency)}`;
    notice(context, order, partnerMessages[shop_delivery_type] + fee);
    return { order: { shop_delivery_type, ship_price, grand_total } };
  },

  'POST /orders/:id/printer': (context) => {
    const locale = localeOf({ ...context, params: { locale: word(context.body['locale']) } });
    const order = theirOrder(context, ['shop']);
    const text = writtenOut(context, order, locale);
    const { type, size, with_qrcode } = context.body;
    const page = `${context.request.protocol}://${context.request.host}/chats/order-detail/${order.id}`;
    return type === 'image'
      ? { base64_image: drawReceipt(text, word(size), with_qrcode === true ? page : undefined) }
      : { printer_data: text };
  },
  'POST /orders/:id/send-retry-notification/:channel': (context) => {
    callOwner(context, theirOrder(context, ['customer', 'shop']));
    return {};
  },
});

/** The answer to the choice of who brings an order. */
function assigned(context: RequestContext, order: PlacedOrder) {
  const job = context.tables.jobs.get(order.delivery_order_id);
  const { worker_id, worker, delivery_type, updated_at, grab_price, agency_id, delivery_room_id, delivery_order_id } =
    orderRecord(context, order);
  return {
    worker_id,
    worker,
    delivery_type,
    updated_at,
    grab_price,
    agency_id,
    delivery_room_id,
    delivery_order_id,
    ...(job && { delivery_order: jobRecord(context, job) }),
    order_message:
      delivery_type === 'grab'
        ? feeMessage(order, order.ship_price, order.grab_price ?? 0)
        : job
          ? `배달지정보: ${[order.ship.address_detail, order.ship.address].filter(Boolean).join(', ')}`
          : `담당배달직원: ${worker?.name ?? '-'}`,
  };
}

const partnerMessages: Record<(typeof partners)[number], string> = {
  app: '자체 배달로 변경되었습니다',
  grab: '그랩 배달로 변경되었습니다',
  lalamove: '라라무브 배달로 변경되었습니다',
};

/** Older clients call Chinese "ch". */
export function localeOf({ params, locale }: RequestContext) {
  const asked = params['locale'] === 'ch' ? 'zh' : params['locale'];
  return locales.find((one) => one === asked) ?? locale;
}

/** Says in the room and to the customer what the shop has changed, when it wants that. */
function notice(context: RequestContext, order: PlacedOrder, message: string): void {
  if (context.body['is_notification'] !== true) return;
  noticeLive(context, order, message);
  tell(context, order.user_id, order, message);
}

const feeMessage = ({ currency }: PlacedOrder, before: number, after: number) =>
  `기존 배달비를 새로운 배달비로 변경하겠습니다\n기존배달비: ${money(before, currency)}\n새로운배달비: ${money(after, currency)}`;

function reprice(context: RequestContext, order: PlacedOrder) {
  const ship_price = positive(record(context.body['order'])['ship_price']);
  const grand_total = order.grand_total - order.ship_price + ship_price;
  change(context, order, { ship_price, grand_total });
  updateLive(context, order, { ship_price, grand_total });
  return { ship_price, grand_total };
}
