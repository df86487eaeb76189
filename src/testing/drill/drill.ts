import { fork } from 'node:child_process';
import path from 'node:path';

import type { ChatMessage } from '@/realtime/records';

import type { PlacedOrder } from '../../../sandbox/api/book';
import { alwaysOpen } from '../../../sandbox/running-orders';
import { startCity, type RunningCity } from '../../../sandbox/server';
import type { Report, Role } from './phone';

const shops = [1, 2, 3];
/** A phone for every so many orders. */
const hunger = 200;
const neighbours = ['customer', 'customer2', 'neighbour3', 'neighbour4', 'neighbour5', 'neighbour6'];

/** Mrs Ba's shops never close today, share a deliverer, and each has a dish that comes without a choice. */
function open({ city }: RunningCity) {
  const { workers } = city.shops.get(1)!;
  return shops.map((shop_id) => {
    city.shops.change(city.shops.get(shop_id)!, { ...alwaysOpen, workers });
    const dish = city.products.of(shop_id).find(({ is_stock }) => !is_stock)!;
    city.products.change(dish, { option_sets: [] });
    return { shop_id, dish: dish.id };
  });
}

/** Every status that the backend gives an order from now on; closing one by hand says nothing in its room. */
function follow({ book }: RunningCity): Map<number, number[]> {
  const moves = new Map<number, number[]>();
  const change = book.orders.change.bind(book.orders);
  book.orders.change = (order, fields) => {
    const { status } = fields;
    if (status !== undefined && 'reply_time' in fields) moves.set(order.id, [...(moves.get(order.id) ?? [1]), status]);
    return change(order, fields);
  };
  return moves;
}

/** What the drill itself has ordered; the city has had customers before. */
function placedSince({ book }: RunningCity) {
  const past = new Set(book.orders.all());
  return () => book.orders.all().filter((order) => !past.has(order));
}

const hasEnded = ({ status }: { status: number }) => status === 0 || status === 6;

/** What went wrong, one line each: nothing may be lost, doubled, half written or left behind. */
function faults(
  placed: PlacedOrder[],
  { realtime: { tree } }: RunningCity,
  wished: string[],
  moves: Map<number, number[]>,
): string[] {
  const found: string[] = [];
  const rooms = new Map<string, number>();
  const say = (id: number, what: string) => found.push(`order ${id}: ${what}`);
  for (const order of placed) {
    const { id, room_id, user_id, status } = order;
    rooms.set(room_id, (rooms.get(room_id) ?? 0) + 1);
    if (!hasEnded(order)) say(id, `still in status ${status}`);
    const live = tree.get<{ status: number }>(`transaction/orders/${id}`);
    if (!live) {
      say(id, 'never reached the live database');
      continue;
    }
    if (live.status !== status) say(id, `${status} here, ${live.status} in the live database`);
    const had = tree.read(`transaction/order_users/complete/${user_id}/${id}`) !== null;
    if (had !== (status === 6)) say(id, had ? 'cancelled, yet among the past ones' : 'not among the past ones');

    const messages = Object.values(tree.get<Record<string, ChatMessage>>(`chats/messages/${room_id}`) ?? {});
    const steps = messages.flatMap(({ trx_status }) => (trx_status === undefined ? [] : [Number(trx_status)]));
    const taken = moves.get(id) ?? [1];
    // A step that somebody else has overtaken isn't told any more. Phones that are busy as they start misjudge the
    // server's clock, by which messages are sorted.
    const isSound =
      steps.includes(1) && new Set(steps).size === steps.length && steps.every((one) => taken.includes(one));
    if (!isSound) say(id, `took the steps ${taken.join(' ')}, told ${steps.join(' ')}`);
    const members = Object.keys(tree.get<object>(`chats/users/${room_id}`) ?? {});
    if (members.sort().join() !== [user_id, 3].sort().join()) say(id, `in its room are ${members.join()}`);
  }
  for (const room of wished) if (rooms.get(room) !== 1) found.push(`${room} was ordered ${rooms.get(room) ?? 0} times`);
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
const guests = neighbours.slice(0, Math.ceil(orders / hunger));
const running = await startCity({ port: 0 });
const menu = open(running);
const moves = follow(running);
const placed = placedSince(running);
const share = (i: number) => Math.floor(orders / guests.length) + (i < orders % guests.length ? 1 : 0);
const roles: Role[] = [
  ...guests.map((person, i) => ({ person, orders: share(i) })),
  { person: 'owner', half: 0 },
  { person: 'owner', half: 1 },
  { person: 'worker', delivers: true },
];
const phones = roles.map((role) =>
  fork(
    path.resolve(import.meta.dirname, '../../../tools/drill-phone.mjs'),
    [JSON.stringify({ origin: running.origin, role, menu, calm: args.has('calm') })],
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
for (let round = 1; ; round++) {
  await Promise.race([reports, new Promise((resolve) => setTimeout(resolve, 200))]);
  const all = placed();
  const ended = all.filter(hasEnded).length;
  const now = `${all.length} ordered, ${ended} ended`;
  if (now !== last) changedAt = Date.now();
  last = now;
  const isOver = ended === orders || Date.now() - changedAt > (ended ? 30_000 : 180_000);
  if (isOver || round % 50 === 0) console.log(`${now} after ${seconds()} s`);
  if (isOver) break;
}
for (const phone of phones) phone.send('over');
const told: Record<string, number> = {};
const left: string[] = [];
for (const { person, badge, unfinished, told: heard } of await reports) {
  if (badge) left.push(`${person} still sees ${badge} orders`);
  if (unfinished.length) left.push(`${person} never finished ${unfinished.join(', ')}`);
  for (const [text, times] of Object.entries(heard)) told[text] = (told[text] ?? 0) + times;
}
for (const [text, times] of Object.entries(told)) console.log(`${String(times).padStart(7)} × ${text}`);
const wished = guests.flatMap((person, i) => Array.from({ length: share(i) }, (_, n) => `${person}-${n + 1}`));
const all = [...left, ...faults(placed(), running, wished, moves)];
console.log(
  all.length ? `${all.length} faults:\n${all.slice(0, 40).join('\n')}` : 'Nothing lost, doubled or left behind.',
);
await running.close();
process.exit(all.length ? 1 : 0);
