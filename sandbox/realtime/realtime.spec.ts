import type { Duplex } from 'node:stream';

import Fastify from 'fastify';
import { deleteApp, initializeApp, setLogLevel, type FirebaseApp } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithCustomToken, signOut } from 'firebase/auth';
import {
  endAt,
  endBefore,
  equalTo,
  get,
  getDatabase,
  increment,
  limitToFirst,
  limitToLast,
  onChildAdded,
  onDisconnect,
  onValue,
  orderByChild,
  orderByKey,
  orderByValue,
  push,
  query,
  ref,
  remove,
  runTransaction,
  serverTimestamp,
  set,
  startAfter,
  startAt,
  update,
  type Database,
  type Query,
} from 'firebase/database';
import { afterAll, afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';

import { realtime, type Realtime } from './realtime';
import { Tokens } from './tokens';

const server = Fastify();
const wires: Duplex[] = [];
let city: Realtime;
let origin: string;
let clients: FirebaseApp[] = [];

beforeAll(async () => {
  setLogLevel('error');
  server.get('/*', () => 'a file of the app');
  city = realtime(server, {
    '.read': 'auth != null',
    '.write': 'auth != null',
    shops: { '.indexOn': ['stars'] },
    counts: { '.indexOn': ['.value'] },
    list: { '.indexOn': ['n', '.value'] },
  });
  server.server.on('upgrade', (_request, wire: Duplex) => wires.push(wire));
  origin = await server.listen({ port: 0, host: '127.0.0.1' });
});
afterEach(async () => {
  vi.useRealTimers();
  await Promise.all(clients.map((client) => deleteApp(client)));
  clients = [];
  city.tree.set('', null);
});
afterAll(() => server.close());

let count = 0;
async function signedIn(userId = 1): Promise<Database> {
  const options = { apiKey: 'any', projectId: 'tovelo', databaseURL: `${origin}?ns=tovelo` };
  const client = initializeApp(options, `client ${++count}`);
  clients.push(client);
  const auth = getAuth(client);
  connectAuthEmulator(auth, origin, { disableWarnings: true });
  await signInWithCustomToken(auth, city.customToken(userId));
  return getDatabase(client);
}

/** What a listener was last told. */
function follow(asked: Query) {
  const seen: { value?: unknown; keys: string[]; error?: Error } = { keys: [] };
  const take = (value: unknown, keys: string[]) => Object.assign(seen, { value, keys });
  onValue(
    asked,
    (now) => take(now.val(), keysIn(now)),
    (error) => (seen.error = error),
  );
  return seen;
}

function keysIn(snapshot: Awaited<ReturnType<typeof get>>): string[] {
  const keys: string[] = [];
  snapshot.forEach((child) => void keys.push(child.key));
  return keys;
}

/** A socket without the client: what comes back after the greeting. */
async function talk(requests: { a: string; b: object }[], asked = ''): Promise<string[]> {
  const answers: string[] = [];
  const socket = new WebSocket(`${origin.replace('http', 'ws')}/.ws?v=5&ns=tovelo${asked}`);
  socket.on('message', (data: Buffer) => answers.push(data.toString()));
  await new Promise((open) => socket.on('open', open));
  requests.forEach((request, r) => socket.send(JSON.stringify({ t: 'd', d: { r, ...request } })));
  await vi.waitFor(() => expect(answers).toHaveLength(requests.length + 1));
  return answers;
}

test('who began without a socket goes over to one: nothing is lost, and nothing is done out of turn', async () => {
  const poll = async (asked: string) => (await fetch(`${origin}/.lp?ns=tovelo&${asked}`)).text();
  const say = (message: object, n: number) => `seg0=${n}&ts0=1&d0=${btoa(JSON.stringify(message))}`;
  const ask = (r: number) => ({ t: 'd', d: { r, a: 's', b: {} } });
  const tell = (t: string) => ({ t: 'c', d: { t, d: {} } });
  const greeting = await poll('start=t&cb=1');
  const [id, session] = [/'start', '(.+?)'/, /"s":"(.+?)"/].map((part) => part.exec(greeting)![1]);

  const heard: string[] = [];
  const socket = new WebSocket(`${origin.replace('http', 'ws')}/.ws?v=5&ns=tovelo&s=${session}`);
  socket.on('message', (data: Buffer) => heard.push(data.toString()));
  await vi.waitFor(() => expect(heard).toEqual([JSON.stringify(tell('a'))]));
  for (const message of [tell('p'), tell('a'), ask(2)]) socket.send(JSON.stringify(message));
  await vi.waitFor(() => expect(heard.splice(0)).toContain(JSON.stringify(tell('o'))));
  expect(await poll(`id=${id}&${say(ask(1), 0)}`)).toContain('"r":1');
  expect(heard).toEqual([]);
  expect(await poll(`id=${id}&${say(tell('n'), 1)}`)).toContain('"t":"n"');
  await vi.waitFor(() => expect(heard.join()).toContain('"r":2'));
  expect(city.connections()).toBe(1);
  socket.close();
  await vi.waitFor(() => expect(city.connections()).toBe(0));
});

describe('two clients', () => {
  test('see each other’s writes, with the time and the sums of the server', async () => {
    const [customer, owner] = await Promise.all([signedIn(1), signedIn(2)]);
    const seen = follow(ref(owner, 'transaction/orders/12'));
    const before = Date.now();
    await set(ref(customer, 'transaction/orders/12'), { status: 1, timestamp: serverTimestamp(), note: '' });
    await update(ref(customer), { 'transaction/orders/12/status': 2, 'transaction/orders/12/count': increment(3) });
    await update(ref(owner, 'transaction/orders/12'), { count: increment(-1), note: null });
    await vi.waitFor(() => expect(seen.value).toEqual({ status: 2, count: 2, timestamp: expect.any(Number) }));
    expect((seen.value as { timestamp: number }).timestamp).toBeGreaterThanOrEqual(before);
    await remove(ref(customer, 'transaction/orders/12'));
    await vi.waitFor(() => expect(seen.value).toBeNull());
    expect(city.tree.get('')).toBeNull();
  });

  test('see what the backend writes, and write texts longer than a frame', async () => {
    const client = await signedIn();
    const seen = follow(ref(client, 'notes'));
    const long = '배달 '.repeat(20_000);
    city.tree.update('notes', { a: 1, 'b/c': long });
    await vi.waitFor(() => expect(seen.value).toEqual({ a: 1, b: { c: long } }));
    await set(ref(client, 'notes'), { long });
    expect(city.tree.get('notes')).toEqual({ long });
  });

  test('a thousand messages reach the other side of a room, all and in order', async () => {
    const [customer, owner] = await Promise.all([signedIn(1), signedIn(2)]);
    const room = 'chats/messages/room';
    const arrived: number[] = [];
    onChildAdded(ref(owner, room), (message) => void arrived.push((message.val() as { n: number }).n));
    const last = follow(query(ref(await signedIn(3), room), orderByKey(), limitToLast(25)));
    const send = (n: number) => {
      const { key } = push(ref(customer, room));
      return update(ref(customer), {
        [`${room}/${key}`]: { n, message: 'Xin chào', timestamp: serverTimestamp() },
        'chats/rooms/room': { type: 'normal', last_created_at: serverTimestamp() },
      });
    };
    const all = Array.from({ length: 1000 }, (_, n) => n);
    while (arrived.length < all.length) {
      const burst = all.slice(arrived.length, arrived.length + 100);
      await Promise.all(burst.map(send));
      await vi.waitFor(() => expect(arrived).toEqual(all.slice(0, burst.at(-1)! + 1)));
    }
    await vi.waitFor(() => expect(last.keys).toEqual(Object.keys(city.tree.get<object>(room)!).slice(-25)));
  });

  test('count together without losing a step', async () => {
    const counters = await Promise.all([1, 2, 3, 4].map((id) => signedIn(id)));
    const step = async (database: Database) => {
      for (let i = 0; i < 10; i++) await runTransaction(ref(database, 'count'), (n: number | null) => (n ?? 0) + 1);
    };
    await Promise.all(counters.map(step));
    expect(city.tree.get('count')).toBe(40);
  });
});

test('two hundred clients stay connected and hear the same', async () => {
  const all = await Promise.all(Array.from({ length: 200 }, (_, id) => signedIn(id)));
  const heard = all.map((database) => follow(query(ref(database, 'news'), limitToLast(2))));
  city.tree.set('news', { a: 1, b: 2, c: 3 });
  await vi.waitFor(() => heard.forEach(({ value }) => expect(value).toEqual({ b: 2, c: 3 })));
  await set(ref(all[0], 'news/d'), 4);
  await vi.waitFor(() => heard.forEach(({ value }) => expect(value).toEqual({ c: 3, d: 4 })));
  expect(city.connections()).toBe(200);
});

test('when a socket breaks, what its client has ordered for that is written, and the client comes back', async () => {
  const owner = await signedIn(2);
  const seen = follow(ref(owner, 'connection/status'));
  await get(ref(owner, 'connection/ping'));
  const customer = await signedIn(1);
  const mine = ref(customer, 'connection/status/17');
  const theirs = follow(ref(customer, 'news'));
  await onDisconnect(mine).set({ state: 'offline', last_changed: serverTimestamp() });
  await onDisconnect(ref(customer, 'connection/status/9')).set('never written');
  await onDisconnect(ref(customer, 'connection/status/9')).cancel();
  await set(mine, { state: 'online' });

  wires.at(-1)!.destroy();
  await vi.waitFor(() => expect(seen.value).toEqual({ 17: { state: 'offline', last_changed: expect.any(Number) } }));
  city.tree.set('news', 'missed');
  await vi.waitFor(() => expect(theirs.value).toBe('missed'));
});

test('a client that comes back over a new socket has left the old one', async () => {
  const owner = await signedIn(2);
  const seen = follow(ref(owner, 'status'));
  const cred = await getAuth(clients[0]).currentUser!.getIdToken();
  const [greeting] = await talk([
    { a: 'auth', b: { cred } },
    { a: 'o', b: { p: '/status', d: 'offline' } },
    { a: 'p', b: { p: '/status', d: 'online' } },
  ]);
  await vi.waitFor(() => expect(seen.value).toBe('online'));
  const { s: session } = (JSON.parse(greeting) as { d: { d: { s: string } } }).d.d;
  await talk([], `&ls=${session}`);
  await vi.waitFor(() => expect(seen.value).toBe('offline'));
  wires.at(-1)!.destroy();
});

describe('a query answers the same keys at once and live:', () => {
  const city3 = {
    2: { name: 'Bún', stars: 4 },
    10: { name: 'Cơm', stars: 5 },
    a: { name: 'Phở', stars: 4 },
    b: { name: 'Bánh', stars: 'new' },
    c: { name: 'Chè' },
  };
  const counts = { x: 2, y: 'two', z: true, w: 1 };
  test.each([
    ['by key', 'shops', [orderByKey()], '2 10 a b c'],
    ['the first by key', 'shops', [orderByKey(), limitToFirst(2)], '2 10'],
    ['the last by key', 'shops', [orderByKey(), limitToLast(2)], 'b c'],
    ['the last up to a key', 'shops', [orderByKey(), endAt('b'), limitToLast(3)], '10 a b'],
    ['before a key', 'shops', [orderByKey(), endBefore('a')], '2 10'],
    ['after a key', 'shops', [orderByKey(), startAfter('10'), limitToFirst(2)], 'a b'],
    ['without an order', 'shops', [limitToLast(1)], 'c'],
    ['the last by child', 'shops', [orderByChild('stars'), limitToLast(3)], 'a 10 b'],
    ['the first by child', 'shops', [orderByChild('stars'), limitToFirst(2)], 'c 2'],
    ['between two values', 'shops', [orderByChild('stars'), startAt(4), endAt(5)], '2 a 10'],
    ['after a value', 'shops', [orderByChild('stars'), startAfter(4)], '10 b'],
    ['after one among equals', 'shops', [orderByChild('stars'), startAfter(4, '2'), endBefore('new')], 'a 10'],
    ['equal to a value', 'shops', [orderByChild('stars'), equalTo(4)], '2 a'],
    ['without the child', 'shops', [orderByChild('stars'), equalTo(null)], 'c'],
    ['by value', 'counts', [orderByValue(), limitToLast(3)], 'w x y'],
    ['nothing there', 'nowhere', [orderByKey(), limitToLast(3)], ''],
  ])('%s', async (_name, path, parts, keys) => {
    const database = await signedIn();
    const asked = query(ref(database, path), ...parts);
    const live = follow(asked);
    city.tree.set('', { shops: city3, counts });
    expect(keysIn(await get(query(ref(await signedIn(), path), ...parts))).join(' ')).toBe(keys);
    await vi.waitFor(() => expect(live.keys.join(' ')).toBe(keys));
  });

  test('after any writes', async () => {
    const [writer, reader] = await Promise.all([signedIn(), signedIn()]);
    const queries = [
      [orderByKey(), limitToLast(3)],
      [orderByKey(), startAt('3'), limitToFirst(2)],
      [orderByChild('n'), limitToLast(3)],
      [orderByChild('n'), startAt(2), limitToFirst(3)],
      [orderByChild('n'), endAt(3)],
      [orderByValue(), limitToFirst(2)],
    ];
    const live = queries.map((parts) => follow(query(ref(reader, 'list'), ...parts)));
    let seed = 7;
    const any = <T>(of: readonly T[]): T => of[(seed = (seed * 48271) % 2147483647) % of.length];
    const leaf = () => any([null, 0, 1, 2, 3, 4, 'text', true]);
    const key = () => any(['1', '2', '3', '12', 'a', 'b', 'c', 'd']);
    for (let round = 0; round < 60; round++) {
      for (let i = 0; i < 5; i++) {
        const kind = any(['child', 'child', 'field', 'field', 'several', 'all']);
        if (kind === 'child') city.tree.set(`list/${key()}`, any([leaf(), { n: leaf(), m: 1 }]));
        if (kind === 'field') city.tree.set(`list/${key()}/n`, leaf());
        if (kind === 'several') city.tree.update('list', { [`${key()}x/n`]: leaf(), [`${key()}/n`]: leaf() });
        if (kind === 'all' && round % 10 === 0) city.tree.set('list', { [key()]: { n: leaf() }, [key()]: leaf() });
      }
      // The answer to a later request comes after all that was told before.
      await get(ref(reader, 'elsewhere'));
      for (const [i, { value, keys }] of live.entries()) {
        const now = await get(query(ref(writer, 'list'), ...queries[i]));
        expect({ value, keys }).toEqual({ value: now.val(), keys: keysIn(now) });
      }
    }
  });
});

describe('only signed-in users', () => {
  const fromNobody = () =>
    ['{"alg":"none"}', JSON.stringify({ aud: 'id', sub: '1', exp: 9e9 })].map((part) => btoa(part)).join('.') + '.';
  const altered = () => {
    const [head, , signature] = new Tokens().issue('id', '1').split('.');
    return [head, btoa(JSON.stringify({ aud: 'id', sub: '2', exp: 9e9 })), signature].join('.');
  };

  test.each([
    ['no token', () => ''],
    ['an unsigned token', fromNobody],
    ['an altered token', altered],
    ['a token of another city', () => new Tokens().issue('id', '1')],
    ['a token for signing in', () => city.customToken(1)],
  ])('%s opens neither the addresses nor the socket', async (_name, token) => {
    city.tree.set('secret', 'the recipe');
    const [read, write] = await Promise.all([
      fetch(`${origin}/secret.json?auth=${token()}`),
      fetch(`${origin}/secret.json?auth=${token()}`, { method: 'PUT', body: '"mine"' }),
    ]);
    expect([read.status, write.status]).toEqual([401, 401]);

    const answers = await talk([
      { a: 'auth', b: { cred: token() } },
      { a: 'g', b: { p: '/secret', q: {} } },
      { a: 'q', b: { p: '/secret', h: '' } },
      { a: 'p', b: { p: '/secret', d: 'mine' } },
      { a: 'o', b: { p: '/secret', d: 'mine' } },
    ]);
    wires.at(-1)!.destroy();
    await vi.waitFor(() => expect(city.connections()).toBe(0));
    expect(answers.filter((answer) => answer.includes('permission_denied'))).toHaveLength(4);
    expect(answers.join()).not.toContain('the recipe');
    expect(city.tree.get('secret')).toBe('the recipe');
  });

  test('signing out ends the listeners and refuses an update as a whole', async () => {
    const database = await signedIn();
    const seen = follow(query(ref(database, 'news'), limitToLast(2)));
    await set(ref(database, 'news/a'), 1);
    await signOut(getAuth(clients[0]));
    await expect(update(ref(database), { 'news/b': 2, 'other/c': 3 })).rejects.toThrow('PERMISSION_DENIED');
    expect(seen.error?.message).toContain('permission');
    await expect(get(ref(database, 'news'))).rejects.toThrow('Permission denied');
    expect(city.tree.get('')).toEqual({ news: { a: 1 } });
  });

  test('a client whose token ends while it is connected renews it and goes on', async () => {
    const database = await signedIn();
    const seen = follow(ref(database, 'news'));
    await set(ref(database, 'news'), 'early');
    const wire = wires.at(-1)!;
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61 * 60_000 });
    await set(ref(database, 'news'), 'late');
    expect(city.tree.get('news')).toBe('late');
    expect(seen.value).toBe('late');
    expect(wire.destroyed).toBe(true);
  });

  test.each([
    ['forged', () => fromNobody()],
    ['late', () => city.customToken(1)],
  ])('a %s custom token is refused', async (name, token) => {
    const custom = token();
    if (name === 'late') vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61 * 60_000 });
    await signedIn();
    await expect(signInWithCustomToken(getAuth(clients[0]), custom)).rejects.toThrow('auth/invalid-custom-token');
  });
});

describe('the address of a node', () => {
  async function ask(method: string, path: string, value?: unknown, asked = '') {
    await signedIn();
    const auth = await getAuth(clients.at(-1)).currentUser!.getIdToken();
    const body = value === undefined ? undefined : JSON.stringify(value);
    const answer = await fetch(`${origin}${path}?auth=${auth}${asked}`, { method, body });
    return { status: answer.status, value: (await answer.json()) as unknown };
  }

  test('reads, writes, merges, adds and removes', async () => {
    const path = '/delivery/workers_location/7/.json';
    await ask('PUT', path, { lat: 16.05, lng: 108.2, timestamp: { '.sv': 'timestamp' } });
    await ask('PATCH', path, { lat: 16.06, 'shop/id': 3 });
    const place = { lat: 16.06, lng: 108.2, timestamp: expect.any(Number), shop: { id: 3 } };
    expect((await ask('GET', path)).value).toEqual(place);
    const { name } = (await ask('POST', '/notes.json', 'one more')).value as { name: string };
    expect(city.tree.get(`notes/${name}`)).toBe('one more');
    await ask('DELETE', path);
    expect(city.tree.get('delivery')).toBeNull();
  });

  test('takes queries', async () => {
    city.tree.set('shops', { 1: { stars: 4 }, 2: { stars: 5 }, 3: { stars: 3 } });
    const best = await ask('GET', '/shops.json', undefined, '&orderBy="stars"&limitToLast=1');
    const next = await ask('GET', '/shops.json', undefined, '&orderBy="$key"&startAfter="1"&limitToFirst=1');
    expect([best.value, next.value]).toEqual([{ 2: { stars: 5 } }, { 2: { stars: 5 } }]);
  });

  test('refuses what the tree can’t hold, and changes nothing', async () => {
    city.tree.set('a', 1);
    for (const values of [{ a: 2, 'b.c': 3 }, { a: 2, b: { $x: 1 } }, { a: 2, 'a/b': 1 }, 'text', null]) {
      expect((await ask('PATCH', '/.json', values)).status).toBe(400);
    }
    expect(city.tree.get('')).toEqual({ a: 1 });
  });

  test('leaves the app’s own files alone', async () => {
    for (const path of ['/ngsw.json', '/assets/i18n/ko.json?v=2']) {
      expect(await (await fetch(origin + path)).text()).toBe('a file of the app');
    }
  });
});
