import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Observable, Subject, defer, of, throwError } from 'rxjs';

import { environment } from '@/core/environment';
import { ToastService } from '@/core/feedback/toast-service';
import { noAnswer } from '@/core/records/common';
import { Network } from '@/platform/network';

import { provideShell } from '../../testing/fake-shell';
import { openLine } from '../../testing/line';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { ChatRealtimeService } from './chat-realtime-service';
import { ConnectService } from './connect-service';
import { FirebaseAuthService } from './firebase-auth-service';
import { MessageRealtimeService } from './message-realtime-service';
import { OrderRealtimeService } from './order-realtime-service';
import { OrderSyncService } from './order-sync-service';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './realtime-paths';
import { RealtimeOrder } from './records';
import { WorkerRealtimeService } from './worker-realtime-service';

const mina = { id: 1, name: 'Mina' };
const ba = { id: 3, name: 'Ba' };
const hung = { id: 5, name: 'Hung' };

@Component({ template: '' })
class Page {}

describe('the live database over a line that breaks', () => {
  let city: LiveCity;
  let line: Awaited<ReturnType<typeof openLine>>;

  beforeAll(async () => {
    city = await openLiveCity();
    line = await openLine(city.origin);
    environment.firebase.databaseURL = `${line.origin}?ns=tovelo`;
  });
  afterAll(async () => {
    await city.close();
    line.close();
  });
  beforeEach(async () => {
    line.mend();
    city.clear();
    await city.startPhone();
  });

  const presence = () => city.tree.get('connection/status/1/state');

  it('people are shown online as soon as the app is open again', async () => {
    const store = await city.startPhone();
    await city.signIn('customer');
    await TestBed.inject(FirebaseAuthService).firebaseLogout();
    await city.startPhone([], store);
    const warnings = vi.spyOn(console, 'warn');
    // A page may have asked first.
    const client = await TestBed.inject(RealtimeDatabase).open();
    await client.read('connection/ping').catch(() => {});
    TestBed.inject(ConnectService).init();
    await TestBed.inject(ConnectService).checkFbStatus();
    await TestBed.inject(FirebaseAuthService).init();
    await soon(() => expect(presence()).toBe('online'));
    // Others may come from what an earlier file has begun.
    expect(warnings).not.toHaveBeenCalledWith('presence', expect.anything());
  });

  it('presence follows the line', async () => {
    const warningLongMiddleToast = vi.fn();
    await city.startPhone([{ provide: ToastService, useValue: { warningLongMiddleToast } }]);
    await city.signIn('customer');
    const connection = TestBed.inject(ConnectService);
    connection.init();
    const state = () => [presence(), connection.disconnectRealtime()];
    await soon(() => expect(state()).toEqual(['online', false]));

    line.cut();
    await soon(() => expect(state()).toEqual(['offline', true]));
    expect(await connection.checkFbStatus(50)).toBe(false);
    expect(warningLongMiddleToast.mock.calls).toEqual([['인터넷 연결이 불안정합니다']]);

    line.mend();
    expect(await connection.checkFbStatus(500)).toBe(true);
    await soon(() => expect(state()).toEqual(['online', false]));
  });

  it('a person with two devices stays online when one of them leaves, and nobody stays after the logout', async () => {
    await city.startPhone();
    await city.signIn('customer');
    const connection = TestBed.inject(ConnectService);
    connection.init();
    await soon(() => expect(presence()).toBe('online'));
    city.tree.set('connection/status/1', { state: 'offline', last_changed: 1 });
    await soon(() => expect(presence()).toBe('online'));

    await connection.setOffline(1);
    await TestBed.inject(RealtimeDatabase).readValue('connection/ping');
    expect(presence()).toBe('offline');
  });

  it('a window stops showing its person as online soon after another window has signed in somebody else', async () => {
    await city.signIn('customer');
    TestBed.inject(ConnectService).init();
    await soon(() => expect(presence()).toBe('online'));
    const database = TestBed.inject(RealtimeDatabase);
    await (await database.open()).signIn(city.realtime.customToken(3));
    const written = vi.spyOn(database, 'set');
    city.tree.set('connection/status/1', { state: 'offline', last_changed: 1 });
    await soon(() => expect(written).toHaveBeenCalled());
    await new Promise((resolve) => setTimeout(resolve, 500));
    expect(written.mock.calls.length).toBeLessThan(5);
  });

  it('a transaction ends although its phone writes to the same place meanwhile', async () => {
    await city.signIn('owner');
    const database = TestBed.inject(RealtimeDatabase);
    const count = '/delivery/shop_workers/7/5/order_count';
    city.tree.set(count, 1);
    const change = database.change<number>(count, (now) => (now ?? 0) + 1);
    await database.open();
    await Promise.all([database.update({ [count]: 5 }), database.update({ [count]: 6 })]);
    expect(await change).toBe(true);
    expect(city.tree.get(count)).toBe(6);
  });

  it('an app that starts without a line hears everything once it is back', async () => {
    const usual = environment.apiUrl;
    environment.apiUrl = `${line.origin}/api`;
    const store = await city.startPhone();
    const { id } = await city.signIn('owner');
    await TestBed.inject(FirebaseAuthService).firebaseLogout();
    line.cut();
    const status = new Subject<boolean>();
    await city.startPhone([{ provide: Network, useValue: { status } }], store);
    const connection = TestBed.inject(ConnectService);
    const lists = TestBed.inject(OrderSyncService);
    connection.init();
    await lists.init();
    status.next(false);
    await TestBed.inject(FirebaseAuthService).init();
    await new Promise((resolve) => setTimeout(resolve, 1200));
    status.next(true);
    expect(connection.disconnectRealtime()).toBe(true);

    city.tree.set('transaction/order_shops/1/30', { status: 1, timestamp: Date.now() });
    line.mend();
    status.next(false);
    status.next(true);
    const state = () => [
      connection.disconnectRealtime(),
      city.tree.get(`connection/status/${id}/state`),
      lists.ownerOrders().length,
    ];
    await soon(() => expect(state()).toEqual([false, 'online', 1]));
    environment.apiUrl = usual;
  });

  it('what has failed is asked again as soon as the network, the app or the database is back', async () => {
    const [status, resume] = [new Subject<boolean>(), new Subject<void>()];
    await city.startPhone([{ provide: Network, useValue: { status } }, provideShell('browser', resume)]);
    const connection = TestBed.inject(ConnectService);
    connection.init();
    await connection.checkFbStatus();
    line.cut();
    await soon(() => expect(connection.firebaseDisconnect()).toBe(true));
    const ask = vi.fn((): Observable<string> => throwError(() => noAnswer));
    const heard = vi.fn();
    defer(ask).pipe(connection.untilAnswered()).subscribe(heard);
    for (let times = 1; times < 10; times++) {
      expect(ask).toHaveBeenCalledTimes(times);
      if (times % 2) status.next(true);
      else resume.next();
    }

    // Without the reconnect, the next try would come after minutes.
    ask.mockReturnValue(of('an answer'));
    line.mend();
    await soon(() => expect(heard).toHaveBeenCalledExactlyOnceWith('an answer'));
  });

  it('a connection that was begun in a lift is begun anew once the database answers, and then left alone', async () => {
    let tell!: (isOpen: boolean) => void;
    const client = {
      answers: vi.fn(() => Promise.resolve(true)).mockRejectedValueOnce(new Error('No line.')),
      reconnect: vi.fn(() => tell(true)),
      onConnection: (next: typeof tell) => (tell = next)(false),
      onSignIn: () => {},
      isSignedIn: () => false,
    };
    await city.startPhone([{ provide: RealtimeDatabase, useValue: { opened: of(client) } }]);
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    TestBed.inject(ConnectService).init();
    await vi.advanceTimersByTimeAsync(3500);
    expect(client.reconnect).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(60_000).finally(() => vi.useRealTimers());
    expect(client.reconnect).toHaveBeenCalledOnce();
    expect(client.answers).toHaveBeenCalledTimes(2);
  });

  it('a new connection is left alone while it loads the lists of a slow phone', async () => {
    let tell!: (isOpen: boolean) => void;
    const client = {
      read: () => new Promise(() => {}),
      reconnect: vi.fn(() => setTimeout(() => tell(true))),
      onConnection: (next: typeof tell) => (tell = next)(true),
      onSignIn: () => {},
      isSignedIn: () => false,
    };
    const database = { opened: of(client), open: () => Promise.resolve(client) };
    await city.startPhone([{ provide: RealtimeDatabase, useValue: database }]);
    const connection = TestBed.inject(ConnectService);
    connection.init();
    expect(await connection.checkFbStatus(40)).toBe(true);
    expect(client.reconnect).toHaveBeenCalledOnce();
  });

  it('what a deliverer carries is counted again after a cut', async () => {
    const resume = new Subject<void>();
    await city.startPhone([provideShell('browser', resume)]);
    await city.signIn('owner');
    TestBed.inject(ConnectService).init();
    const count = 'delivery/shop_workers/7/5/order_count';
    city.tree.set(count, 3);
    const carried = vi.fn(() => Promise.resolve(1)).mockRejectedValueOnce(new Error('The line broke.'));
    await TestBed.inject(WorkerRealtimeService).recount(7, 5, carried);
    expect(city.tree.get(count)).toBe(3);
    resume.next();
    await soon(() => expect(city.tree.get(count)).toBe(1));
  });

  it('new keys follow the clock of the server, whatever the phone’s says', async () => {
    const tenMinutes = 600_000;
    line.setClock(tenMinutes);
    await city.startPhone();
    await city.signIn('customer');
    await TestBed.inject(RealtimeDatabase).readValue('connection/ping');
    const signs = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz';
    const time = (key: string) => [...key.slice(0, 8)].reduce((sum, sign) => sum * 64 + signs.indexOf(sign), 0);
    const ahead = time(TestBed.inject(Rs).getChatMessageId('room')) - Date.now();
    line.setClock(0);
    expect(Math.abs(ahead - tenMinutes)).toBeLessThan(1000);
  });

  it.each([
    ['/', true],
    ['/shops/5', true],
    ['/orders', true],
    ['/order', false],
    ['/order?tab=chats', false],
    ['/order/chats', false],
    ['/chats/room/orders/12', false],
  ])('without a network, %s shows the banner: %s', async (url, isShown) => {
    const status = new Subject<boolean>();
    await city.startPhone([
      { provide: Network, useValue: { status } },
      provideRouter([{ path: '**', component: Page }]),
    ]);
    const connection = TestBed.inject(ConnectService);
    connection.init();
    await TestBed.inject(Router).navigateByUrl(url);
    status.next(false);
    expect([connection.networkDisconnect(), connection.disconnectRealtime()]).toEqual([isShown, true]);
    status.next(true);
    expect([connection.networkDisconnect(), connection.disconnectRealtime()]).toEqual([isShown, false]);
  });

  const order = {
    ...{ id: 12, room_id: 'room', user_id: 1, shop_id: 7, status: 1, worker_id: 5, worker: hung, items: [] },
    ship: { buyer: mina, buyer_id: 1 },
    shop: { id: 7, user_id: 3, name: 'Noodles', owner: ba },
  };
  const copyOf = (changes: object) => ({ ...order, ...changes }) as unknown as RealtimeOrder;

  it.each<[string, () => Promise<unknown>]>([
    ['a new order', () => TestBed.inject(OrderRealtimeService).createOrder(copyOf({}), '2 × Bún')],
    ['a completed order', () => TestBed.inject(OrderRealtimeService).updateOrderStatus(copyOf({ status: 6 }), 'Done')],
    [
      'a message',
      async () => {
        const message = await TestBed.inject(MessageRealtimeService).getChatMessage('room', 'Hello');
        return TestBed.inject(ChatRealtimeService).sendChatMessage('room', { type: 'normal' }, message, [mina, ba]);
      },
    ],
  ])('%s is written once and whole, wherever it breaks', async (_, write) => {
    await city.signIn('customer');
    const outcome = async (unknown: RegExp | string) => {
      city.clear();
      city.tree.set('transaction/orders/12', copyOf({}));
      city.tree.set('delivery/shop_workers/7/5', { order_id: 12, order_count: 2 });
      await write();
      const tree = JSON.stringify(city.tree.get('')).replace(/"-[\w-]{19}"/g, '"key"');
      return tree.replace(/\b\d{13}\b/g, '0').replace(unknown, '');
    };
    // An unread message whose count went unanswered may count twice, until its room is opened.
    for (const [lost, unknown] of [
      ['request', ''],
      ['answer', /"no_seen_count":\d/g],
    ] as const) {
      const usual = await outcome(unknown);
      let breaks = 0;
      for (let isBroken = true; isBroken; breaks++) {
        const broken = line.lose(lost, breaks).then(() => true);
        const written = outcome(unknown);
        isBroken = await Promise.race([broken, written.then(() => false)]);
        if (isBroken) await TestBed.inject(ConnectService).firebaseReset();
        expect(await written).toBe(usual);
      }
      expect(breaks).toBeGreaterThan(1);
      line.mend();
    }
  });

  it('an end reaches everybody or nobody, wherever the line breaks for good', async () => {
    const seen = new Set<string>();
    for (let after = 0; !seen.has('ended'); after++) {
      await city.startPhone();
      await city.signIn('owner');
      city.clear();
      const open = copyOf({ status: 5 });
      city.tree.update('', {
        'transaction/orders/12': open,
        'transaction/order_shops/7/12': open,
        'transaction/order_users/process/1/12': open,
        'transaction/worker_orders/5/12': open,
        'chats/users/room/5': hung,
        'delivery/shop_workers/7/5': { order_id: 12, order_count: 1 },
      });
      await TestBed.inject(RealtimeDatabase).readValue('connection/ping');
      const broken = line.lose('request', after).then(() => line.cut());
      const written = TestBed.inject(OrderRealtimeService).updateOrderStatus(copyOf({ status: 6 }), 'Done');
      await Promise.race([broken, written]);
      const left = [
        city.tree.get('transaction/order_shops'),
        city.tree.get('transaction/order_users/process'),
        city.tree.get('transaction/worker_orders'),
        city.tree.get('chats/users/room/5'),
        city.tree.get('delivery/shop_workers/7/5/order_id') || null,
        city.tree.get('transaction/order_users/complete') ? null : 'not completed',
        city.tree.get('transaction/orders/12/status') === 6 ? null : 'not ended',
      ].filter((one) => one !== null).length;
      seen.add(left ? `${left} left` : 'ended');
      line.mend();
    }
    expect([...seen]).toEqual(['7 left', 'ended']);
  });
});
