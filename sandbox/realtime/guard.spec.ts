import { deleteApp, initializeApp, setLogLevel } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithCustomToken } from 'firebase/auth';
import { getDatabase, onValue, ref, update } from 'firebase/database';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';

import { ids } from '../city/people';
import { openCity, type TestCity } from '../testing';

type Person = keyof typeof ids;

let city: TestCity;
const tokens = new Map<Person, string>();
/** Mina's order at Mrs Ba's, on its way with Hùng; and one that an agency shall bring. */
let order: string;
let handed: string;
let job: string;

beforeAll(async () => {
  setLogLevel('silent');
  city = await openCity();
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const find = (room: string) => `${city.book.orders.all().find(({ room_id }) => room_id === room)!.id}`;
  [order, handed, job] = [find('room-way'), find('room-hand'), `${city.book.jobs.all()[0].id}`];
  for (const person of Object.keys(ids) as Person[]) {
    const answer = await fetch(
      `${city.origin}/identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken?key=any`,
      { method: 'POST', body: JSON.stringify({ token: city.realtime.customToken(ids[person]) }) },
    );
    tokens.set(person, ((await answer.json()) as { idToken: string }).idToken);
  }
});
afterAll(() => city.close());

const ask = async (person: Person, path: string, init?: RequestInit, asked = '') =>
  (await fetch(`${city.origin}/${path}/.json?auth=${tokens.get(person)}${asked}`, init)).status;

const everybody: Person[] = ['customer', 'customer2', 'owner', 'owner2', 'worker', 'agency', 'manager'];
const among = async (allowed: (person: Person) => Promise<number>) => {
  const answers = await Promise.all(everybody.map(async (one) => [one, await allowed(one)] as const));
  expect(answers.filter(([, status]) => status !== 200 && status !== 401)).toEqual([]);
  return answers.flatMap(([one, status]) => (status === 200 ? one : []));
};

test.each<[string, Person[]]>([
  ['chats/messages/room-way', ['customer', 'owner', 'worker', 'manager']],
  ['chats/users/room-way', ['customer', 'owner', 'worker', 'manager']],
  ['chats/messages/room-agency', ['owner', 'agency', 'manager']],
  ['chats/messages/room-question', ['customer', 'owner', 'manager']],
  [`chats/activities/${ids.customer}`, ['customer', 'manager']],
  ['transaction/orders/ORDER', ['customer', 'owner', 'worker', 'manager']],
  ['transaction/orders/HANDED', ['customer2', 'owner', 'agency', 'manager']],
  [`transaction/order_users/process/${ids.customer}`, ['customer', 'manager']],
  ['transaction/order_shops/1', ['owner', 'manager']],
  [`transaction/worker_orders/${ids.worker}`, ['worker', 'manager']],
  ['transaction/agency_delivery_orders/1', ['agency', 'manager']],
  ['transaction/delivery_orders/JOB', ['owner', 'agency', 'manager']],
  ['question/question_shops/1', ['owner', 'manager']],
  ['delivery/shop_workers/1', ['owner', 'manager']],
  ['transaction/orders', ['manager']],
  ['chats', ['manager']],
  ['rights', []],
  ['', []],
])('%s is read by %j alone', async (path, readers) => {
  const place = path.replace('ORDER', order).replace('HANDED', handed).replace('JOB', job);
  expect(await among((person) => ask(person, place))).toEqual(readers);
});

test.each<[string, unknown, Person[]]>([
  ['transaction/orders/ORDER/grand_total', 1, ['customer', 'owner', 'worker', 'manager']],
  ['transaction/order_shops/1/ORDER/status', 4, ['customer', 'owner', 'worker', 'manager']],
  ['transaction/order_shops/2/ORDER/status', 4, ['manager']],
  [`transaction/order_users/process/${ids.customer2}/ORDER/status`, 4, ['manager']],
  ['chats/users/room-way/99', { id: 99 }, ['customer', 'owner', 'worker', 'manager']],
  ['chats/rooms/room-way/type', 'orders', ['customer', 'owner', 'worker', 'manager']],
  [`chats/activities/${ids.owner}/room-way/no_seen_count`, 1, ['customer', 'owner', 'worker', 'manager']],
  ['chats/messages/room-way/new', { user_id: ids.customer, message: 'Me' }, ['customer', 'manager']],
  ['chats/messages/room-way/new/message', 'Somebody else', ['customer', 'manager']],
  [`connection/status/${ids.owner}/state`, 'offline', ['owner']],
  [`delivery/workers_location/${ids.worker}/lat`, 16, ['worker', 'manager']],
  [`delivery/shop_workers/1/${ids.customer}/name`, 'Hùng', ['owner', 'manager']],
  [`rights/${ids.customer}/manager`, true, []],
])('%s is written by the right people alone', async (path, value, writers) => {
  const place = path.replace('ORDER', order);
  expect(await among((person) => ask(person, place, { method: 'PUT', body: JSON.stringify(value) }))).toEqual(writers);
});

test('a shop counts what somebody brings for it, and sees nothing of other shops', async () => {
  const carried = `transaction/worker_orders/${ids.worker}`;
  const of = (shop: number) => `&orderBy="shop_id"&equalTo=${shop}`;
  expect(await among((person) => ask(person, carried, {}, of(1)))).toEqual(['owner', 'worker', 'manager']);
  const other = city.city.shops.of(ids.owner2)[0].id;
  expect(await among((person) => ask(person, carried, {}, of(other)))).toEqual(['owner2', 'worker', 'manager']);
});

test('a new shop is its owner’s at once', async () => {
  const shop = city.city.shops.of(ids.owner2)[0];
  city.city.shops.change(shop, { user_id: ids.customer2 });
  await Promise.resolve();
  expect(await among((person) => ask(person, `transaction/order_shops/${shop.id}`))).toEqual(['customer2', 'manager']);
});

test('an update with one forbidden place changes nothing, and whoever is put out hears no more', async () => {
  const client = initializeApp({ apiKey: 'any', projectId: 'tovelo', databaseURL: `${city.origin}?ns=tovelo` });
  connectAuthEmulator(getAuth(client), city.origin, { disableWarnings: true });
  await signInWithCustomToken(getAuth(client), city.realtime.customToken(ids.worker));
  const database = getDatabase(client);
  const both = { [`transaction/orders/${order}/note`]: 'x', [`transaction/orders/${handed}/note`]: 'x' };
  await expect(update(ref(database), both)).rejects.toThrow('PERMISSION_DENIED');
  expect(city.realtime.tree.get(`transaction/orders/${order}/note`)).toBeNull();

  const heard: unknown[] = [];
  const messages = ref(database, 'chats/messages/room-way');
  onValue(
    messages,
    (now) => heard.push(now.size),
    (error) => heard.push(error.message),
  );
  await vi.waitFor(() => expect(heard).toHaveLength(1));
  city.realtime.tree.set(`chats/users/room-way/${ids.worker}`, null);
  city.realtime.tree.set('chats/messages/room-way/later', { message: 'Gate code 4711' });
  await vi.waitFor(() => expect(heard).toEqual([expect.any(Number), expect.stringContaining('permission_denied')]));
  await deleteApp(client);
});
