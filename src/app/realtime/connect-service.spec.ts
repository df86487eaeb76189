import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { Subject } from 'rxjs';

import { environment } from '@/core/environment';
import { ToastService } from '@/core/feedback/toast-service';
import { Network } from '@/platform/network';

import { openLine } from '../../testing/line';
import { LiveCity, openLiveCity } from '../../testing/live-city';
import { ChatRealtimeService } from './chat-realtime-service';
import { ConnectService } from './connect-service';
import { FirebaseAuthService } from './firebase-auth-service';
import { MessageRealtimeService } from './message-realtime-service';
import { OrderRealtimeService } from './order-realtime-service';
import { RealtimeOrder } from './records';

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
    city.tree.set('', null);
    await city.startPhone();
  });

  const presence = () => city.tree.get('connection/status/1/state');

  it('people are shown online as soon as the app is open again', async () => {
    const store = await city.startPhone();
    await city.signIn('customer');
    await TestBed.inject(FirebaseAuthService).firebaseLogout();
    await city.startPhone([], store);
    TestBed.inject(ConnectService).init();
    await TestBed.inject(ConnectService).checkFbStatus();
    await TestBed.inject(FirebaseAuthService).init();
    await vi.waitFor(() => expect(presence()).toBe('online'));
  });

  it('presence follows the line', async () => {
    const warningLongMiddleToast = vi.fn();
    await city.startPhone([{ provide: ToastService, useValue: { warningLongMiddleToast } }]);
    await city.signIn('customer');
    const connection = TestBed.inject(ConnectService);
    connection.init();
    const state = () => [presence(), connection.disconnectRealtime()];
    await vi.waitFor(() => expect(state()).toEqual(['online', false]));

    line.cut();
    await vi.waitFor(() => expect(state()).toEqual(['offline', true]));
    expect(await connection.checkFbStatus(50)).toBe(false);
    expect(warningLongMiddleToast.mock.calls).toEqual([['인터넷 연결이 불안정합니다']]);

    line.mend();
    expect(await connection.checkFbStatus(500)).toBe(true);
    await vi.waitFor(() => expect(state()).toEqual(['online', false]));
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
      city.tree.set('', null);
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
});
