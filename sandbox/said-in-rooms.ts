import { optionsOf } from './api/code-groups';
import { Refusal, type Handler, type RequestContext } from './api/context';
import { deliveryOrders } from './api/delivery-orders';
import { types } from './api/order-record';
import { announcement, orders } from './api/orders';
import { Tables, type PlacedOrder } from './api/tables';
import { createCity } from './city/city';
import { ids } from './city/people';
import { Tree } from './realtime/tree';
import { alwaysOpen, asked, handOver, order, write, type World } from './running-orders';

/** The order with everything that an order can have, so that its receipt lacks no line. */
const filled = (placed: PlacedOrder): PlacedOrder => ({
  ...(Object.fromEntries(Object.entries(placed).map(([name, value]) => [name, value || '1'])) as typeof placed),
  service_product_id: placed.items[0].product_id,
  review_service_product_id: placed.items[0].product_id,
});

/** What is said at each step of an order, whatever its kind: at the first one, its receipt. */
function atSteps(context: RequestContext, placed: PlacedOrder): string[] {
  const said: string[] = [];
  for (const type of types)
    for (const is_pickup of [false, true])
      for (const { value } of optionsOf('payment'))
        for (const status of [0, 1, 2, 3, 4, 5, 6] as const)
          said.push(
            announcement(context, { ...filled(placed), type, is_pickup, payment_method: String(value), status }),
          );
  return said;
}

/** What requests about an order or a job may bring, as far as the backend says something else then. */
const wishes = [
  { status: '0', delivery_type: 'shop', order: { ship_price: 1, shop_delivery_type: 'app', cooking_minute: 20 } },
  { status: 'reception', delivery_type: 'agency', order: { ship_price: 2, shop_delivery_type: 'grab' } },
  { status: 'processing', delivery_type: 'grab', order: { ship_price: 3, shop_delivery_type: 'lalamove' } },
  { status: 'completed', order: { pre_delay_sec: 60 } },
  { status: 'canceled' },
];

/** What the app is told to say in the room; nothing where the request is refused. */
function sentencesOf(answer: Handler, context: RequestContext): string[] {
  try {
    const { order_message, message } = answer(context) as Record<string, string>;
    return [order_message, message].filter(Boolean);
  } catch (error) {
    if (error instanceof Refusal) return [];
    throw error;
  }
}

/**
 * All that the backend says in the rooms of orders and jobs, where it speaks Korean: found by making every request about
 * one, as everybody, early and late. `plain` are those sentences that the app shows like the words of people.
 */
export function saidInRooms(): { all: Set<string>; plain: Set<string> } {
  const city = createCity();
  const tables = new Tables(city);
  const tree = new Tree();
  const world = { city, tables, realtime: { tree } } as World;
  // She reads the names of dishes in Vietnamese, so that only the backend's own words are Korean.
  const customer = ids.customer2;
  city.shops.change(city.shops.get(1)!, alwaysOpen);
  write(world, order(world, { room: 'room', customer, steps: [1] }));
  const [placed] = tables.orders.all();
  const all = new Set(atSteps(asked(world, customer, 0), placed));
  const reasons = ['shop', 'user'].flatMap((who) => optionsOf(`${who}-order-cancel-message`));
  const plain = new Set(reasons.map(({ label }) => String(label)));

  write(world, handOver(world, placed.id));
  const [job] = tables.jobs.all();
  const before = structuredClone({ placed, job });
  for (const [route, answer] of Object.entries({ ...orders, ...deliveryOrders }))
    for (const person of [customer, ids.owner, ids.agency])
      for (const { status, ...wish } of wishes)
        for (const isLate of [false, true]) {
          Object.assign(placed, before.placed, { status: isLate ? 3 : 1 });
          Object.assign(job, before.job, { status: isLate ? 'reception' : 'pending' });
          const isJob = route in deliveryOrders;
          const params = { id: String(isJob ? job.id : placed.id), status };
          const body = { ...wish, agency_id: 1, worker_id: ids.worker, room_id: 'next', is_notification: true };
          const context = asked(world, person, 0, { params, body, request: {} as RequestContext['request'] });
          for (const text of sentencesOf(answer, context)) (isJob ? plain : all).add(text);
        }

  const rooms = Object.values(tree.get<Record<string, Record<string, { message: string }>>>('chats/messages')!);
  for (const { message } of rooms.flatMap((room) => Object.values(room))) all.add(message);
  return { all, plain };
}
