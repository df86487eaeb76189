import type { Locale } from '../src/app/core/records/common';
import type { OrderType } from '../src/app/core/records/order';
import type { ChatMessage } from '../src/app/realtime/records';
import type { PlacedOrder } from './api/tables';
import { trees } from './api/live';
import { placing } from './api/place-order';
import type { City } from './city/city';
import { ids } from './city/people';
import { streets } from './city/streets';
import { alwaysOpen, asked, order, talk, write, type Plan, type World } from './running-orders';

/** People of the city who order and answer by themselves. */
const guests = Array.from({ length: 14 }, (_, i) => i + 10);
const mrsBas = [1, 2, 3];

/** Where the guests live: a door for each, near the beach. */
function doorOf(guest: number) {
  const near = streets.filter(({ name }) => name.startsWith('An Thượng'));
  const { name, quarter, line } = near[guest % near.length];
  const { lat, lng } = line[guest % line.length];
  return { lat, lng, address: `${guest + 3} ${name}, ${quarter}, Đà Nẵng`, address_detail: `${(guest % 6) + 1}F` };
}

const wishes = [
  '',
  '',
  'Không hành giúp mình nhé',
  '',
  '덜 맵게 해주세요',
  'Please ring the bell twice',
  '',
  '多放香菜',
];

/** The open orders at Mrs Ba's: their type, and how many minutes ago they were placed and took each step since. */
const stove: [OrderType, ...number[]][] = [
  ['delivery', 34, 33, 30, 12, 1],
  ['delivery', 31, 30, 27, 8],
  ['packing', 29, 28, 26, 3],
  ['delivery', 27, 26, 22, 6],
  ['reservation', 90, 80],
  ['delivery', 24, 22, 18, 2],
  ['packing', 21, 20, 17],
  ['delivery', 19, 18, 14],
  ['reservation', 55, 50, 9],
  ['delivery', 17, 15, 11],
  ['delivery', 15, 14, 9],
  ['packing', 13, 12],
  ['reservation', 45, 40, 20, 4],
  ['delivery', 11, 9],
  ['delivery', 9, 6],
  ['reservation', 8],
  ['packing', 5],
  ['delivery', 4],
  ['delivery', 2],
  ['delivery', 1],
];

const of = <T>(list: readonly T[], i: number): T => list[i % list.length]!;

/** Counts on over all scenes, as each order needs a room of its own. */
let rooms = 0;
const newRoom = () => `evening-${++rooms}`;

function plan(i: number, [type, ...steps]: (typeof stove)[number], shop = 1): Plan {
  const customer = of(guests, i);
  return {
    room: newRoom(),
    customer,
    shop,
    type,
    steps,
    dishes: [i, i + 3],
    comment: of(wishes, i),
    ship: doorOf(customer),
    // The shop's deliverer brings those that are on their way.
    worker: type === 'delivery' && steps.length === 4 && shop === 1,
  };
}

function open(city: City): void {
  for (const id of mrsBas) city.shops.change(city.shops.get(id)!, alwaysOpen);
}

/** A busy evening at Mrs Ba's: twenty open orders of every kind. One is Mina's, who has had another before. */
export function evening(city: City, rest: Omit<World, 'city'>): void {
  const world = { city, ...rest };
  open(city);
  const { customer } = ids;
  write(world, order(world, { room: newRoom(), customer, steps: [200, 199, 190, 170, 160, 158], dishes: [2, 5] }));
  stove.forEach((one, i) => {
    write(world, order(world, { ...plan(i, one), ...(i === 3 && { customer, ship: undefined }) }));
  });
}

/** More than anybody can cook: 200 open orders in three shops. */
export function rush(city: City, rest: Omit<World, 'city'>): void {
  const world = { city, ...rest };
  open(city);
  for (let i = 0; i < 200; i++) write(world, order(world, plan(i, of(stove, i), of(mrsBas, i))));
}

/** One more order for Mrs Ba, however many are open. */
export function oneMore(city: City, rest: Omit<World, 'city'>): void {
  const world = { city, ...rest };
  open(city);
  write(world, order(world, plan(rest.tables.orders.size, ['delivery', 0])));
}

type Mood = 'thanks' | 'soon' | 'coming' | 'sad' | 'ok';

const answers: Record<Locale, Record<Mood, string>> = {
  vi: {
    thanks: 'Cảm ơn chị!',
    soon: 'Dạ, em chờ nhé',
    coming: 'Em xuống ngay ạ',
    sad: 'Tiếc quá, hẹn lần sau vậy',
    ok: 'Dạ vâng ạ',
  },
  ko: {
    thanks: '감사합니다!',
    soon: '네, 기다릴게요',
    coming: '지금 내려갈게요',
    sad: '아쉽네요, 다음에 주문할게요',
    ok: '네, 알겠습니다',
  },
  en: {
    thanks: 'Thank you!',
    soon: "Great, I'm hungry already",
    coming: 'Coming down!',
    sad: 'What a pity. Next time then',
    ok: 'Okay, thanks',
  },
  ja: {
    thanks: 'ありがとうございます！',
    soon: '楽しみに待っています',
    coming: '今すぐ下ります',
    sad: '残念です。また今度お願いします',
    ok: 'わかりました',
  },
  zh: { thanks: '谢谢！', soon: '好的，我等着', coming: '我马上下来', sad: '可惜了，下次再点', ok: '好的' },
  th: { thanks: 'ขอบคุณค่ะ', soon: 'ได้ค่ะ รอนะคะ', coming: 'กำลังลงไปค่ะ', sad: 'เสียดายจัง ไว้คราวหน้านะคะ', ok: 'ได้ค่ะ' },
};
const moods: Partial<Record<number, Mood>> = { 0: 'sad', 2: 'thanks', 3: 'soon', 5: 'coming', 6: 'thanks' };

/** Says something as the customer, where the shop spoke last. */
function answer(world: World, root: string, placed: PlacedOrder): void {
  const { city, realtime } = world;
  const { id, room_id, shop_id, user_id } = placed;
  const messages = realtime.tree.get<Record<string, ChatMessage>>(`${root}chats/messages/${room_id}`) ?? {};
  const last = Object.values(messages)
    .sort((a, b) => Number(a.timestamp) - Number(b.timestamp))
    .at(-1);
  const age = Date.now() - Number(last?.timestamp);
  if (!last || Number(last.user_id) === user_id || age < 3000 || age > 60_000) return;

  const members = Object.keys(realtime.tree.get<object>(`${root}chats/users/${room_id}`) ?? {});
  const people = members.flatMap((one) => city.people.get(one) ?? []);
  const guest = city.people.get(user_id)!;
  if (!people.includes(guest)) return;
  const text = answers[guest.locale][moods[Number(last.trx_status)] ?? 'ok'];
  const room = {
    id: room_id,
    type: 'orders',
    type_id: id,
    shop_id,
    members: people,
  } as const;
  const words = talk(world, room, [[user_id, 0, text]]);
  const copies = [`transaction/orders/${id}`, `transaction/order_shops/${shop_id}/${id}`];
  for (const copy of copies.filter((path) => realtime.tree.read(root + path))) {
    words[`${copy}/chatActivity`] = { last_message: text, last_updated_at: Date.now(), no_seen_count: 1 };
  }
  realtime.tree.update(root, words);
}

const most = 40;

/** Adds an order every half minute from now on, and lets the customers answer the shop. */
export function goOn(world: World): () => void {
  let count = stove.length;
  const byGuests = () => world.tables.orders.all().filter(({ user_id }) => guests.includes(user_id));
  const arrive = () => {
    const open = byGuests().filter(({ status }) => status > 0 && status < 6);
    if (open.length >= most) return;
    const next = plan(count++, [of(['delivery', 'delivery', 'packing'] as const, count), 0]);
    write(world, order(world, next));
    const placed = world.tables.orders.all().at(-1)!;
    void placing['POST /orders/place-order-notification-v2/:id'](
      asked(world, placed.user_id, 0, { params: { id: String(placed.id) } }),
    );
  };
  const talkBack = () => {
    for (const placed of byGuests()) for (const root of trees) answer(world, root, placed);
  };
  const timers = [setInterval(arrive, 30_000), setInterval(talkBack, 2000)];
  for (const timer of timers) timer.unref();
  return () => timers.forEach(clearInterval);
}
