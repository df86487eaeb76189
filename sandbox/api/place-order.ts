import type { OrderType } from '../../src/app/core/records/order';
import { stamp } from '../city/dates';
import { isoIn, momentIn, openHours } from '../city/hours';
import { pointsOf } from '../city/money';
import type { Shop } from '../city/records';
import { word } from '../city/save';
import { deliveryTo, salesNow } from '../city/shop-view';
import type { Destination, OrderLine, PlacedOrder } from './tables';
import { checked, isSound, type SoundLine } from './cart-lines';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { booked } from './ledger';
import { isNewRoom } from './live';
import { orderRecord, writtenOut } from './order-record';
import {
  destination,
  fits,
  gifts,
  held,
  isReached,
  partnerOf,
  pointOptions,
  standingAt,
  terms,
  typeOf,
} from './order-terms';
import { bonusOf } from './people';
import { theirOrder } from './rights';
import { isBlocked } from './shop-customers';
import { bill, totals } from './totals';

/** The lines that are bought. One that has changed since the customer chose it stops the order. */
function bought(context: RequestContext, body: Record<string, unknown>): { shop: Shop; lines: SoundLine[] } {
  const { shop, lines } = checked(context, body);
  const wanted = lines.filter(({ qty }) => qty > 0);
  const wrong = wanted.find(({ status }) => status);
  if (wrong) {
    const name = word(isSound(wrong) ? wrong.product.name : wrong.sent['name']);
    throw refuse(422, `${name}: ${wrong.status_text}`);
  }
  if (!wanted.length) throw refuse(422, invalid);
  return { shop, lines: wanted.filter(isSound) };
}

/** The requested time, if any. It comes as "yyyy-MM-dd HH:mm" by the customer's clock, and is kept by the shop's. */
export function requestedDate({ body, timezone }: RequestContext, shop: Shop): string {
  const date = word(body['reservation_date']);
  const isDate = /^\d{4}-\d\d-\d\d \d\d:\d\d$/.test(date) && !Number.isNaN(Date.parse(`${date}Z`));
  if (date && !isDate) throw refuse(422, invalid);
  return date && isoIn(momentIn(date, timezone), shop.timezone);
}

/** The hours that can be asked for: a delivery within days, all else within a month. */
export const bookable = (shop: Shop, now: Date, type: OrderType) => openHours(shop, now, type === 'delivery' ? 3 : 30);

function checkHours(context: RequestContext, shop: Shop, type: OrderType, date: string): void {
  const sales = salesNow(shop, context.now);
  const isTaken = {
    delivery: sales.is_order || (sales.on_pre_order && !!date),
    packing: sales.is_packing_order,
    reservation: sales.is_reservation_order,
  }[type];
  if (!isTaken) throw refuse(422, '지금은 주문을 받지 않아요');
  const hours = date && (bookable(shop, context.now, type)[date.slice(0, 10).replaceAll('-', '')] ?? []);
  if (hours && !hours.includes(Number(date.slice(11, 13)))) throw refuse(422, '이 날은 예약할 수 없습니다');
}

function checkWay(context: RequestContext, shop: Shop, ship: Destination, goods: number): void {
  if (!ship.address || ship.lat === null) throw refuse(422, '주소를 선택해주세요');
  if (!isReached(shop, context)) {
    throw refuse(422, '설정 하신 위치는 너무 멀어 배달이 불가능 한 지역 입니다. 다른 위치나 업소를 선택해 주세요');
  }
  if (deliveryTo(shop, context).limit_price > goods) {
    throw refuse(422, '이 상점엔 배달 가능 한 최소 금액이 있어요');
  }
}

/** The points and the voucher that the customer spends, if this order may have them. */
function reductions(context: RequestContext, shop: Shop, lines: SoundLine[], body: Record<string, unknown>) {
  const { sub_total, discount_amount } = totals(lines);
  const spent = Number(word(body['use_point'])) || 0;
  const points = pointOptions(context, shop, sub_total - discount_amount).find(({ use_point }) => use_point === spent);
  if (spent && !points) throw refuse(422, '사용할 수 없는 포인트입니다');
  const id = word(body['user_coupon_id']);
  const coupon = held(context, shop).find(({ issued }) => String(issued.id) === id);
  if (id && !(coupon && fits(coupon.voucher, shop, sub_total))) throw refuse(422, '사용할 수 없는 쿠폰입니다');
  return { points, coupon };
}

export const orderOfRoom = ({ tables, user }: RequestContext, room: unknown): PlacedOrder | undefined =>
  tables.orders.of(user?.id ?? 0).find(({ room_id }) => room_id === room);

/**
 * The order with all its amounts. The request only gives the choices: every amount is calculated again, and the order
 * is refused if the shop wouldn't take it now, or its total has changed.
 */
export function agreement(context: RequestContext, body: Record<string, unknown>) {
  const type = typeOf(body['type']);
  const payment_method = word(body['payment_method']);
  const { room_id } = body;
  const { shop, lines } = bought(context, body);
  if (!isNewRoom(context, room_id) || !shop.payment_methods.split(',').includes(payment_method))
    throw refuse(422, invalid);
  if (isBlocked(context, shop)) throw refuse(422, '가게 사정으로 지금은 배달이 불가능합니다');
  const date = requestedDate({ ...context, body }, shop);
  checkHours(context, shop, type, date);

  const ship = destination(context, shop, body['ship']);
  const there = standingAt(context, ship);
  const { points, coupon } = reductions(context, shop, lines, body);
  const agreed = terms(there, shop, type, body['is_pickup'] === true);
  const sums = bill(lines, { ...agreed, payment_point: points?.payment_point, voucher: coupon?.voucher.price });
  if (sums.grand_total < 0) {
    throw refuse(422, '할인 금액이 결제 금액보다 많습니다. 할인정보를 확인해 주세요');
  }
  // The customer must pay exactly the total that they have seen.
  const seen = body['grand_total'];
  if (seen !== undefined && Number(word(seen)) !== sums.grand_total) {
    throw refuse(422, '금액이 변경되었습니다. 다시 확인해주세요');
  }
  const isBrought = type === 'delivery' || agreed.is_pickup;
  if (isBrought) checkWay(there, shop, ship, sums.sub_total);
  return { type, payment_method, room_id, shop, lines, date, ship, points, coupon, agreed, sums, isBrought };
}

/** Places the order, once for each room: a repeated request, whose answer may have got lost, gets the first one. */
export function placeOrder(context: RequestContext, body: Record<string, unknown>) {
  const { city, tables, now } = context;
  const user = signedIn(context);
  const known = orderOfRoom(context, body['room_id']);
  if (known) return accepted(context, known);
  const { type, payment_method, room_id, shop, lines, date, ship, points, coupon, agreed, sums, isBrought } = agreement(
    context,
    body,
  );

  const at = stamp(now);
  const goods = sums.sub_total - sums.discount_amount;
  const { service_product_id, review_service_product_id } = gifts(shop, sums.sub_total);
  const order = tables.orders.add({
    ...sums,
    user_id: user.id,
    shop_id: shop.id,
    room_id,
    type,
    is_pickup: agreed.is_pickup,
    status: 1,
    items: lines.map(kept),
    ship,
    discount: shop.is_discount ? shop.discount : 0,
    use_point: points?.use_point ?? 0,
    user_coupon_id: coupon?.issued.id ?? null,
    currency: shop.currency,
    payment_method,
    meet_cash_method: payment_method === 'meet-cash' ? shop.currency : '',
    bank_account: accountOf(shop, payment_method, word(body['bank_account'])),
    comment: word(body['comment']).slice(0, 200),
    service_product_id,
    review_service_product_id: body['review_service_product_name'] ? review_service_product_id : null,
    reservation_date: date || null,
    worker_id: null,
    agency_id: null,
    delivery_type: '',
    shop_delivery_type: partnerOf(shop, type),
    delivery_order_id: null,
    delivery_room_id: '',
    grab_price: null,
    cooking_minute: shop.cooking_minute,
    pre_moving_sec: isBrought ? ship.delivery_duration_value : 0,
    pre_delay_sec: 0,
    arrived_count: 0,
    reply_time: null,
    delivery_time: null,
    delivery_start_timestamp: null,
    save_point: pointsOf(goods, shop.save_point_percent),
    benefit_point: pointsOf(goods, bonusOf(context, user)),
    saved_point: false,
    timestamp: now.getTime(),
    created_at: at,
    updated_at: at,
    is_deleted: false,
  });

  if (coupon) city.issuedVouchers.change(coupon.issued, { used_at: at });
  booked.placed(context, order);
  takeFromStock(context, order.items, 1);
  return accepted(context, order);
}

export const accepted = (context: RequestContext, order: PlacedOrder) => ({
  order: orderRecord(context, order),
  order_message: writtenOut(context, order, 'ko', context.locale),
});

const kept = ({ id, qty, product_id, product, kept }: SoundLine): OrderLine => ({
  id,
  qty,
  product_id,
  product_price: product.price,
  discount: product.discount,
  ...kept,
});

/** The customer chooses among the shop's own accounts; another one never gets into an order. */
function accountOf(shop: Shop, payment: string, asked: string): string {
  if (payment === 'gcash') return shop.gcash_account;
  if (payment !== 'bank-transfer') return '';
  return asked && asked === shop.korea_bank_account ? asked : shop.bank_account;
}

/** Ordered goods leave the shelf; `times` is -1 when they come back. */
export function takeFromStock({ city }: RequestContext, items: OrderLine[], times: 1 | -1): void {
  for (const { product_id, qty } of items) {
    const product = city.products.get(product_id);
    if (product?.is_stock) city.products.change(product, { stock: product.stock - qty * times });
  }
}

/** Owners read the order in their own language. */
export function callOwner(context: RequestContext, order: PlacedOrder): void {
  const { user_id } = context.city.shops.get(order.shop_id)!;
  context.tables.push(user_id, {
    title: `#${order.id} ${order.ship.buyer_name}`,
    message: writtenOut(context, order, context.city.people.get(user_id)?.locale ?? 'vi'),
    path: `/chats/${order.room_id}/orders/${order.id}`,
    sound: 'order',
  });
}

export const placing = routes({
  'POST /orders/place-order-v2': (context) => {
    // A card is charged first; its order comes from the payment.
    if (context.body['payment_method'] === 'online-card') throw refuse(422, invalid);
    return placeOrder(context, context.body);
  },

  'POST /orders/place-order-notification-v2/:id': (context) => {
    callOwner(context, theirOrder(context, ['customer']));
    return {};
  },
});
