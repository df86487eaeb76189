import type { OrderStatus, OrderType } from '../../src/app/core/records/order';
import type { OrderShip } from '../../src/app/core/records/user';
import { stamp } from '../city/dates';
import { money } from '../city/money';
import { canEdit, findProduct, isAvailable, isManager, productRow } from '../city/product-view';
import type { Option, Shop } from '../city/records';
import { deliveryTo, openVouchers, salesNow, shopPage } from '../city/shop-view';
import { said } from '../city/words';
import type { Job, OrderLine, PlacedOrder } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { publicUser } from './people';
import { paged } from './resource';
import { totals } from './totals';

interface SentLine {
  product?: { id?: number | string };
  product_id?: number | string;
  qty?: number;
  options?: { id?: number | string }[];
}

interface SentCart {
  shop_id?: number | string;
  items?: SentLine[];
}

type CheckedLine = OrderLine & { status: '' | 'removed' | 'display' | 'stock'; status_text: string };

const types: OrderType[] = ['delivery', 'packing', 'reservation'];

/** The cart as the shop sells it now: fresh prices, and beside each line what is wrong with it. */
function checked(ask: Ask, sent: unknown): { shop: Shop; items: CheckedLine[] } {
  const { shop_id, items } = (sent ?? {}) as SentCart;
  const shop = ask.city.shops.get(shop_id);
  if (!shop || !Array.isArray(items)) throw refuse(422, invalid);
  return { shop, items: items.flatMap((line, i) => checkedLine(ask, shop, line, i + 1)) };
}

function checkedLine(ask: Ask, shop: Shop, line: SentLine, id: number): CheckedLine[] {
  const asked = line.product?.id ?? line.product_id;
  const stored = ask.city.products.get(asked);
  if (stored?.shop_id !== shop.id) return [];
  const qty = Math.max(0, Math.min(1000, Math.trunc(Number(line.qty)) || 0));
  const known = stored.option_sets.flatMap((set) => set.options);
  const options = (line.options ?? []).flatMap(
    (option) => known.find((one) => String(one.id) === String(option.id)) ?? [],
  );
  const product = productRow(stored, shop, ask);
  const [status, status_text]: [CheckedLine['status'], string] = !findProduct(ask.city, stored.id)
    ? ['removed', '판매가 종료된 상품입니다']
    : !stored.is_display
      ? ['display', '준비중인 상품입니다']
      : stored.is_stock && stored.stock < qty
        ? ['stock', stored.stock ? `${stored.stock}개 남았어요` : '품절이에요']
        : ['', ''];
  return [{ id, qty, product_id: stored.id, product, options: options.map(translated(ask)), status, status_text }];
}

const translated =
  ({ locale }: Ask) =>
  (option: Option) => ({ ...option, name: said(option, 'name', locale) });

/** What the order costs with the way to the customer. */
function bill(ask: Ask, shop: Shop, items: OrderLine[], type: OrderType, ship: OrderShip) {
  const { sub_total, discount_amount } = totals(items);
  const goods = sub_total - discount_amount;
  const to = { lat: Number(ship.lat ?? ask.lat), lng: Number(ship.lng ?? ask.lng) };
  const way = deliveryTo(shop, to);
  const isFree = shop.limit_free_price > 0 && goods >= shop.limit_free_price;
  const ship_price = type === 'delivery' && !isFree ? way.pre_delivery_price : 0;
  const packing = type === 'packing' ? shop.packing_discount_price : 0;
  return { sub_total, discount_amount, ship_price, grand_total: Math.max(0, goods - packing) + ship_price, way };
}

const isWorkerOf = ({ city }: Ask, userId: number, { shop_id, worker_id, agency_id }: PlacedOrder) =>
  worker_id === userId ||
  city.agencies.get(agency_id)?.owner_id === userId ||
  !!city.shops.get(shop_id)?.workers.some((worker) => worker.user_id === userId && worker.is_approve);

/** The order in the path, for those it concerns: customer, shop, deliverers, the operator. */
export function theirOrder(ask: Ask, id = ask.params['id']): PlacedOrder {
  const user = signedIn(ask);
  const order = ask.book.orders.get(id);
  const shop = ask.city.shops.get(order?.shop_id);
  if (!order || !shop) throw refuse(404, 'Not found.');
  const concerns =
    order.user_id === user.id || canEdit(shop, ask) || isManager(user) || isWorkerOf(ask, user.id, order);
  if (!concerns) throw refuse(403, 'This action is unauthorized.');
  return order;
}

/** The order in the path, for the shop's side alone. */
function shopsOrder(ask: Ask): PlacedOrder {
  const order = theirOrder(ask);
  if (order.user_id === ask.user?.id && !canEdit(ask.city.shops.get(order.shop_id)!, ask)) {
    throw refuse(403, 'This action is unauthorized.');
  }
  return order;
}

/** The record with everybody it concerns, as the live copies carry it. */
export function orderView(ask: Ask, order: PlacedOrder) {
  const { city } = ask;
  const shop = city.shops.get(order.shop_id)!;
  const person = (id: number | null) => {
    const found = city.people.get(id);
    return found ? publicUser(ask, found) : null;
  };
  const buyer = person(order.user_id);
  return {
    ...order,
    shop: {
      id: shop.id,
      name: said(shop, 'name', ask.locale),
      user_id: shop.user_id,
      master_user_id: shop.master_user_id,
      thumb_url: shop.thumb_url,
      address: shop.address,
      calling_code: shop.calling_code,
      telephone: shop.telephone,
      lat: shop.lat,
      lng: shop.lng,
      currency: shop.currency,
      owner: person(shop.user_id),
    },
    ship: { ...order.ship, buyer, buyer_id: order.user_id, buyer_name: order.ship.buyer_name ?? buyer?.name },
    worker: person(order.worker_id),
  };
}

/** What the shop says in the room when the order moves on; the app translates these sentences. */
const announcements: Record<Exclude<OrderStatus, 1>, Partial<Record<OrderType, string>> & { delivery: string }> = {
  0: { delivery: '죄송합니다. 이번 주문은 취소 하겠습니다. 다음에 꼭 이용 부탁 드릴게요' },
  2: { delivery: '주문이 확인 되었습니다. 더 필요한 사항이 있으시면 말씀 해주세요' },
  3: { delivery: '조리를 시작 하겠습니다', reservation: '예약 준비중입니다' },
  4: {
    delivery: '배달을 시작 하였습니다',
    packing: '포장 준비가 완료되었습니다',
    reservation: '예약 준비가 완료되었습니다',
  },
  5: { delivery: '배달직원이 고객님이 계신곳에 도착했습니다', packing: '포장 준비가 완료되었습니다' },
  6: {
    delivery:
      '주문이 완료되었습니다.\n서비스가 마음에 드셨다면 꼭 리뷰 부탁드립니다.\n포인트가 적립됩니다.\n이용해 주셔서 감사합니다!',
  },
};

/** The room begins with the order itself. */
const announcement = (ask: Ask, order: PlacedOrder): string =>
  order.status === 1
    ? writtenOut(ask, order)
    : (announcements[order.status][order.type] ?? announcements[order.status].delivery);

/** The order written out, also for people who copy or forward it. */
function writtenOut(ask: Ask, order: PlacedOrder): string {
  const lines = order.items.map(
    ({ product, options, qty }) =>
      `- ${[product.name, ...options.map(({ name }) => name)].join(', ')} × ${qty}: ${money(product.price * qty, order.currency)}`,
  );
  const shop = ask.city.shops.get(order.shop_id)!;
  const sum = `최종결제금액: ${money(order.grand_total, order.currency)}`;
  return [`#${order.id} ${said(shop, 'name', ask.locale)}`, ...lines, sum].join('\n');
}

const numberOf = (value: unknown): number => {
  const number = Number(value);
  if (!Number.isFinite(number) || number < 0) throw refuse(422, invalid);
  return number;
};

const change = (ask: Ask, order: PlacedOrder, fields: Partial<PlacedOrder>) =>
  ask.book.orders.change(order, { ...fields, updated_at: stamp(ask.now) });

const sinceOrder = (ask: Ask, { created_at }: { created_at: string }) =>
  Math.round((ask.now.getTime() - new Date(`${created_at.replace(' ', 'T')}+07:00`).getTime()) / 1000);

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
    created_at: at,
    updated_at: at,
  });
}

export function jobView(ask: Ask, job: Job) {
  const { agencies, people } = ask.city;
  const agency = agencies.get(job.agency_id)!;
  const order = orderView(ask, ask.book.orders.get(job.order_id)!);
  const worker = people.get(job.worker_id);
  const owner = people.get(agency.owner_id);
  return {
    ...job,
    agency: {
      id: agency.id,
      name: said(agency, 'name', ask.locale),
      owner_id: agency.owner_id,
      owner: owner && publicUser(ask, owner),
    },
    shop: order.shop,
    order,
    worker: worker ? publicUser(ask, worker) : null,
  };
}

export const orders = routes({
  'GET /orders': (ask) => {
    const user = signedIn(ask);
    const asked = (ask.query['search_text'] ?? '').toLowerCase();
    const mine = ask.book.orders
      .all()
      .filter((order) => isManager(user) || ask.city.shops.get(order.shop_id)?.user_id === user.id)
      .filter((order) => `${order.id} ${order.ship.buyer_name ?? ''}`.toLowerCase().includes(asked))
      .reverse();
    const { data, ...rest } = paged(mine, ask.query);
    return { data: data.map((order) => orderView(ask, order)), ...rest };
  },
  'GET /orders/:id': (ask) => orderView(ask, theirOrder(ask)),
  'GET /orders/:id/simple': (ask) => (ask.book.orders.get(ask.params['id']) ? orderView(ask, theirOrder(ask)) : {}),
  'GET /orders/:id/location': (ask) => orderView(ask, theirOrder(ask)),
  'GET /orders/:id/items': (ask) => {
    const order = theirOrder(ask);
    const shop = ask.city.shops.get(order.shop_id)!;
    return order.items.map((line) => {
      const found = findProduct(ask.city, line.product_id);
      return { ...line, product: found && isAvailable(found.product) ? productRow(found.product, shop, ask) : null };
    });
  },
  'GET /orders/:id/locale-items': (ask) => {
    const order = theirOrder(ask);
    const shop = ask.city.shops.get(order.shop_id)!;
    const locale_items = order.items.map((line) => {
      const product = ask.city.products.get(line.product_id);
      return product ? { ...line, product: productRow(product, shop, ask) } : line;
    });
    return { order: { id: order.id, locale_items } };
  },
  'GET /orders/:id/last-order-invoice': (ask) => ({ order: { id: theirOrder(ask).id, last_order_invoice: null } }),
  'GET /orders/:id/locale-message/:locale': (ask) => writtenOut(ask, theirOrder(ask)),

  'POST /orders/check-cart': (ask) => {
    const { shop, items } = checked(ask, ask.body);
    const { promotions } = shopPage(ask.city, shop, ask);
    return {
      cart: { shop_id: shop.id, items, ...totals(items) },
      shop: shopPage(ask.city, shop, ask),
      promotions,
      shop_coupons: openVouchers(ask.city, shop, ask.now),
      is_block: false,
      is_third_part_delivery: shop.delivery_type === 'lalamove',
    };
  },

  'POST /orders/checkout-info': (ask) => {
    const user = signedIn(ask);
    const type = ask.body['type'] as OrderType;
    if (!types.includes(type)) throw refuse(422, invalid);
    const { shop, items } = checked(ask, ask.body['cart']);
    const ship = (ask.body['order_ship'] ?? {}) as OrderShip;
    const { way, ...sums } = bill(ask, shop, items, type, ship);
    const sales = salesNow(shop, ask.now);
    const isOpen = {
      delivery: sales.is_order,
      packing: sales.is_packing_order,
      reservation: sales.is_reservation_order,
    };
    return {
      order: {
        ...sums,
        type,
        items,
        ship,
        shop_id: shop.id,
        currency: shop.currency,
        payment_method: ask.body['payment_method'] ?? 'meet-cash',
        ...way,
      },
      shop_info: shopPage(ask.city, shop, ask),
      user_info: { point: user.point, telephone_verified_at: user.telephone_verified_at },
      is_order_available: isOpen[type],
      order_label: sales.is_order_label,
      payment_info: { payment_methods: shop.payment_methods.split(',') },
    };
  },

  'POST /orders/place-order-v2': (ask) => {
    const user = signedIn(ask);
    const { body } = ask;
    const type = body['type'] as OrderType;
    const { shop, items } = checked(ask, { shop_id: body['shop_id'], items: body['items'] });
    const sold = items.filter(({ qty }) => qty > 0);
    if (!types.includes(type) || !sold.length || typeof body['room_id'] !== 'string') throw refuse(422, invalid);
    const wrong = sold.find(({ status }) => status);
    if (wrong) throw refuse(422, `${wrong.product.name}: ${wrong.status_text}`);
    const ship = (body['ship'] ?? {}) as OrderShip;
    const { way: _, ...sums } = bill(ask, shop, sold, type, ship);
    const at = stamp(ask.now);
    const order = ask.book.orders.add({
      ...sums,
      user_id: user.id,
      shop_id: shop.id,
      room_id: body['room_id'],
      type,
      status: 1,
      items: sold.map(({ status: __, status_text: ___, ...line }) => line),
      ship: { ...ship, buyer_id: user.id, buyer_name: ship.buyer_name ?? user.name },
      currency: shop.currency,
      payment_method: String(body['payment_method'] ?? 'meet-cash'),
      comment: String(body['comment'] ?? ''),
      reservation_date: body['reservation_date'] ? String(body['reservation_date']) : null,
      worker_id: null,
      agency_id: null,
      delivery_type: '',
      delivery_order_id: null,
      delivery_room_id: '',
      grab_price: null,
      cooking_minute: shop.cooking_minute,
      pre_delay_sec: 0,
      arrived_count: 0,
      reply_time: null,
      delivery_time: null,
      delivery_start_timestamp: null,
      created_at: at,
      updated_at: at,
      is_deleted: false,
    });
    for (const { product_id, qty } of order.items) {
      const product = ask.city.products.get(product_id);
      if (product?.is_stock) ask.city.products.change(product, { stock: product.stock - qty });
    }
    return { order: orderView(ask, order), order_message: announcement(ask, order) };
  },

  'POST /orders/place-order-notification-v2/:id': (ask) => {
    const order = theirOrder(ask);
    const shop = ask.city.shops.get(order.shop_id)!;
    ask.book.push(shop.user_id, {
      title: `#${order.id}`,
      message: announcement(ask, order),
      path: `/chats/${order.room_id}/orders/${order.id}`,
      sound: 'order',
    });
    return {};
  },

  'PUT /orders/:id/change-status/:status': (ask) => {
    const status = Number(ask.params['status']) as OrderStatus;
    const order = status === 0 ? theirOrder(ask) : shopsOrder(ask);
    const isBuyer = order.user_id === ask.user?.id;
    const hasEnded = order.status === 0 || order.status === 6;
    // Going back a step happens; coming back from the end doesn't, and customers cancel only what nobody has begun.
    if (!(status === 1 || status in announcements) || hasEnded || (isBuyer && status === 0 && order.status > 2)) {
      throw refuse(422, '변경할 수 없는 주문상태입니다');
    }
    change(ask, order, {
      status,
      reply_time: order.reply_time ?? sinceOrder(ask, order),
      ...(status === 4 && { delivery_start_timestamp: Math.floor(ask.now.getTime() / 1000) }),
      ...(status >= 5 && { delivery_time: stamp(ask.now) }),
    });
    const reason = String(ask.body['status_message'] ?? '');
    return {
      order_message: reason || announcement(ask, order),
      delivery_start_timestamp: order.delivery_start_timestamp,
      reply_time: order.reply_time,
      delivery_time: order.delivery_time,
      updated_at: order.updated_at,
    };
  },
  'PUT /orders/:id/change-status-notification': (ask) => {
    const order = theirOrder(ask);
    const to = order.user_id === ask.user?.id ? ask.city.shops.get(order.shop_id)!.user_id : order.user_id;
    const path = `/chats/${order.room_id}/orders/${order.id}`;
    ask.book.push(to, { title: `#${order.id}`, message: announcement(ask, order), path });
    return {};
  },
  'PUT /orders/:id/order-finish': (ask) => {
    change(ask, shopsOrder(ask), { status: 6, delivery_time: stamp(ask.now) });
    return {};
  },

  'PUT /orders/:id/delivery': (ask) => {
    const order = shopsOrder(ask);
    const { agency_id, worker_id, delivery_type, grab_price, room_id } = ask.body;
    const agency = ask.city.agencies.get(agency_id as string);
    const job = agency ? newJob(ask, order, agency.id, String(room_id)) : undefined;
    change(ask, order, {
      worker_id: worker_id ? numberOf(worker_id) : null,
      agency_id: agency?.id ?? null,
      delivery_type: String(delivery_type ?? ''),
      grab_price: grab_price ? numberOf(grab_price) : null,
      delivery_room_id: String(room_id ?? ''),
      delivery_order_id: job?.id ?? null,
    });
    const view = orderView(ask, order);
    return {
      worker_id: view.worker_id,
      worker: view.worker,
      delivery_type: view.delivery_type,
      updated_at: view.updated_at,
      grab_price: view.grab_price,
      agency_id: view.agency_id,
      delivery_room_id: view.delivery_room_id,
      delivery_order_id: view.delivery_order_id,
      ...(job && { delivery_order: jobView(ask, job) }),
      order_message: `담당배달직원: ${view.worker?.name ?? '-'}`,
    };
  },
  'POST /orders/:id/delivery-notification': (ask) => {
    const order = shopsOrder(ask);
    const path = `/chats/${order.room_id}/orders/${order.id}`;
    if (order.worker_id) ask.book.push(order.worker_id, { title: `#${order.id}`, message: '배달지정보', path });
    return {};
  },

  'PUT /orders/:id/reply-time': (ask) => {
    const order = shopsOrder(ask);
    return { reply_time: change(ask, order, { reply_time: order.reply_time ?? sinceOrder(ask, order) }).reply_time };
  },
  'PUT /orders/:id/arrived-count': (ask) => {
    const order = shopsOrder(ask);
    const path = `/chats/${order.room_id}/orders/${order.id}`;
    ask.book.push(order.user_id, { title: `#${order.id}`, message: announcements[5].delivery, path });
    return { arrived_count: change(ask, order, { arrived_count: order.arrived_count + 1 }).arrived_count };
  },
  'PUT /orders/:id/reservation-date': (ask) => {
    const date = String(ask.body['reservation_date'] ?? '');
    if (!/^\d{4}-\d\d-\d\d \d\d:\d\d$/.test(date)) throw refuse(422, invalid);
    change(ask, theirOrder(ask), { reservation_date: date });
    return { reservation_date: new Date(`${date.replace(' ', 'T')}:00+07:00`).toISOString() };
  },

  'PUT /orders/:id/change-price': (ask) => ({ order: repriced(ask, shopsOrder(ask)) }),
  'PUT /orders/:id/change-shipping-time': (ask) => {
    const order = shopsOrder(ask);
    const { cooking_minute, pre_delay_sec } = (ask.body['order'] ?? {}) as Record<string, unknown>;
    change(ask, order, {
      ...(cooking_minute !== undefined && { cooking_minute: numberOf(cooking_minute) }),
      ...(pre_delay_sec !== undefined && { pre_delay_sec: numberOf(pre_delay_sec) }),
    });
    const pre_shipping_sec = order.cooking_minute * 60 + order.pre_delay_sec;
    return { order: { cooking_minute: order.cooking_minute, pre_delay_sec: order.pre_delay_sec, pre_shipping_sec } };
  },
  'PUT /orders/:id/change-shop-delivery-type': (ask) => {
    const { shop_delivery_type } = (ask.body['order'] ?? {}) as Record<string, unknown>;
    return { order: { shop_delivery_type, ...repriced(ask, shopsOrder(ask)) } };
  },

  'POST /orders/:id/printer': (ask) => {
    const order = shopsOrder(ask);
    const text = writtenOut(ask, order);
    if (ask.body['type'] !== 'image') return { printer_data: text };
    const rows = text
      .split('\n')
      .map((line, i) => `<text x="8" y="${(i + 1) * 22}">${line.replace(/[<&]/g, '')}</text>`);
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="384" height="${rows.length * 22 + 16}">${rows.join('')}</svg>`;
    return { base64_image: Buffer.from(svg).toString('base64') };
  },
  'POST /orders/:id/send-retry-notification/:channel': (ask) => {
    theirOrder(ask);
    return {};
  },
});

function repriced(ask: Ask, order: PlacedOrder) {
  const { ship_price } = (ask.body['order'] ?? {}) as Record<string, unknown>;
  const fee = numberOf(ship_price);
  const { grand_total } = change(ask, order, {
    ship_price: fee,
    grand_total: order.grand_total - order.ship_price + fee,
  });
  return { ship_price: fee, grand_total };
}
