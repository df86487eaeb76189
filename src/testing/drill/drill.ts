import { fork } from 'node:child_process';
import path from 'node:path';

import type { ChatMessage } from '@/realtime/records';

import type { PlacedOrder } from '../../../sandbox/api/tables';
import { alwaysOpen } from '../../../sandbox/running-orders';
import { startCity, type RunningCity } from '../../../sandbox/server';
import type { Report, Role } from './phone';

const shops = [1, 2, 3];
const deliverers = { worker: 5, neighbour1: 8 };
/** About how many orders each customer places. */
const ordersPerCustomer = 10;
const neighbours = ['customer', 'customer2', ...Array.from({ length: 22 }, (_, i) => `neighbour${i + 3}`)];

/** Mrs Ba's shops never close today, share their deliverers, and each has a dish that comes without a choice. */
function open({ city }: RunningCity) {
  const workers = Object.values(deliverers).map((user_id) => ({ user_id, is_approve: true }));
  for (const { user_id } of workers) city.people.change(city.people.get(user_id)!, { roles: [{ name: 'worker' }] });
  return shops.map((shop_id) => {
    city.shops.change(city.shops.get(shop_id)!, { ...alwaysOpen, workers });
    const dish = city.products.of(shop_id).find(({ is_stock }) => !is_stock)!;
    const { id, price } = city.products.change(dish, { option_sets: [] });
    return { id, price, shop_id };
  });
}

/** Notes each status that an order gets from now on, except when it is closed by hand: its room isn't told of that. */
function follow({ tables }: RunningCity): Map<number, number[]> {
  const moves = new Map<number, number[]>();
  const change = tables.orders.change.bind(tables.orders);
  tables.orders.change = (order, fields) => {
    const { status } = fields;
    if (status !== undefined && 'reply_time' in fields) moves.set(order.id, [...(moves.get(order.id) ?? [1]), status]);
    return change(order, fields);
  };
  return moves;
}

/**
 * When the room of an order says that it has moved on, the lists of its people must show that at once, with the right
 * total. Returns the cases in which they didn't.
 */
function watchLists({ tables, realtime: { tree } }: RunningCity): Set<string> {
  const wrong = new Set<string>();
  const look = (order: PlacedOrder, step: number, readers: number[]) => {
    const { id, shop_id, user_id, worker_id, grand_total } = order;
    const isEnd = step === 0 || step === 6;
    // A message that comes after the order's end is taken back. An order may also be over before it has a room.
    if (!isEnd && (hasEnded(order) || hasEnded(tree.get<PlacedOrder>(`transaction/orders/${id}`)!))) return;
    const lists = [`order_shops/${shop_id}`, `order_users/process/${user_id}`];
    if (readers.includes(worker_id!)) lists.push(`worker_orders/${worker_id}`);
    for (const list of lists) {
      const copy = tree.get<LiveCopy>(`transaction/${list}/${id}`);
      if (isEnd ? copy : copy?.status !== step || copy.grand_total !== grand_total) {
        wrong.add(`order ${id}: at step ${step} ${list} has status ${copy?.status}, total ${copy?.grand_total}`);
      }
    }
  };
  const update = tree.update.bind(tree);
  tree.update = (path, values, check) => {
    update(path, values, check);
    const keys = Object.keys(values);
    for (const key of keys) {
      const { trx_id, trx_status } = (values[key] ?? {}) as Partial<ChatMessage>;
      const order = tables.orders.get(trx_id);
      if (!order || !key.includes(`chats/messages/${order.room_id}/`)) continue;
      const reads = new RegExp(`chats/activities/(\\d+)/${order.room_id}`);
      const readers = keys.flatMap((one) => reads.exec(one)?.slice(1).map(Number) ?? []);
      look(order, Number(trx_status), readers);
    }
  };
  return wrong;
}

/** The orders that their shops' owners were called for. */
function listen({ tables }: RunningCity): Set<number> {
  const called = new Set<number>();
  const push = tables.push.bind(tables);
  tables.push = (userId, message) => {
    if (message.sound === 'order') called.add(Number(message.path?.split('/').at(-1)));
    return push(userId, message);
  };
  return called;
}

/** What the drill itself has ordered; the city has had customers before. */
function placedSince({ tables }: RunningCity) {
  const past = new Set(tables.orders.all());
  return () => tables.orders.all().filter((order) => !past.has(order));
}

const hasEnded = ({ status }: { status: number }) => status === 0 || status === 6;

interface LiveCopy {
  id?: number;
  room_id?: string;
  status?: number;
  items?: unknown;
  grand_total?: number;
  shop?: { name?: string };
  worker_id?: number | '';
}

/**
 * On a bad line some steps may be missing in an order's room, but none twice and none that wasn't taken. `told` are the
 * steps that the room has, `taken` those that the backend took.
 */
const isNearly = (told: number[], taken: number[], { status, worker_id }: PlacedOrder) =>
  told.includes(1) &&
  // A deliverer is out of the room with the order's end, and can't say it later.
  (told.includes(status) || !taken.includes(status) || (status === 6 && !!worker_id)) &&
  new Set(told).size === told.length &&
  told.every((one) => taken.includes(one));

/** Whether a live copy has what every screen needs. */
const isWhole = (copy: LiveCopy | null): copy is LiveCopy =>
  !!copy?.id && !!copy.room_id && !!copy.items && !!copy.shop?.name;

/** What went wrong, one line each: nothing may be lost, doubled, half written or left behind. */
function faults(
  placed: PlacedOrder[],
  { realtime: { tree } }: RunningCity,
  lunches: Map<string, number[]>,
  moves: Map<number, number[]>,
  called: Set<number>,
  claimed: Map<number, number[]>,
): string[] {
  const found: string[] = [];
  const say = (id: number, what: string) => found.push(`order ${id}: ${what}`);
  for (const order of placed) {
    const { id, room_id, user_id, status } = order;
    if (!called.has(id)) say(id, 'its shop was never called');
    if (!hasEnded(order)) say(id, `still in status ${status}`);
    const live = tree.get<LiveCopy>(`transaction/orders/${id}`);
    if (!isWhole(live)) {
      say(id, live ? 'only in part in the live database' : 'never reached the live database');
      continue;
    }
    if (live.status !== status) say(id, `${status} here, ${live.status} in the live database`);
    // Without an answer to their choice owners choose again, unless the order has ended by then.
    if (live.worker_id && live.worker_id !== order.worker_id) {
      say(id, `brought by ${order.worker_id} here, by ${live.worker_id} in the live database`);
    }
    const past = tree.get<LiveCopy>(`transaction/order_users/complete/${user_id}/${id}`);
    if (!!past !== (status === 6)) say(id, past ? 'cancelled, yet among the past ones' : 'not among the past ones');
    if (past && !isWhole(past)) say(id, 'empty among the past ones');

    const messages = Object.values(tree.get<Record<string, ChatMessage>>(`chats/messages/${room_id}`) ?? {});
    const steps = messages.flatMap(({ trx_status }) => (trx_status === undefined ? [] : [Number(trx_status)]));
    const taken = moves.get(id) ?? [1];
    // It was closed by hand, which the room may be told or not.
    if (status === 6 && steps.includes(6) && !taken.includes(6)) taken.push(6);
    // A step whose answer was lost, and which somebody has overtaken before the line was back, isn't told any more.
    const isSound = steps.toSorted().join() === taken.toSorted().join();
    if (!isSound && (isCalm || !isNearly(steps, taken, order)))
      say(id, `took the steps ${taken.join(' ')}, told ${steps.join(' ')}`);
    const silent = claimed.get(id)?.filter((step) => !steps.includes(step)) ?? [];
    if (silent.length) say(id, `somebody read that it came to ${silent.join(' ')}, and its room never did`);
    const members = Object.keys(tree.get<object>(`chats/users/${room_id}`) ?? {});
    if (members.sort().join() !== [user_id, 3].sort().join()) say(id, `in its room are ${members.join()}`);
  }
  for (const [name, amounts] of lunches) {
    const orders = placed.filter(({ comment }) => comment === name);
    // Whoever has cancelled a lunch may order it anew.
    const last = orders.pop();
    const others = orders.filter(({ status }) => status !== 0);
    if (!last || others.length) found.push(`${name} was ordered ${others.length + (last ? 1 : 0)} times`);
    else if (!amounts.includes(last.items[0].qty)) {
      found.push(`${name} is ${last.items[0].qty} dishes, and should be ${amounts.join(' or ')}`);
    }
  }
  for (const list of ['order_users/process', 'order_shops', 'worker_orders']) {
    const left = tree.get(`transaction/${list}`);
    if (left) found.push(`left in ${list}: ${JSON.stringify(left).slice(0, 300)}`);
  }
  const carried = tree.get<Record<string, Record<string, { order_count?: number }>>>('delivery/shop_workers') ?? {};
  for (const [shop, workers] of Object.entries(carried)) {
    for (const [id, { order_count }] of Object.entries(workers)) {
      if (order_count) found.push(`deliverer ${id} still carries ${order_count} for shop ${shop}`);
    }
  }
  return found;
}

const args = new Map(process.argv.slice(2).map((one) => one.split('=') as [string, string | undefined]));
const orders = Number(args.get('orders') ?? 200);
const isCalm = args.has('calm');
const guests = neighbours.slice(0, Math.ceil(orders / ordersPerCustomer));
const running = await startCity({ port: 0 });
const menu = open(running);
const moves = follow(running);
const called = listen(running);
const wrong = watchLists(running);
const placed = placedSince(running);
const share = (i: number) => Math.floor(orders / guests.length) + (i < orders % guests.length ? 1 : 0);
const roles: Role[] = [
  ...guests.map((person, i) => ({ person, orders: share(i) })),
  { person: 'owner', half: 0, deliverers: Object.values(deliverers) },
  { person: 'owner', half: 1, deliverers: Object.values(deliverers) },
  ...Object.keys(deliverers).map((person) => ({ person, delivers: true })),
];
const phones = roles.map((role) =>
  fork(
    path.resolve(import.meta.dirname, '../../../tools/drill-phone.mjs'),
    [JSON.stringify({ origin: running.origin, role, menu, calm: isCalm })],
    { execArgv: ['--import', 'tsx'], env: { ...process.env, NODE_NO_WARNINGS: '1' } },
  ),
);
const reports = Promise.all(
  phones.map(
    (phone, i) =>
      new Promise<Report>((resolve, reject) => {
        phone.once('message', (report) => resolve(report as Report));
        phone.once('exit', () => reject(new Error(`The phone of ${roles[i].person} broke.`)));
      }),
  ),
);

const began = Date.now();
const seconds = () => ((Date.now() - began) / 1000).toFixed(1);
let last = '';
let changedAt = Date.now();
let ended = 0;
for (let round = 1; ; round++) {
  await Promise.race([reports, new Promise((resolve) => setTimeout(resolve, 200))]);
  const all = placed();
  ended = all.filter(hasEnded).length;
  const now = `${all.length} ordered, ${ended} ended`;
  if (now !== last) changedAt = Date.now();
  last = now;
  // Until the first one ends, phones are still starting, which takes a busy machine long.
  const isOver = ended === orders || Date.now() - changedAt > (ended ? 120_000 : 600_000);
  if (isOver || round % 50 === 0) console.log(`${now} after ${seconds()} s`);
  if (isOver) break;
}
if (ended < orders) console.log(`Ran out of time: ${orders - ended} of ${orders} orders never came to their end.`);
if (!ended) process.exit(1);
for (const phone of phones) phone.send('over');
const told: Record<string, number> = {};
const left: string[] = [];
const lunches = new Map<string, number[]>();
const claimed = new Map<number, number[]>();
for (const { person, badge, unfinished, told: heard, lunches: theirs, lookedUp, late, steps } of await reports) {
  for (const [name, amounts] of Object.entries(theirs)) lunches.set(name, amounts);
  for (const [id, step] of steps) {
    // A deliverer may have been out of the room before they could write the end there.
    if (step !== 6 || !(person in deliverers)) claimed.set(id, [...(claimed.get(id) ?? []), step]);
  }
  // No call comes for orders that the owner found first, or had confirmed or closed before a late call.
  for (const id of [...lookedUp, ...late]) called.add(id);
  if (badge) left.push(`${person} still sees ${badge} orders`);
  if (unfinished.length) left.push(`${person} never finished ${unfinished.join(', ')}`);
  for (const [text, times] of Object.entries(heard)) told[text] = (told[text] ?? 0) + times;
}
for (const [text, times] of Object.entries(told)) console.log(`${String(times).padStart(7)} × ${text}`);
const all = [...left, ...wrong, ...faults(placed(), running, lunches, moves, called, claimed)];
console.log(
  all.length ? `${all.length} faults:\n${all.slice(0, 40).join('\n')}` : 'Nothing lost, doubled or left behind.',
);
await running.close();
process.exit(all.length ? 1 : 0);
