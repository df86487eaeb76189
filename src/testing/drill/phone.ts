import '@angular/compiler';

import { provideHttpClient, withFetch, withInterceptors } from '@angular/common/http';
import { provideLocationMocks } from '@angular/common/testing';
import { Injector } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { setLogLevel } from 'firebase/app';
import 'firebase/database';
import { firstValueFrom } from 'rxjs';

import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { headerInterceptor } from '@/core/http/header-interceptor';
import { OrderStatus } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import type { LoginResponse } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { DeliveryAssignment } from '@/delivery/delivery-assignment';
import { LiveOrder } from '@/orders/cards/live-order';
import { StatusChange } from '@/orders/cards/status-change';
import { cardStep, workerSteps } from '@/orders/steps';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { ConnectService } from '@/realtime/connect-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { PlacedOrders } from '@/realtime/placed-orders';
import { RealtimeDatabase } from '@/realtime/realtime-database';

import { provideShell } from '../fake-shell';

/** What one person of the drill does all the time. */
export interface Role {
  person: string;
  /** How many orders they have to place. */
  orders?: number;
  /** Whether they run the shops, and which half of the orders is theirs; in the other half they are only curious. */
  half?: 0 | 1;
  delivers?: boolean;
}

/** What a phone tells when all is over. */
export interface Report {
  person: string;
  /** Orders and jobs that its tabs still count. */
  badge: number;
  /** What it still wants to bring to the others. */
  unfinished: string[];
  /** How often each thing was said on its screen. */
  told: Record<string, number>;
}

const atOnce = 8;
const openOrders = 12;
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const chance = (part: number) => Math.random() < part;

/** A phone on which somebody acts on whatever the order tab shows, until the drill is over. */
export async function usePhone(
  role: Role,
  wish: (room: string) => object,
  { begun, over }: { begun: (comeBack: () => Promise<void>) => void; over: Promise<unknown> },
): Promise<Report> {
  setLogLevel('silent');
  const told: Record<string, number> = {};
  const toast = new Proxy(
    {},
    { get: (_, name: string) => (text?: string) => void (told[text ?? name] = (told[text ?? name] ?? 0) + 1) },
  );
  const store = new MemoryStore();
  await store.write('tovelo:push_token', `phone ${process.pid}`);
  const { injector } = await createApplication({
    providers: [
      provideHttpClient(withFetch(), withInterceptors([headerInterceptor])),
      provideRouter([]),
      provideLocationMocks(),
      provideTranslateService(),
      provideShell('browser'),
      { provide: KeyValueStore, useValue: store },
      { provide: ToastService, useValue: toast },
      { provide: LoadingService, useValue: { presentLoading: () => Promise.resolve(undefined) } },
    ],
  });
  await start(injector, role.person);
  begun(() => injector.get(ConnectService).firebaseReset());

  const lists = injector.get(OrderSyncService);
  const busy = new Set<unknown>();
  /** One after the other for each order, and not too many at once. What fails is tried again when it is seen again. */
  const act = (key: unknown, work: () => Promise<unknown>) => {
    if (busy.has(key) || busy.size >= atOnce) return;
    busy.add(key);
    void work()
      .catch(() => pause(50))
      .finally(() => busy.delete(key));
  };
  const doings = [
    ...(role.orders ? [orderLunch(injector, role, wish)] : []),
    ...(role.half !== undefined ? [runShops(injector, role.half)] : []),
    ...(role.delivers ? [deliver(injector)] : []),
  ];
  let isOver = false;
  void over.then(() => (isOver = true));
  while (!isOver) {
    for (const look of doings) look(act);
    await pause(20);
  }

  // Whoever was cut off last still has something to say, and others find out by a tap.
  const unfinished = async () => (await store.keys()).filter((key) => /order_step|placed_order/.test(key));
  for (let i = 0; i < 200 && (busy.size || lists.totalCount() || (await unfinished()).length); i++) {
    for (const look of doings) look(act);
    await pause(100);
  }
  return { person: role.person, badge: lists.totalCount(), unfinished: await unfinished(), told };
}

type Act = (key: unknown, work: () => Promise<unknown>) => void;

/** The same parts in the same order as when the app starts with somebody signed in. */
async function start(injector: Injector, person: string): Promise<void> {
  const answer = await fetch(`${environment.apiUrl}/login`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ email: `${person}@tovelo.test`, password: 'tovelo1234' }),
  });
  const { user, token, firebase_token } = (await answer.json()) as LoginResponse;
  const users = injector.get(UserService);
  await Promise.all([users.saveCurrentUser(user), users.saveAuthToken(token)]);
  injector.get(ConnectService).init();
  injector.get(PlacedOrders).init();
  await injector.get(OrderSyncService).init();
  await (await injector.get(RealtimeDatabase).open()).signIn(firebase_token);
  injector.get(LoginEventService).publishFirebaseLoginAfter();
}

/** Orders again and again, each order in its room, and sometimes thinks better of it. */
function orderLunch(injector: Injector, { person, orders = 0 }: Role, wish: (room: string) => object) {
  const lists = injector.get(OrderSyncService);
  const orderService = injector.get(OrderService);
  const placedOrders = injector.get(PlacedOrders);
  const regrets = new Set<unknown>();
  let placed = 0;
  const place = async (room: string) => {
    for (;;) {
      const accepted = await firstValueFrom(orderService.placeOrderV2(wish(room))).catch(() => undefined);
      if (accepted) {
        if (chance(0.1)) regrets.add(accepted.order.id);
        return placedOrders.announce(accepted.order, accepted.order_message);
      }
      await pause(50);
    }
  };
  return (act: Act) => {
    const mine = lists.processedOrders() as LiveOrder[];
    if (placed < orders && mine.length < openOrders) act('place', () => place(`${person}-${++placed}`));
    for (const order of mine) {
      if (order.status === 1 && regrets.has(Number(order.id))) act(order.id, () => take(injector, order, 0));
    }
  };
}

function runShops(injector: Injector, half: number) {
  const lists = injector.get(OrderSyncService);
  const assignment = injector.get(DeliveryAssignment);
  const orderService = injector.get(OrderService);
  const deliverer = 5;
  return (act: Act) => {
    for (const order of lists.ownerOrders() as LiveOrder[]) {
      if (Number(order.id) % 2 !== half && !chance(0.02)) continue;
      const isLeaving = order.type === 'delivery' && order.status === 3;
      if (isLeaving && !order.worker_id && chance(0.3)) {
        // One at a time, as the screen is covered.
        act('give', () => assignment.updateDelivery({ ...order }, { type: 'shop', workerId: deliverer }));
        continue;
      }
      act(order.id, async () => {
        if (chance(0.01)) return take(injector, order, 0);
        if (chance(0.01)) return firstValueFrom(orderService.orderFinish(order, order));
        const next = cardStep(order);
        return next && take(injector, order, next);
      });
    }
  };
}

function deliver(injector: Injector) {
  const lists = injector.get(OrderSyncService);
  return (act: Act) => {
    for (const order of lists.workerOrders() as LiveOrder[]) {
      const [next] = workerSteps(order).slice(-1);
      if (order.status >= 3 && next) act(order.id, () => take(injector, order, next));
    }
  };
}

/** A tap on the order's button; a nervous finger taps twice. */
async function take(injector: Injector, order: LiveOrder, status: OrderStatus): Promise<void> {
  const step = () => injector.get(StatusChange).run(order, status);
  await Promise.all(chance(0.1) ? [step(), step()] : [step()]);
}
