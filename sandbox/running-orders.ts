import type { OrderType } from '../src/app/core/records/order';
import type { OrderStatus } from '../src/app/core/records/order-status';
import type { ChatMessage, ChatRoomType } from '../src/app/realtime/records';
import type { RequestContext } from './api/context';
import { trees } from './api/live';
import { jobRecord, orderRecord } from './api/order-record';
import { orders } from './api/orders';
import { placeOrder } from './api/place-order';
import { questions } from './api/questions';
import { contact } from './api/people';
import type { City } from './city/city';
import { ids } from './city/people';
import { picture } from './city/pictures';
import { requiredSets } from './city/product-view';
import type { Person, Shop } from './city/records';
import { said } from './city/words';

export type World = Pick<RequestContext, 'city' | 'tables' | 'realtime'>;

const midnight = '2019-01-01 00:00:00';

/** Open day and night: the city's clock is the real one, and people try it at any hour. */
export const alwaysOpen: Partial<Shop> = {
  delivery_time_start_static: midnight,
  delivery_time_end_static: midnight,
  break_time_start_static: midnight,
  break_time_end_static: midnight,
  weekly_holiday: '',
  delivery_time_weeks: [],
  break_time_weeks: [],
  limit_price: 0,
};

export type Line = [who: number, minutesAgo: number, text: string, more?: Partial<ChatMessage>];

export interface Room {
  id: string;
  type: ChatRoomType;
  type_id: number;
  shop_id: number;
  members: Person[];
}

export const minutes = (count: number) => count * 60_000;

/** What the app writes when people talk in a room. The last line is unread, except by its writer. */
export function talk(
  { city, realtime: { tree } }: World,
  room: Room,
  lines: Line[],
  now = Date.now(),
): Record<string, unknown> {
  const { id, type, type_id, shop_id, members } = room;
  const values: Record<string, unknown> = { [`chats/rooms/${id}`]: { type, type_id, last_created_at: now } };
  for (const member of members) values[`chats/users/${id}/${member.id}`] = contact(member);
  let last: ChatMessage | undefined;
  for (const [who, ago, message, more] of lines) {
    const writer = members.find((one) => one.id === who)!;
    const timestamp = now - minutes(ago);
    last = {
      id: tree.pushKey(),
      user_id: who,
      user_name: writer.name,
      user_avatar: writer.avatar_url,
      message,
      status: 'pending',
      type: 'text',
      locale: writer.locale,
      created_at: timestamp,
      timestamp,
      ...more,
    };
    values[`chats/messages/${id}/${last.id}`] = last;
  }
  const others = (person: Person) => members.filter((one) => one !== person);
  for (const member of members) {
    const isNew = member.id !== last?.user_id;
    values[`chats/activities/${member.id}/${id}`] = {
      shop_name: said(city.shops.get(shop_id)!, 'name', member.locale),
      last_message: last?.message,
      last_updated_at: last?.timestamp,
      room_type: type,
      room_type_id: type_id,
      to_users: others(member).map(contact),
      no_seen_count: isNew ? 1 : 0,
    };
    if (isNew) values[`chats/messages_seens/${id}/${last?.id}/no_seen_user_ids/${member.id}`] = true;
  }
  return values;
}

/** A request that somebody made some minutes ago, to call the routes with it. */
export const asked = (
  world: World,
  userId: number,
  minutesAgo: number,
  rest: Partial<RequestContext> = {},
): RequestContext =>
  ({
    ...world,
    user: world.city.people.get(userId),
    locale: world.city.people.get(userId)!.locale,
    timezone: 'Asia/Ho_Chi_Minh',
    lat: 16.0522,
    lng: 108.2449,
    now: new Date(Date.now() - minutes(minutesAgo)),
    params: {},
    query: {},
    body: {},
    ...rest,
  }) as RequestContext;

/** The statuses through which orders of each kind go. */
export const ways: Record<OrderType, OrderStatus[]> = {
  delivery: [2, 3, 4, 5, 6],
  packing: [2, 3, 5, 6],
  reservation: [2, 3, 5, 6],
};

export interface Plan {
  room: string;
  customer: number;
  shop?: number;
  type?: OrderType;
  /** Which dishes of the menu; the first two unless said. */
  dishes?: number[];
  ship?: object;
  /** How long ago it was placed, and reached each status after it. */
  steps: number[];
  worker?: boolean;
  comment?: string;
  lines?: Line[];
}

/** Places an order and takes its steps. Returns what the app would have written into the live database by now. */
export function order(world: World, plan: Plan) {
  const { room, customer, shop = 1, type = 'delivery', steps, worker, comment = '', lines = [] } = plan;
  const { city, tables } = world;
  const owner = city.shops.get(shop)!.user_id;
  const [placedAgo, ...stepsAgo] = steps;
  const menu = city.products.of(shop).filter(({ is_stock }) => !is_stock);
  const dishes = (plan.dishes ?? [0, 1]).map((i) => menu[i % menu.length]);
  const placed = placeOrder(asked(world, customer, placedAgo), {
    shop_id: shop,
    type,
    room_id: room,
    payment_method: 'meet-cash',
    comment,
    items: dishes.map((product, i) => ({
      product: { id: product.id },
      qty: i ? 1 : 2,
      options: requiredSets(product).map(({ options }) => ({ id: options.find(({ disabled }) => !disabled)?.id })),
    })),
    ship: plan.ship ?? {
      lat: 16.0522,
      lng: 108.2449,
      address: '24 An Thượng 4, Ngũ Hành Sơn, Đà Nẵng',
      address_detail: '2F',
    },
    ...(type === 'reservation' && { reservation_date: tomorrow() }),
  });
  const { id } = placed.order;
  const trx = (status: number): Partial<ChatMessage> => ({ trx: 'orders', trx_status: status, trx_id: id });
  const said: Line[] = [[customer, placedAgo, placed.order_message, trx(1)], ...lines];
  const call = (route: keyof typeof orders, ago: number, rest: Partial<RequestContext>) =>
    orders[route](asked(world, owner, ago, rest)) as { order_message: string };
  stepsAgo.forEach((ago, i) => {
    const status = ways[type][i];
    const params = { id: String(id), status: String(status) };
    const { order_message } = call('PUT /orders/:id/change-status/:status', ago, { params });
    said.push([owner, ago, order_message, trx(status)]);
  });
  if (worker) {
    const body = { delivery_type: 'shop', worker_id: ids.worker, room_id: `${room}-delivery` };
    call('PUT /orders/:id/delivery', stepsAgo.at(-1) ?? placedAgo, { params: { id: String(id) }, body });
  }

  const people = [customer, owner, ...(worker ? [ids.worker] : [])].map((one) => city.people.get(one)!);
  said.sort((a, b) => b[1] - a[1]);
  const record = orderRecord(asked(world, customer, 0), tables.orders.get(id)!);
  const members = people.filter((one) => worker || one.id !== ids.worker);
  const [, lastAgo, last_message] = said.at(-1)!;
  const copy = {
    ...record,
    chatActivity: { last_message, last_updated_at: Date.now() - minutes(lastAgo), no_seen_count: 1 },
  };
  return {
    ...talk(world, { id: room, type: 'orders', type_id: id, shop_id: shop, members }, said),
    [`transaction/orders/${id}`]: copy,
    ...(record.status === 6
      ? { [`transaction/order_users/complete/${customer}/${id}`]: copy }
      : {
          [`transaction/order_users/process/${customer}/${id}`]: copy,
          [`transaction/order_shops/${shop}/${id}`]: copy,
        }),
    ...(worker && {
      [`transaction/worker_orders/${ids.worker}/${id}`]: copy,
      [`delivery/shop_workers/1/${ids.worker}/order_id`]: id,
      [`delivery/shop_workers/1/${ids.worker}/order_count`]: 1,
      [`delivery/workers_location/${ids.worker}`]: {
        ...contact(city.people.get(ids.worker)!),
        lat: 16.0508,
        lng: 108.2431,
        timestamp: Date.now(),
      },
      ...talk(
        world,
        { id: `${room}-delivery`, type: 'delivery', type_id: id, shop_id: shop, members: people.slice(1) },
        [[ids.owner, stepsAgo.at(-1)!, 'Anh Hùng ơi, đơn này giao giúp em nhé']],
      ),
    }),
  };
}

const tomorrow = () =>
  new Date(Date.now() + 31 * 3_600_000).toISOString().slice(0, 16).replace('T', ' ').replace(/\d$/, '0');

/** The shop hands the order to the agency, which hasn't looked yet. */
export function handOver(world: World, orderId: number) {
  const { city, tables } = world;
  const room = 'room-agency';
  orders['PUT /orders/:id/delivery'](
    asked(world, ids.owner, 2, {
      params: { id: String(orderId) },
      body: { delivery_type: 'agency', agency_id: 1, room_id: room },
    }),
  );
  const placed = tables.orders.get(orderId)!;
  const context = asked(world, ids.owner, 0);
  const job = jobRecord(context, tables.jobs.get(placed.delivery_order_id)!);
  const record = orderRecord(asked(world, placed.user_id, 0), placed);
  const copy = {
    ...job,
    timestamp: Date.now() - minutes(2),
    chatActivity: { last_message: '배달지정보', last_updated_at: Date.now(), no_seen_count: 1 },
  };
  const members = [ids.agency, ids.owner].map((one) => city.people.get(one)!);
  const fields = ['agency_id', 'delivery_type', 'delivery_room_id', 'delivery_order_id', 'updated_at'] as const;
  return {
    ...talk(world, { id: room, type: 'delivery_orders', type_id: job.id, shop_id: record.shop_id, members }, [
      [ids.owner, 2, '배달지정보', { trx: 'orders', trx_status: 1, trx_id: orderId }],
    ]),
    [`transaction/delivery_orders/${job.id}`]: copy,
    [`transaction/agency_delivery_orders/1/${job.id}`]: copy,
    [`transaction/shop_delivery_orders/1/${job.id}`]: copy,
    ...Object.fromEntries(
      ['orders', `order_users/process/${placed.user_id}`, 'order_shops/1'].flatMap((home) =>
        fields.map((field) => [`transaction/${home}/${orderId}/${field}`, record[field]]),
      ),
    ),
  };
}

function question(world: World) {
  const { city } = world;
  const comment = '안녕하세요, 8명이 먹을 분짜를 미리 주문할 수 있을까요?';
  const body = { shop_id: 1, comment, room_id: 'room-question' };
  const context = asked(world, ids.customer, 12, { body });
  const record = questions['POST /questions/place-order'](context) as { id: number; shop_id: number };
  const copy = { ...record, chatActivity: { last_message: comment, last_updated_at: Date.now(), no_seen_count: 1 } };
  const members = [ids.customer, ids.owner].map((one) => city.people.get(one)!);
  const room: Room = {
    id: 'room-question',
    type: 'questions',
    type_id: record.id,
    shop_id: record.shop_id,
    members,
  };
  return {
    ...talk(world, room, [[ids.customer, 12, comment]]),
    [`question/questions/${record.id}`]: copy,
    [`question/question_users/process/${ids.customer}/${record.id}`]: copy,
    [`question/question_shops/1/${record.id}`]: copy,
  };
}

export const write = ({ realtime: { tree } }: World, values: Record<string, unknown>) => {
  for (const root of trees) tree.update(root, values);
};

/** Lunchtime at Mrs Ba's: an order at each step, an inquiry, and the rooms in which people talk about them. */
export function lunchtime(city: City, { tables, realtime }: Omit<World, 'city'>): void {
  // The scene was started before.
  if (realtime.tree.read('chats/rooms/room-way')) return;
  const world = { city, tables, realtime };
  const { customer, customer2, owner, worker } = ids;
  city.shops.change(city.shops.get(1)!, alwaysOpen);
  const lunchBox = { type: 'image', image_url: picture('bento-box', 1, 'wide') } as const;
  const at = { lat: 16.0522, lng: 108.2449, address: '24 An Thượng 4, Ngũ Hành Sơn, Đà Nẵng' };
  write(
    world,
    order(world, {
      room: 'room-way',
      customer,
      steps: [26, 25, 22, 9],
      worker: true,
      comment: 'Extra herbs, please',
      lines: [
        [customer, 24, 'Hi! Could you add extra herbs, please?', { locale: 'en' }],
        [owner, 23, 'Dạ được ạ. Bên em bắt đầu nấu, khoảng 15 phút.'],
        [owner, 10, '이미지전송', lunchBox],
        [customer, 8, 'Looks great, thank you!', { locale: 'en' }],
        [customer, 7, at.address, { type: 'map', location: at }],
        [worker, 4, 'Em đang tới, còn 5 phút nữa ạ'],
      ],
    }),
  );
  write(world, order(world, { room: 'room-new', customer: customer2, steps: [1] }));
  write(world, order(world, { room: 'room-pot', customer, type: 'packing', steps: [14, 13, 11] }));
  write(world, order(world, { room: 'room-date', customer: customer2, type: 'reservation', steps: [55, 50] }));
  write(world, order(world, { room: 'room-hand', customer: customer2, steps: [18, 17, 12] }));
  write(world, handOver(world, tables.orders.all().at(-1)!.id));
  write(world, question(world));
}

/** As lunchtime, and the two who wait for their noodles have been talking for 5,000 messages. */
export function talkative(city: City, rest: Omit<World, 'city'>): void {
  lunchtime(city, rest);
  const world = { city, ...rest };
  const placed = rest.tables.orders.all().find(({ room_id }) => room_id === 'room-way')!;
  const members = [ids.customer, ids.owner].map((one) => city.people.get(one)!);
  const room: Room = { id: 'room-way', type: 'orders', type_id: placed.id, shop_id: 1, members };
  write(
    world,
    talk(
      world,
      room,
      Array.from({ length: 5000 }, (_, i): Line => {
        const who = i % 7 < 4 ? ids.customer : ids.owner;
        return [who, (5000 - i) / 4, `${i + 1}. ${'Bún chả '.repeat((i * 7) % 23)}`.trim(), { locale: 'en' }];
      }),
    ),
  );
}
