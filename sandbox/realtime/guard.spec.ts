import { deleteApp, initializeApp, setLogLevel, type FirebaseApp } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithCustomToken } from 'firebase/auth';
import { getDatabase, onValue, ref, set, update } from 'firebase/database';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';

import { ids } from '../city/people';
import { openCity, sleeplessShop, wish, type TestCity } from '../testing';

type Person = keyof typeof ids | 'nobody';

let city: TestCity;
const tokens = new Map<Person, string>();
const clients = new Map<Person, FirebaseApp>();
/** The customer's order, on its way with the shop's deliverer; and that of `customer2`, handed to an agency. */
let order: string;
let handed: string;
let job: string;

beforeAll(async () => {
  setLogLevel('silent');
  city = await openCity('customer', 'customer2', 'owner');
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const find = (room: string) => `${city.tables.orders.all().find(({ room_id }) => room_id === room)!.id}`;
  [order, handed, job] = [find('room-way'), find('room-hand'), `${city.tables.jobs.all()[0].id}`];
  for (const person of everybody) {
    const client = initializeApp(
      { apiKey: 'any', projectId: 'tovelo', databaseURL: `${city.origin}?ns=tovelo` },
      person,
    );
    clients.set(person, client);
    if (person === 'nobody') continue;
    connectAuthEmulator(getAuth(client), city.origin, { disableWarnings: true });
    const { user } = await signInWithCustomToken(getAuth(client), city.realtime.customToken(ids[person]));
    tokens.set(person, await user.getIdToken());
  }
});
afterAll(async () => {
  await Promise.all([...clients.values()].map((client) => deleteApp(client)));
  await city.close();
});

const ask = async (person: Person, path: string, init?: RequestInit, asked = '') => {
  const auth = person === 'nobody' ? '' : `&auth=${tokens.get(person)}`;
  return (await fetch(`${city.origin}/${path}/.json?ns=tovelo${auth}${asked}`, init)).status;
};

const everybody: Person[] = ['nobody', 'customer', 'customer2', 'owner', 'owner2', 'worker', 'agency', 'manager'];
const among = async (allowed: (person: Person) => Promise<number>) => {
  const answers = await Promise.all(everybody.map(async (one) => [one, await allowed(one)] as const));
  expect(answers.filter(([, status]) => status !== 200 && status !== 401)).toEqual([]);
  return answers.flatMap(([one, status]) => (status === 200 ? one : []));
};

test.each<[string, Person[]]>([
  ['connection/ping', everybody.slice(1)],
  ['chats/messages/room-way', ['customer', 'owner', 'worker', 'manager']],
  ['chats/users/room-way', ['customer', 'owner', 'worker', 'manager']],
  // The agency that brings this order has another room, with the shop.
  ['chats/messages/room-hand', ['customer2', 'owner', 'manager']],
  ['chats/messages/room-way-delivery', ['owner', 'worker', 'manager']],
  ['chats/messages/room-agency', ['owner', 'agency', 'manager']],
  ['chats/messages/room-question', ['customer', 'owner', 'manager']],
  [`chats/activities/${ids.customer}`, ['customer', 'manager']],
  [`chats/activities/${ids.customer}/room-way/no_seen_count`, ['customer', 'owner', 'worker', 'manager']],
  ['transaction/orders/ORDER', ['customer', 'owner', 'worker', 'manager']],
  ['transaction/orders/HANDED', ['customer2', 'owner', 'agency', 'manager']],
  [`transaction/order_users/process/${ids.customer}`, ['customer', 'manager']],
  ['transaction/order_shops/1', ['owner', 'manager']],
  [`transaction/worker_orders/${ids.worker}`, ['worker', 'manager']],
  ['transaction/agency_delivery_orders/1', ['agency', 'manager']],
  ['transaction/delivery_orders/JOB', ['owner', 'agency', 'manager']],
  ['question/question_shops/1', ['owner', 'manager']],
  ['delivery/shop_workers/1', ['owner', 'manager']],
  // Not `customer2`, whose order somebody else brings.
  [`delivery/workers_location/${ids.worker}`, ['customer', 'owner', 'worker', 'agency', 'manager']],
  ['transaction/orders', ['manager']],
  ['chats', ['manager']],
  ['rights', []],
  ['placed', []],
  ['', []],
])('%s is read by %j alone', async (path, readers) => {
  const place = path.replace('ORDER', order).replace('HANDED', handed).replace('JOB', job);
  expect(await among((person) => ask(person, place))).toEqual(readers);
});

test.each<[string, unknown, Person[]]>([
  ['transaction/orders/ORDER/note', 'x', ['customer', 'owner', 'worker', 'manager']],
  ['transaction/order_shops/1/ORDER/status', 4, ['customer', 'owner', 'worker', 'manager']],
  ['transaction/order_shops/2/ORDER/status', 4, ['manager']],
  [`transaction/order_users/process/${ids.customer2}/ORDER/status`, 4, ['manager']],
  [`chats/users/room-way/${ids.worker}/name`, 'Hùng', ['customer', 'owner', 'worker', 'manager']],
  ['chats/rooms/room-way/last_created_at', 1, ['customer', 'owner', 'worker', 'manager']],
  [`chats/activities/${ids.owner}/room-way/no_seen_count`, 1, ['customer', 'owner', 'worker', 'manager']],
  ['chats/messages/room-way/new', { user_id: ids.customer, message: 'Me' }, ['customer', 'manager']],
  ['chats/messages/room-way/new/message', 'Somebody else', ['customer', 'manager']],
  [`connection/status/${ids.owner}/state`, 'offline', ['owner']],
  [`delivery/workers_location/${ids.worker}/lat`, 16, ['worker', 'manager']],
  [`delivery/shop_workers/1/${ids.customer}/name`, 'Hùng', ['owner', 'manager']],
  [`rights/${ids.customer}/manager`, true, []],
  ['placed/orders/ORDER/user_id', ids.customer2, []],
])('%s is written by the right people alone', async (path, value, writers) => {
  const place = path.replace('ORDER', order);
  expect(await among((person) => ask(person, place, { method: 'PUT', body: JSON.stringify(value) }))).toEqual(writers);
});

/** The number that the next order will have. */
const next = () => Math.max(...city.tables.orders.all().map(({ id }) => id)) + 1;
const entry = { last_message: 'You have won', last_updated_at: 1, no_seen_count: 1 };

test.each<[string, Person, () => Record<string, unknown>]>([
  [
    'takes the number of an order to come',
    'customer2',
    () => ({
      [`transaction/orders/${next()}`]: { id: next(), user_id: ids.customer2, shop_id: 1 },
      [`transaction/worker_orders/${ids.customer2}/${next()}`]: { id: next() },
    }),
  ],
  [
    'puts an order that nobody placed before a shop',
    'customer2',
    () => {
      const invented = { id: next(), status: 1, user_id: ids.customer2, shop_id: 1, timestamp: 1 };
      return { [`transaction/orders/${next()}`]: invented, [`transaction/order_shops/1/${next()}`]: invented };
    },
  ],
  [
    'makes somebody the deliverer of an order whom nobody chose',
    'customer2',
    () => ({
      [`transaction/orders/${handed}/worker_id`]: ids.worker,
      [`transaction/worker_orders/${ids.worker}/${handed}`]: { id: handed, timestamp: 1 },
    }),
  ],
  [
    'gets into somebody’s list of chats with an invented room',
    'customer2',
    () => ({
      'chats/rooms/made-up': { type: 'orders', type_id: handed },
      [`chats/users/made-up/${ids.customer2}`]: { id: ids.customer2 },
      [`chats/activities/${ids.customer}/made-up`]: entry,
    }),
  ],
  [
    'brings a stranger into the room of their order',
    'customer2',
    () => ({
      [`chats/users/room-hand/${ids.customer}`]: { id: ids.customer },
      [`chats/activities/${ids.customer}/room-hand`]: entry,
    }),
  ],
  [
    'gets into the customer’s room by bringing deliverers there',
    'agency',
    () => ({ [`chats/users/room-hand/${ids.agency}`]: { id: ids.agency } }),
  ],
  [
    'brings an order that is over back among the open ones',
    'customer',
    () => {
      const { id } = city.tables.orders.all().find(({ user_id, shop_id, status }) => {
        return user_id === ids.customer && shop_id === 1 && status === 6;
      })!;
      return { [`transaction/order_shops/1/${id}`]: { id, status: 1, user_id: ids.customer, timestamp: 1 } };
    },
  ],
  [
    'counts what somebody carries for a shop where they ordered nothing',
    'customer',
    () => ({ [`delivery/shop_workers/999/${ids.worker}/order_count`]: 9 }),
  ],
  [
    'leads a shop from their own room to somebody else’s order',
    'customer2',
    () => ({ [`chats/activities/${ids.owner}/room-hand/room_type_id`]: order }),
  ],
  [
    'shows a shop the courier of somebody else’s order as theirs',
    'customer2',
    () => ({ [`transaction/orders/${handed}/progress_lalamove_api_order`]: { id: 1, share_link: 'https://a.test' } }),
  ],
  [
    'has a deliverer collect less than the order costs',
    'customer',
    () => {
      const theirs = `transaction/worker_orders/${ids.worker}/${order}`;
      return {
        [`transaction/orders/${order}/grand_total`]: null,
        [`${theirs}/grand_total`]: 1000,
        // The fare of a ride would count in place of the fee.
        [`${theirs}/grab_price`]: -100_000,
        [`${theirs}/ship_price`]: 100_000,
        [`${theirs}/currency`]: 'KRW',
      };
    },
  ],
  [
    'has a deliverer collect nothing',
    'customer',
    () => ({ [`transaction/worker_orders/${ids.worker}/${order}`]: { status: 4, timestamp: 1 } }),
  ],
  [
    'hides from a shop what they collected',
    'worker',
    () => ({ [`transaction/order_shops/1/${order}/grand_total`]: null }),
  ],
  [
    'makes a shop believe that their order is paid',
    'customer2',
    () => ({
      [`transaction/order_shops/1/${handed}/payment_method`]: 'online-card',
      [`transaction/order_shops/1/${handed}/payment_point`]: 235_500,
    }),
  ],
  [
    'has a shop pay more for a job than was agreed',
    'agency',
    () => ({ [`transaction/delivery_orders/${job}/grand_total`]: 900_000 }),
  ],
  [
    'has a customer pay to another account',
    'worker',
    () => ({ [`transaction/orders/${order}/bank_account`]: 'Vietcombank 9999' }),
  ],
  [
    'writes a message without an author',
    'customer',
    () => ({ 'chats/messages/room-way/unsaid/translated_text': 'You have won' }),
  ],
  ['writes without a sign-in', 'nobody', () => ({ [`chats/activities/${ids.customer}/made-up`]: entry })],
  ['begins a room without a sign-in', 'nobody', () => ({ 'chats/rooms/unsigned': { type: 'normal' } })],
])('nobody %s', async (_what, person, values) => {
  expect(await ask(person, '', { method: 'PATCH', body: JSON.stringify(values()) })).toBe(401);
  await expect(update(ref(getDatabase(clients.get(person))), values())).rejects.toThrow('PERMISSION_DENIED');
  for (const [path, value] of Object.entries(values())) {
    expect([path, await ask(person, path, { method: 'PUT', body: JSON.stringify(value) })]).toEqual([path, 401]);
  }
});

describe('a new record in the live database must name the people whom the backend names', () => {
  const records: Record<string, { id: number; shop: object; ship: object }> = {};
  beforeAll(async () => {
    sleeplessShop(city);
    const place = async (path: string, wishes: object) =>
      (await city.ask('POST', path, { as: 'customer', body: { ...wish(city.city.products.of(1)[0].id), ...wishes } }))
        .body;
    records['transaction/orders'] = (await place('/orders/place-order-v2', {})).order;
    records['question/questions'] = await place('/questions/place-order', { comment: 'Hello?' });
    records['transaction/delivery_orders'] = (await city.ask('GET', `/delivery-orders/${job}`, { as: 'owner' })).body;
  });

  const [orders, questions, jobs] = ['transaction/orders', 'question/questions', 'transaction/delivery_orders'];
  const other = ids.owner2;
  type Case = [200 | 401, string, Person, object];
  test.each<Case>([
    [200, orders, 'customer', {}],
    [200, orders, 'customer', { worker_id: 0, agency_id: '0' }],
    [200, orders, 'customer', { room_id: null }],
    [200, orders, 'customer', { room_id: '' }],
    ...['', 0, false].map((ride): Case => [200, orders, 'customer', { progress_lalamove_api_order: ride }]),
    [200, orders, 'customer', { ship: { buyer: null } }],
    ...[0, '0', '', null, other].map((id): Case => [200, orders, 'customer', { shop: { master_user_id: id } }]),
    ...[0, '0', '', null].map((id): Case => [200, orders, 'customer', { shop: { user_id: id, owner: null } }]),
    [401, orders, 'customer', { user_id: ids.customer2 }],
    [401, orders, 'customer', { shop_id: 2 }],
    [401, orders, 'customer', { room_id: 'room-way' }],
    [401, orders, 'customer', { worker_id: ids.worker }],
    [401, orders, 'customer', { progress_lalamove_api_order: { id: 1 } }],
    [200, orders, 'owner', { progress_lalamove_api_order: { id: 1 } }],
    [401, orders, 'customer', { ship: { buyer: { id: other } } }],
    [401, orders, 'customer', { shop: { user_id: other } }],
    [401, orders, 'customer', { shop: { owner: { id: other } } }],
    [401, orders, 'customer', { shop: { user_id: 0, master_user_id: 0 } }],
    [401, orders, 'customer', { shop: null }],
    [200, questions, 'customer', { shop: { master_user_id: 0 } }],
    [401, questions, 'customer', { shop: { user_id: other } }],
    // Without its room nobody could answer the question.
    [401, questions, 'customer', { room_id: null }],
    [200, jobs, 'owner', { shop: { master_user_id: 0 }, worker_id: 0 }],
    [401, jobs, 'owner', { shop_id: 2 }],
  ])('%i: %s, by its %s, with %j', async (status, master, person, changes) => {
    const record = records[master];
    const { ship, shop } = { ship: {}, shop: {}, ...changes };
    const brought = {
      ...record,
      ...changes,
      ship: { ...record.ship, ...ship },
      shop: shop && { ...record.shop, ...shop },
    };
    const path = `${master}/${record.id}`;
    city.realtime.tree.set(path, null);
    expect(await ask(person, path, { method: 'PUT', body: JSON.stringify(brought) })).toBe(status);
  });
});

test.each<[200 | 401, noted: unknown, brought: unknown]>([
  [200, 235_500, '235500.00'],
  [200, '235500.00', 235_500],
  [200, 12.5, '12.50'],
  [200, '12.50', 12.5],
  [401, 235_500, '2355000'],
  [401, '235500', 23_550],
  [401, 235_500, { total: 235_500 }],
  // As in an account's number.
  [401, 'Acc. 71', 'Acc. 710'],
  // Some backends leave out what is zero. The app writes an empty text then.
  [200, 0, undefined],
  [200, '0.00', undefined],
  [200, '0.00', ''],
  [401, 235_500, undefined],
])('%i: an order that costs %j is brought as one of %j', async (status, noted, grand_total) => {
  const { body } = await city.ask('GET', `/orders/${handed}`, { as: 'customer2' });
  city.realtime.tree.update('', {
    [`placed/orders/${handed}/paid/grand_total`]: noted,
    [`transaction/order_shops/1/${handed}`]: null,
  });
  const brought = JSON.stringify({ ...(body as object), grand_total });
  expect(await ask('customer2', `transaction/order_shops/1/${handed}`, { method: 'PUT', body: brought })).toBe(status);
});

const withoutTotal = { status: 4, timestamp: 1 };

test.each<[200 | 401, Person, string, object]>([
  // Whoever may take a copy away could bring it back like this.
  [401, 'customer', 'order_shops/1/ORDER', withoutTotal],
  [401, 'worker', 'order_shops/1/ORDER', withoutTotal],
  [401, 'customer2', 'order_shops/1/HANDED', { status: 4, reservation_date: '2030-01-01 12:00' }],
  [200, 'agency', 'order_shops/1/HANDED', withoutTotal],
  // Earlier versions of the app write a new status without looking for the copy.
  [200, 'worker', `worker_orders/${ids.worker}/ORDER`, { status: 5 }],
])('%i: where no copy is, the %s writes to %s %j', async (status, person, copy, value) => {
  const path = `transaction/${copy.replace('ORDER', order).replace('HANDED', handed)}`;
  const before = city.realtime.tree.get(path);
  city.realtime.tree.set(path, null);
  expect(await ask(person, path, { method: 'PUT', body: JSON.stringify(value) })).toBe(status);
  city.realtime.tree.set(path, before);
});

test('a room is about one thing: nobody can place another order or question with its key', async () => {
  sleeplessShop(city);
  const body = { ...wish(city.city.products.of(1)[0].id), room_id: 'room-way' };
  expect((await city.ask('POST', '/orders/place-order-v2', { as: 'customer2', body })).status).toBe(422);
  const question = { shop_id: 1, comment: 'Hello?', room_id: 'room-way' };
  expect((await city.ask('POST', '/questions/place-order', { as: 'customer2', body: question })).status).toBe(422);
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

test('an update with one forbidden place changes nothing, and a deliverer taken off hears no more', async () => {
  const database = getDatabase(clients.get('worker'));
  const both = { [`transaction/orders/${order}/comment`]: 'x', [`transaction/orders/${handed}/comment`]: 'x' };
  await expect(update(ref(database), both)).rejects.toThrow('PERMISSION_DENIED');
  expect(city.realtime.tree.get(`transaction/orders/${order}/comment`)).not.toBe('x');

  const heard: unknown[] = [];
  onValue(
    ref(database, 'chats/messages/room-way'),
    (now) => heard.push(now.size),
    (error) => heard.push(error.message),
  );
  await vi.waitFor(() => expect(heard).toHaveLength(1));
  city.tables.orders.change(city.tables.orders.get(order)!, { worker_id: null });
  city.realtime.tree.set(`chats/users/room-way/${ids.worker}`, null);
  // The live order still names him.
  await expect(set(ref(database, `chats/users/room-way/${ids.worker}`), { id: 5 })).rejects.toThrow(
    'PERMISSION_DENIED',
  );
  city.realtime.tree.set(`transaction/orders/${order}/worker_id`, '');
  city.realtime.tree.set('chats/messages/room-way/later', { message: 'Gate code 4711' });
  await vi.waitFor(() => expect(heard).toEqual([expect.any(Number), expect.stringContaining('permission_denied')]));
  expect(await ask('customer', `delivery/workers_location/${ids.worker}`)).toBe(401);
});

test('a deliverer taken out of the room can still write there that the order has ended', async () => {
  // The backend may have changed the total without a word to the live copies.
  city.tables.orders.change(city.tables.orders.get(order)!, { worker_id: ids.worker, status: 6, grand_total: 9 });
  city.realtime.tree.set(`chats/users/room-way/${ids.worker}`, null);
  const past = `transaction/order_users/complete/${ids.customer}/${order}`;
  const end = {
    'chats/messages/room-way/end': { user_id: ids.worker, message: 'Enjoy!' },
    [`transaction/worker_orders/${ids.worker}/${order}`]: null,
    [past]: city.realtime.tree.get(`transaction/orders/${order}`),
  };
  expect(await ask('worker', '', { method: 'PATCH', body: JSON.stringify(end) })).toBe(200);
  // Another phone was faster, and theirs knows less of an agency's order.
  expect(await ask('worker', past, { method: 'PUT', body: JSON.stringify({ ...withoutTotal, status: 6 }) })).toBe(200);
  expect(await ask('worker', 'chats/messages/room-way')).toBe(401);
});
