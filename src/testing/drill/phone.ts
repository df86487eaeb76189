import '@angular/compiler';

import { provideHttpClient, withFetch, withInterceptors } from '@angular/common/http';
import { provideLocationMocks } from '@angular/common/testing';
import { Injector } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { provideTranslateService } from '@ngx-translate/core';
import { setLogLevel } from 'firebase/app';
import 'firebase/database';
import { firstValueFrom } from 'rxjs';

import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { errorInterceptor } from '@/core/http/error-interceptor';
import { headerInterceptor } from '@/core/http/header-interceptor';
import { ModalController } from '@/core/overlays/modal-controller';
import { OrderStatus } from '@/core/records/order-status';
import { OrderService } from '@/core/transactions/order-service';
import type { LoginResponse } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { AfterPlacing } from '@/checkout/placing/after-placing';
import { DeliveryAssignment } from '@/delivery/delivery-assignment';
import { LiveOrder } from '@/orders/cards/live-order';
import { OrderMove } from '@/orders/order-move';
import { cardStep, workerSteps } from '@/orders/next-steps';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { ConnectService } from '@/realtime/connect-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { OrderAnnouncer } from '@/realtime/order-announcer';
import { RealtimeDatabase } from '@/realtime/realtime-database';
import { Steps } from '@/realtime/steps';

import { provideShell } from '../fake-shell';
import { Wish, order as orderOne } from './lunch';

/** What one person of the drill does all the time. */
export interface Role {
  person: string;
  /** How many orders they have to place. */
  orders?: number;
  /** Whether they run the shops, and which half of the orders is theirs; in the other half they are only curious. */
  half?: 0 | 1;
  /** Who works for them. */
  deliverers?: number[];
  delivers?: boolean;
}

/** What a phone tells when all is over. */
export interface Report {
  person: string;
  /** Orders and jobs that its tabs still count. */
  badge: number;
  /** The steps that this phone still has to tell the others. */
  unfinished: string[];
  /** How often each thing was said on its screen. */
  told: Record<string, number>;
  /** How much of each lunch this person believes to have ordered; one of these. */
  lunches: Record<string, number[]>;
  /** Orders that this person went to look for before their phone rang. */
  lookedUp: number[];
  /** Orders whose shop couldn't be called at once. */
  late: number[];
  /** Which orders this phone has brought to which status, and told everybody. */
  steps: [id: number, status: number][];
}

/** The message to somebody whose earlier order turns out to have arrived, after they confirmed another one. */
const earlier = '먼저 하신 주문이 접수되었습니다';
const atOnce = 8;
const openOrders = 12;
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const chance = (part: number) => Math.random() < part;
const covering = () => Promise.resolve({ dismiss: () => Promise.resolve(true) });

/** A phone on which somebody acts on whatever the order tab shows, until the drill is over. */
export async function usePhone(
  role: Role,
  wish: () => Wish,
  { begun, over }: { begun: (comeBack: () => Promise<void>) => void; over: Promise<unknown> },
): Promise<Report> {
  setLogLevel('silent');
  const told: Record<string, number> = {};
  const tell = (text: string) => void (told[text] = (told[text] ?? 0) + 1);
  const toast = new Proxy({}, { get: (_, name: string) => (text?: string) => tell(text ?? name) });
  const question = (header: string, agree: () => void) => {
    if (header === earlier) tell(header);
    else agree();
    return Promise.resolve({ onDidDismiss: () => Promise.resolve({}) });
  };
  const store = new MemoryStore();
  await store.write('tovelo:push_token', `phone ${process.pid}`);
  const { injector } = await createApplication({
    providers: [
      provideHttpClient(withFetch(), withInterceptors([headerInterceptor, errorInterceptor])),
      provideRouter([{ path: '**', children: [] }]),
      provideLocationMocks(),
      provideTranslateService(),
      provideShell('browser'),
      { provide: KeyValueStore, useValue: store },
      { provide: ToastService, useValue: toast },
      { provide: LoadingService, useValue: { presentLoading: covering, presentCleanLoading: covering } },
      { provide: AlertService, useValue: { confirm: question, text: (text: string) => text } },
      { provide: SoundService, useValue: { playError: () => undefined, playSelection: () => undefined } },
      { provide: NavController, useValue: { navigateRoot: () => Promise.resolve(true) } },
      { provide: ModalController, useValue: {} },
    ],
  });
  await start(injector, role.person);
  const connection = injector.get(ConnectService);
  begun(async () => {
    await connection.firebaseReset();
    // On a busy machine that takes a while, and a line that never stands can't break.
    while (connection.firebaseDisconnect()) await pause(20);
  });
  const { late, steps } = listen(injector);

  const lists = injector.get(OrderSyncService);
  const lunches: Record<string, number[]> = {};
  const lookedUp: number[] = [];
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
    ...(role.orders ? [orderLunch(injector, role, wish, lunches, () => told[earlier] ?? 0)] : []),
    ...(role.half !== undefined ? [runShops(injector, role, lookedUp)] : []),
    ...(role.delivers ? [deliver(injector)] : []),
  ];
  let isOver = false;
  void over.then(() => (isOver = true));
  while (!isOver) {
    for (const look of doings) look(act);
    await pause(20);
  }

  // Phones that were cut off last still have something to write; others notice the new status only by a tap.
  const unfinished = async () => (await store.keys()).filter((key) => /_to:|placed_order/.test(key));
  for (let i = 0; i < 200 && (busy.size || lists.totalCount() || (await unfinished()).length); i++) {
    for (const look of doings) look(act);
    await pause(100);
  }
  return {
    person: role.person,
    badge: lists.totalCount(),
    unfinished: await unfinished(),
    told,
    lunches,
    lookedUp,
    late,
    steps,
  };
}

/** What the app itself believes to have done. */
function listen(injector: Injector): Pick<Report, 'late' | 'steps'> {
  const heard: Pick<Report, 'late' | 'steps'> = { late: [], steps: [] };
  const announcer = injector.get(OrderAnnouncer);
  const announce = announcer.announce.bind(announcer);
  announcer.announce = async (order, ...rest) => {
    const outcome = await announce(order, ...rest);
    if (outcome.left) heard.late.push(Number(order.id));
    return outcome;
  };
  const { orders } = injector.get(Steps);
  const { take } = orders;
  orders.take = async (order, to, ...rest) => {
    const taken = await take(order, to, ...rest);
    if (taken.outcome === 'told') heard.steps.push([Number(order.id), to]);
    return taken;
  };
  return heard;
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
  const place = { lat: 16.0522, lng: 108.2449, address: '24 An Thượng 4', address_detail: '2F' };
  await Promise.all([users.saveSignIn(user, token), users.saveOrderShip(place)]);
  injector.get(ConnectService).init();
  injector.get(OrderAnnouncer).init();
  await injector.get(AfterPlacing).init();
  await injector.get(OrderSyncService).init();
  await (await injector.get(RealtimeDatabase).open()).signIn(firebase_token);
  injector.get(LoginEventService).publishFirebaseLoginAfter();
}

/** Orders again and again, and sometimes thinks better of it. */
function orderLunch(
  injector: Injector,
  { person, orders = 0 }: Role,
  wish: () => Wish,
  lunches: Record<string, number[]>,
  heard: () => number,
) {
  const lists = injector.get(OrderSyncService);
  let placed = 0;
  const place = async (name: string) => {
    const before = heard();
    lunches[name] = await orderOne(injector, name, wish(), () => heard() > before);
  };
  const isRegretted = (name = '') => Number(name.split('-')[1]) % 10 === 0;
  return (act: Act) => {
    const mine = lists.processedOrders() as LiveOrder[];
    if (placed < orders && mine.length < openOrders) act('place', () => place(`${person}-${++placed}`));
    for (const order of mine) {
      if (order.status === 1 && isRegretted(order.comment)) act(order.id, () => take(injector, order, 0));
    }
  };
}

function runShops(injector: Injector, { half, deliverers = [] }: Role, lookedUp: number[]) {
  const lists = injector.get(OrderSyncService);
  const assignment = injector.get(DeliveryAssignment);
  const orderService = injector.get(OrderService);
  /** Who looks into the back office sees orders that haven't reached the order tab yet. */
  const lookUp = async () => {
    const { data } = await firstValueFrom(orderService.getAll({ page: 1 }));
    const known = new Set(lists.ownerOrders().map(({ id }) => Number(id)));
    const found = data.find(({ id, status, comment }) => status === 1 && comment && !known.has(Number(id)));
    if (!found) return;
    lookedUp.push(Number(found.id));
    await take(injector, found, 2);
  };
  return (act: Act) => {
    if (chance(0.05)) act('look up', lookUp);
    for (const order of lists.ownerOrders() as LiveOrder[]) {
      if (Number(order.id) % 2 !== half && !chance(0.02)) continue;
      const isLeaving = order.type === 'delivery' && order.status === 3;
      if (isLeaving && !order.worker_id && chance(0.3)) {
        // One at a time, as the screen is covered.
        const workerId = deliverers[Math.floor(Math.random() * deliverers.length)];
        act('give', () => assignment.updateDelivery({ ...order }, { type: 'shop', workerId }));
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
  const move = injector.get(OrderMove);
  const tap = () => move.move(order, status, 'top');
  await Promise.all(chance(0.1) ? [tap(), tap()] : [tap()]);
}
