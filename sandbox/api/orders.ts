import type { OrderType } from '../../src/app/core/records/order';
import type { OrderStatus } from '../../src/app/core/records/order-status';
import { stamp } from '../city/dates';
import { money } from '../city/money';
import { record, word } from '../city/save';
import { locales } from '../city/words';
import { drawReceipt } from '../receipt';
import type { Job, PlacedOrder } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { lastInvoice } from './invoice-view';
import { booked, isPrepaid } from './ledger';
import { closeLive, endJobLive, isNewRoom, noticeLive, updateLive } from './live';
import { isOverdue, isRepeated, noteMove } from './moves';
import { agencyFee, jobRecord, lineRow, orderRecord, shippingSeconds, writtenOut } from './order-record';
import { requestedDate, takeFromStock } from './place-order';
import { paged } from './resource';
import { hasArrived, rideNow } from './rides';
import { rolesIn, theirOrder } from './rights';
import { recordsOfShops } from './shop-transactions';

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
export function announcement(ask: Ask, order: PlacedOrder): string {
  const { status, type, is_pickup } = order;
  if (status === 1) return writtenOut(ask, order, 'ko', ask.locale);
  if (status === 5 && is_pickup) return '직원이 고객님이 계신곳에 도착했습니다';
  return announcements[status][type] ?? announcements[status].delivery;
}

/** A customer who steps back says something else than a shop that can't deliver. */
const saidBy = (ask: Ask, order: PlacedOrder) =>
  order.status === 0 && order.user_id === ask.user?.id ? withdrawn : announcement(ask, order);

/** An amount or a duration from a body. */
const positive = (value: unknown): number => {
  const number = Number(word(value) || NaN);
  if (!Number.isFinite(number) || number < 0) throw refuse(422, invalid);
  return number;
};

const change = (ask: Ask, order: PlacedOrder, fields: Partial<PlacedOrder>) =>
  ask.book.orders.change(order, { ...fields, updated_at: stamp(ask.now) });

const secondsSince = ({ now }: Ask, { timestamp }: { timestamp: number }) =>
  Math.round((now.getTime() - timestamp) / 1000);

export const hasEnded = ({ status }: PlacedOrder) => status === 0 || status === 6;
export const unchangeable = '변경할 수 없는 주문상태입니다';

/** The order in the path, as long as something can be changed about it. */
function openOrder(ask: Ask, wanted: Parameters<typeof theirOrder>[1]): PlacedOrder {
  const order = theirOrder(ask, wanted);
  if (hasEnded(order)) throw refuse(422, unchangeable);
  return order;
}

/** A courier who rides for it has to be called off first. */
function checkCourier({ book }: Ask, { id }: PlacedOrder): void {
  const ride = rideNow(book, id);
  if (ride && !hasArrived(ride)) {
    throw refuse(422, '라라무브 주문이 진행 중입니다. 먼저 라라무브 주문을 종료해 주세요');
  }
}

const roomOf = ({ room_id, id }: PlacedOrder) => `/chats/${room_id}/orders/${id}`;

const tell = (ask: Ask, userId: number | null | undefined, order: PlacedOrder, message: string) => {
  if (userId) ask.book.push(userId, { title: `#${order.id}`, message, path: roomOf(order) });
};

/**
 * Orders only move on. Customers step back from theirs while nobody has begun it. Of two who take the same step the
 * second is refused, and sees what the first has done.
 */
function checkStep(ask: Ask, order: PlacedOrder, to: OrderStatus): void {
  const roles = rolesIn(ask, order, signedIn(ask));
  const isStaff = roles.includes('shop') || (roles.includes('worker') && to !== 0);
  const canWithdraw = order.status === 1 || (order.status === 2 && !!order.reservation_date);
  if (!isStaff && !(roles.includes('customer') && to === 0)) throw refuse(403, 'This action is unauthorized.');
  if (hasEnded(order) || (to !== 0 && to <= order.status) || (!isStaff && !canWithdraw)) {
    if (isOverdue(order)) {
      if (hasEnded(order)) closeLive(ask, order);
      else updateLive(ask, order, { status: order.status, updated_at: order.updated_at });
    }
    throw refuse(422, unchangeable);
  }
  if (to === 0) checkCourier(ask, order);
}

/** An agency's job ends with its order, or when somebody else brings that. */
function endJob(ask: Ask, { delivery_order_id }: PlacedOrder, status: 'completed' | 'canceled'): void {
  const job = ask.book.jobs.get(delivery_order_id);
  if (!job || job.status === 'completed' || job.status === 'canceled') return;
  const { id, agency_id, room_id, worker_id } = job;
  const message = status === 'completed' ? '배달을 완료 하였습니다' : '배달 요청을 취소하였습니다';
  const isOver = { status, updated_at: stamp(ask.now), ...(status === 'canceled' && { worker_id: null }) };
  endJobLive(ask, ask.book.jobs.change(job, isOver), message);
  const path = `/chats/${room_id}/delivery_orders/${id}`;
  for (const person of new Set([ask.city.agencies.get(agency_id)?.owner_id, worker_id])) {
    if (person && person !== ask.user?.id) ask.book.push(person, { title: `#${id}`, message, path });
  }
}

/** What a cancelled order had taken comes back. */
function giveBack(ask: Ask, order: PlacedOrder): void {
  const { issuedVouchers } = ask.city;
  takeFromStock(ask, order.items, -1);
  const voucher = issuedVouchers.get(order.user_coupon_id);
  if (voucher) issuedVouchers.change(voucher, { used_at: null });
  booked.cancelled(ask, order);
  endJob(ask, order, 'canceled');
}

function complete(ask: Ask, order: PlacedOrder): void {
  booked.completed(ask, order);
  endJob(ask, order, 'completed');
}

/** Hands the delivery to an agency, which gets a job and a room of its own. */
function newJob(ask: Ask, order: PlacedOrder, agencyId: number, roomId: string): Job {
  const at = stamp(ask.now);
  return ask.book.jobs.add({
    order_id: order.id,
    agency_id: agencyId,
    shop_id: order.shop_id,
    worker_id: null,
    room_id: roomId,
    status: 'pending',
    grand_total: agencyFee(ask, agencyId, order),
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
  'GET /orders': (ask) => {
    const found = recordsOfShops(
      ask,
      ask.book.orders.all(),
      ({ id, ship }) => `#${id} ${ship.buyer_name} ${ship.telephone}`,
    );
    const { data, ...rest } = paged(found, ask.query);
    return { data: data.map(({ record: order }) => orderRecord(ask, order)), ...rest };
  },
  'GET /users/my/orders': (ask) => {
    const mine = ask.book.orders
      .of(signedIn(ask).id)
      .filter(({ is_deleted, shop_id }) => !is_deleted && ask.city.shops.get(shop_id));
    const { data, ...rest } = paged(mine.reverse(), ask.query);
    return { data: data.map((order) => orderRecord(ask, order)), ...rest };
  },
  'DELETE /users/:user_id/orders/:id': (ask) => {
    ask.book.orders.change(theirOrder(ask, ['customer']), { is_deleted: true });
    return {};
  },

  'GET /orders/:id': (ask) => orderRecord(ask, theirOrder(ask)),
  'GET /orders/:id/simple': (ask) => (ask.book.orders.get(ask.params['id']) ? orderRecord(ask, theirOrder(ask)) : {}),
  'GET /orders/:id/location': (ask) => orderRecord(ask, theirOrder(ask)),
  'GET /orders/:id/items': (ask) => theirOrder(ask).items.map((line) => lineRow(ask, line)),
  'GET /orders/:id/locale-items': (ask) => {
    const { id, items } = theirOrder(ask);
    const locale_items = items.map((line) => {
      const row = lineRow(ask, line);
      const product_translations = ask.city.products.get(line.product_id)?.translations ?? [];
      return { ...row, product: row.product && { ...row.product, product_translations } };
    });
    return { order: { id, locale_items } };
  },
  'GET /orders/:id/last-order-invoice': (ask) => {
    const order = theirOrder(ask);
    return { order: { id: order.id, last_order_invoice: lastInvoice(ask.book, order) } };
  },
  'GET /orders/:id/locale-message/:locale': (ask) => writtenOut(ask, theirOrder(ask), localeOf(ask)),

  'PUT /orders/:id/change-status/:status': (ask) => {
    const order = theirOrder(ask);
    const status = Number(ask.params['status']) as OrderStatus;
    if (!(status in announcements)) throw refuse(422, invalid);
    if (!isRepeated(ask, order, status)) {
      checkStep(ask, order, status);
      noteMove(ask, order);
      change(ask, order, {
        status,
        reply_time: order.reply_time ?? secondsSince(ask, order),
        ...(status === 4 && { delivery_start_timestamp: Math.floor(ask.now.getTime() / 1000) }),
        ...(status >= 5 && { delivery_time: order.delivery_time ?? stamp(ask.now) }),
      });
      if (status === 0) giveBack(ask, order);
      if (status === 6) complete(ask, order);
      // Whoever arrives has told so: from then on it can be told again.
      if (status === 5)
        updateLive(ask, order, { arrived_count: change(ask, order, { arrived_count: 1 }).arrived_count });
    }
    const reason = word(ask.body['status_message']).slice(0, 200);
    return {
      order_message: [saidBy(ask, order), reason].filter(Boolean).join('\n'),
      delivery_start_timestamp: order.delivery_start_timestamp,
      reply_time: order.reply_time,
      delivery_time: order.delivery_time,
      updated_at: order.updated_at,
    };
  },
  'PUT /orders/:id/change-status-notification': (ask) => {
    const order = theirOrder(ask);
    const { user_id } = ask.city.shops.get(order.shop_id)!;
    for (const id of new Set([order.user_id, user_id, order.worker_id])) {
      if (id !== ask.user?.id) tell(ask, id, order, saidBy(ask, order));
    }
    return {};
  },
  'PUT /orders/:id/order-finish': (ask) => {
    const order = openOrder(ask, ['customer', 'shop', 'worker']);
    change(ask, order, { status: 6, delivery_time: order.delivery_time ?? stamp(ask.now) });
    complete(ask, order);
    closeLive(ask, order);
    return {};
  },

  'PUT /orders/:id/delivery': (ask) => {
    const order = openOrder(ask, ['shop']);
    const { body, city } = ask;
    const type = oneOf(assignments, body['delivery_type']);
    // A room belongs to one choice: the phone asks again, and perhaps the first answer never reached it.
    if (type && order.delivery_room_id === body['room_id']) return assigned(ask, order);
    const room_id = isNewRoom(ask, body['room_id']) ? body['room_id'] : '';
    const worker = type === 'shop' ? city.people.get(word(body['worker_id'])) : undefined;
    const agency = type === 'agency' ? city.agencies.get(word(body['agency_id'])) : undefined;
    const works = city.shops.get(order.shop_id)!.workers.some((one) => one.user_id === worker?.id && one.is_approve);
    if ((type === 'shop' && !works) || (type === 'agency' && !agency) || (type && !room_id)) throw refuse(422, invalid);
    endJob(ask, order, 'canceled');
    const job = agency && newJob(ask, order, agency.id, room_id);
    change(ask, order, {
      worker_id: worker?.id ?? null,
      agency_id: agency?.id ?? null,
      delivery_type: type,
      grab_price: type === 'grab' ? positive(body['grab_price'] || order.ship_price) : null,
      delivery_room_id: type && room_id,
      delivery_order_id: job?.id ?? null,
    });
    return assigned(ask, order);
  },
  'POST /orders/:id/delivery-notification': (ask) => {
    const order = theirOrder(ask, ['shop', 'worker', 'agency']);
    const before = Number(word(ask.body['before_worker_id'])) || null;
    const say = (to: number | null | undefined, message: string, path?: string) => {
      if (to && to !== ask.user?.id) ask.book.push(to, { title: `#${order.id}`, message, path });
    };
    // Their open room leads them to their orders, and what is told of the page on the screen isn't shown there.
    if (before !== order.worker_id) say(before, '배달 담당에서 제외되었습니다');
    const job = ask.book.jobs.get(order.delivery_order_id);
    if (order.worker_id) say(order.worker_id, '배달할 주문이 있습니다', roomOf(order));
    else if (job && !ask.body['delivery_type']) {
      const { owner_id } = ask.city.agencies.get(job.agency_id)!;
      say(owner_id, '새 배달 요청이 있습니다', `/chats/${job.room_id}/delivery_orders/${job.id}`);
    }
    return {};
  },

  'PUT /orders/:id/reply-time': (ask) => {
    const order = theirOrder(ask, ['shop']);
    return { reply_time: change(ask, order, { reply_time: order.reply_time ?? secondsSince(ask, order) }).reply_time };
  },
  'PUT /orders/:id/arrived-count': (ask) => {
    const order = openOrder(ask, ['shop', 'worker']);
    tell(ask, order.user_id, order, announcements[5].delivery);
    return { arrived_count: change(ask, order, { arrived_count: order.arrived_count + 1 }).arrived_count };
  },
  'PUT /orders/:id/reservation-date': (ask) => {
    const order = openOrder(ask, ['shop']);
    const reservation_date = requestedDate(ask, ask.city.shops.get(order.shop_id)!);
    if (!reservation_date) throw refuse(422, invalid);
    change(ask, order, { reservation_date });
    return { reservation_date };
  },

  'PUT /orders/:id/change-price': (ask) => {
    const order = openOrder(ask, ['shop']);
    const before = order.ship_price;
    if (isPrepaid(order)) throw refuse(422, '카드로 결제된 주문은 배달비를 변경할 수 없습니다');
    const prices = reprice(ask, order);
    if (order.ship_price !== before) notice(ask, order, feeMessage(order, before, order.ship_price));
    return { order: prices };
  },
  'PUT /orders/:id/change-shipping-time': (ask) => {
    const order = openOrder(ask, ['shop', 'worker']);
    const { cooking_minute, pre_delay_sec } = record(ask.body['order']);
    change(ask, order, {
      ...(cooking_minute !== undefined && { cooking_minute: positive(cooking_minute) }),
      ...(pre_delay_sec !== undefined && { pre_delay_sec: positive(pre_delay_sec) }),
    });
    const times = {
      cooking_minute: order.cooking_minute,
      pre_delay_sec: order.pre_delay_sec,
      pre_shipping_sec: shippingSeconds(order),
    };
    updateLive(ask, order, times);
    const what = cooking_minute === undefined ? '배달 지연시간이 변경되었습니다' : '조리(준비)시간이 변경되었습니다';
    notice(ask, order, what);
    return { order: times };
  },
  'PUT /orders/:id/change-shop-delivery-type': (ask) => {
    const order = openOrder(ask, ['shop']);
    const shop_delivery_type = oneOf(partners, record(ask.body['order'])['shop_delivery_type']);
    if (shop_delivery_type !== 'lalamove') checkCourier(ask, order);
    const { ship_price, grand_total } = isPrepaid(order) ? order : reprice(ask, order);
    change(ask, order, { shop_delivery_type });
    updateLive(ask, order, { shop_delivery_type });
    const fee = isPrepaid(order) ? '' : `\n새로운배달비: ${money(ship_price, order.currency)}`;
    notice(ask, order, partnerMessages[shop_delivery_type] + fee);
    return { order: { shop_delivery_type, ship_price, grand_total } };
  },

  'POST /orders/:id/printer': (ask) => {
    const locale = localeOf({ ...ask, params: { locale: word(ask.body['locale']) } });
    const order = theirOrder(ask, ['shop']);
    const text = writtenOut(ask, order, locale);
    const { type, size, with_qrcode } = ask.body;
    const page = `${ask.request.protocol}://${ask.request.host}/chats/order-detail/${order.id}`;
    return type === 'image'
      ? { base64_image: drawReceipt(text, word(size), with_qrcode === true ? page : undefined) }
      : { printer_data: text };
  },
  'POST /orders/:id/send-retry-notification/:channel': (ask) => {
    const order = theirOrder(ask, ['customer', 'shop']);
    ask.book.push(ask.city.shops.get(order.shop_id)!.user_id, {
      title: `#${order.id}`,
      message: writtenOut(ask, order, 'ko', ask.locale),
      path: roomOf(order),
      sound: 'order',
    });
    return {};
  },
});

/** What the shop is answered about who brings an order. */
function assigned(ask: Ask, order: PlacedOrder) {
  const job = ask.book.jobs.get(order.delivery_order_id);
  const { worker_id, worker, delivery_type, updated_at, grab_price, agency_id, delivery_room_id, delivery_order_id } =
    orderRecord(ask, order);
  return {
    worker_id,
    worker,
    delivery_type,
    updated_at,
    grab_price,
    agency_id,
    delivery_room_id,
    delivery_order_id,
    ...(job && { delivery_order: jobRecord(ask, job) }),
    order_message:
      delivery_type === 'grab'
        ? feeMessage(order, order.ship_price, order.grab_price ?? 0)
        : `담당배달직원: ${worker?.name ?? '-'}`,
  };
}

const partnerMessages: Record<(typeof partners)[number], string> = {
  app: '자체 배달로 변경되었습니다',
  grab: '그랩 배달로 변경되었습니다',
  lalamove: '라라무브 배달로 변경되었습니다',
};

/** Older clients call Chinese "ch". */
export function localeOf({ params, locale }: Ask) {
  const asked = params['locale'] === 'ch' ? 'zh' : params['locale'];
  return locales.find((one) => one === asked) ?? locale;
}

/** Says in the room and to the customer what the shop has changed, when it wants that. */
function notice(ask: Ask, order: PlacedOrder, message: string): void {
  if (ask.body['is_notification'] !== true) return;
  noticeLive(ask, order, message);
  tell(ask, order.user_id, order, message);
}

const feeMessage = ({ currency }: PlacedOrder, before: number, after: number) =>
  `기존 배달비를 새로운 배달비로 변경하겠습니다\n기존배달비: ${money(before, currency)}\n새로운배달비: ${money(after, currency)}`;

function reprice(ask: Ask, order: PlacedOrder) {
  const ship_price = positive(record(ask.body['order'])['ship_price']);
  const grand_total = order.grand_total - order.ship_price + ship_price;
  change(ask, order, { ship_price, grand_total });
  updateLive(ask, order, { ship_price, grand_total });
  return { ship_price, grand_total };
}
