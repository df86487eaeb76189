import { TestBed } from '@angular/core/testing';
import { delayWhen, throwError } from 'rxjs';

import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Id, noAnswer } from '@/core/records/common';
import { DeliveryOrder, DeliveryOrderStatus, Order } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { OrderService } from '@/core/transactions/order-service';
import { MemoryStore } from '@/platform/key-value-store';
import { OrderAnnouncer } from '@/realtime/order-announcer';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { RealtimeDatabase } from '@/realtime/realtime-database';
import { ChatMessage, RealtimeDeliveryOrder, RealtimeOrder } from '@/realtime/records';
import { DeliveryChoice, Steps } from '@/realtime/steps';

import { dice } from '../../../sandbox/city/dice';
import { lunchtime } from '../../../sandbox/running-orders';
import { openLine } from '../../testing/line';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { DeliveryAssignment } from './delivery-assignment';
import { DeliveryOrderComponentService } from './delivery-order-component-service';

type Action = [person: string, what: string, act: () => Promise<unknown>];

const [id, customer, hung, agency, hà] = [48202, 2, 5, 6, 8];
const deliverers = [hung, hà];

describe('the live copies of an order', () => {
  let city: LiveCity;
  let line: Awaited<ReturnType<typeof openLine>>;
  const phones = new Map<string, MemoryStore>();
  const told: string[] = [];

  beforeEach(async () => {
    city = await openLiveCity();
    line = await openLine(city.origin);
    environment.firebase.databaseURL = `${line.origin}?ns=tovelo`;
    const workers = deliverers.map((user_id) => ({ user_id, is_approve: true }));
    city.city.agencies.change(city.city.agencies.get(1)!, { workers });
    city.city.shops.change(city.city.shops.get(1)!, { workers });
    lunchtime(city.city, city);
    city.tree.set(`delivery/shop_workers/1/${hà}`, { id: hà, name: 'Hà', order_count: 0 });
    phones.clear();
    told.length = 0;
  });
  afterEach(async () => {
    vi.restoreAllMocks();
    await city.close();
    line.close();
  });

  /** Opens the app on somebody's phone. Only one is open at a time. */
  async function open(person: string): Promise<void> {
    const known = phones.get(person);
    const tell = (text: string) => void told.push(text);
    const store = await city.startPhone(
      [
        { provide: ToastService, useValue: { warningTopToast: tell, dangerTopToast: tell, networkToast: tell } },
        { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: async () => true }) } },
      ],
      known,
    );
    phones.set(person, store);
    line.mend();
    if (!known) return void (await city.signIn(person));
    await city.openAgain();
    TestBed.inject(OrderAnnouncer).init();
    TestBed.inject(LoginEventService).publishFirebaseLoginAfter();
  }

  const live = <T>(path: string) => structuredClone(city.tree.get<T>(path));
  const order = () => live<RealtimeOrder>(`transaction/orders/${id}`)!;
  const placed = () => city.tables.orders.get(id)!;
  const jobs = () => city.tables.jobs.all().filter(({ order_id }) => order_id === id);
  const isOver = ({ status }: { status: Id }) => [0, 6, 'canceled', 'completed'].includes(status);

  /** What people might do now, as their screens offer it. */
  function actions(): Action[] {
    const give = (choice: { type: string; workerId?: Id; agencyId?: Id }) => () =>
      TestBed.inject(DeliveryAssignment).updateDelivery(order() as Order, choice);
    const next = placed().status + 1;
    const step = (to: number) => () => TestBed.inject(Steps).orders.take(order(), to as OrderStatus);
    const all: Action[] = [
      ...deliverers.map((workerId): Action => ['owner', `gives ${workerId}`, give({ type: 'shop', workerId })]),
      ['owner', 'gives agency', give({ type: 'agency', agencyId: 1 })],
      ['owner', 'gives nobody', give({ type: '' })],
      ['owner', `to ${next}`, step(next)],
      ['owner', 'to 0', step(0)],
    ];
    const bringer = placed().worker_id;
    const theirs = bringer ? city.city.people.get(bringer)!.email.split('@')[0] : '';
    if (bringer && Number(order().worker_id) === bringer) all.push([theirs, `to ${next}`, step(next)]);

    const job = jobs().find((one) => !isOver(one));
    const shown = job && live<RealtimeDeliveryOrder>(`transaction/delivery_orders/${job.id}`);
    if (!shown) return all;
    const send = (to: Id) => () =>
      TestBed.inject(DeliveryOrderComponentService).updateDeliveryWorker(
        shown.worker_id,
        to,
        shown as DeliveryOrder,
        () => undefined,
      );
    const move = (to: DeliveryOrderStatus) => () => TestBed.inject(Steps).jobs.take(shown, to);
    all.push(...deliverers.map((one): Action => ['agency', `sends ${one}`, send(one)]), [
      'agency',
      'cancels',
      move('canceled'),
    ]);
    if (bringer && Number(shown.worker_id) === bringer) {
      all.push([theirs, 'gives back', send('')], [theirs, 'accepts', move('processing')]);
    }
    return all;
  }

  /** The line breaks as a write of this phone gets there: it is lost, or only its answer. */
  const loseWrite = (what: 'request' | 'answer', after: number) =>
    new Promise<void>((lost) => {
      const update = city.tree.update.bind(city.tree);
      vi.spyOn(city.tree, 'update').mockImplementation((at, values, check) => {
        const isTheirs = !!check && Object.keys(values).some((path) => /transaction|chats/.test(path));
        const isLost = isTheirs && after-- === 0;
        if (isLost) line.cut();
        if (!isLost || what === 'answer') update(at, values, check);
        if (isLost) lost();
      });
    });

  /** All that anybody sees of the order, beside what the backend has. */
  function views() {
    const { status, worker_id, agency_id, delivery_type, room_id } = placed();
    const isRunning = !isOver(placed());
    const text = (value?: Id | null) => String(value ?? '');
    const brings = (one: number) => isRunning && worker_id === one;
    const state = [status, worker_id, agency_id, delivery_type].map(text).join();
    const shown = (copy: string) => {
      const record = live<Order>(`transaction/${copy}/${id}`);
      return record && [record.status, record.worker_id, record.agency_id, record.delivery_type].map(text).join();
    };
    const count = (one: number) => {
      const carried = Object.values(live<Record<string, Order>>(`transaction/worker_orders/${one}`) ?? {});
      return carried.filter((order) => order.delivery_type !== 'agency').length;
    };
    const isThere = (path: string) => city.tree.read(path) !== null;
    return [
      ['order', shown('orders'), state],
      ['customer', shown(`order_users/process/${customer}`), isRunning ? state : null],
      ['shop', shown('order_shops/1'), isRunning ? state : null],
      ['past', isThere(`transaction/order_users/complete/${customer}/${id}`), status === 6],
      ...deliverers.flatMap((one) => [
        [`copy of ${one}`, shown(`worker_orders/${one}`), brings(one) ? state : null],
        [`${one} in the room`, isThere(`chats/users/${room_id}/${one}`), brings(one)],
        [`count of ${one}`, live(`delivery/shop_workers/1/${one}/order_count`), count(one)],
      ]),
      ...jobs().flatMap((job) => [
        [
          `job ${job.id}`,
          text(live(`transaction/delivery_orders/${job.id}/status`) ?? (isOver(job) ? job.status : '')),
          job.status,
        ],
        [`its lists`, isThere(`transaction/agency_delivery_orders/1/${job.id}`), !isOver(job)],
      ]),
    ];
  }
  const agree = () => soon(() => expect(views().filter(([, seen, due]) => seen !== due)).toEqual([]));

  it.each([3, 9, 14])('follow the backend, whoever is cut off amid an action (%i)', async (seed) => {
    const roll = dice(seed);
    const pick = <T>(list: readonly T[]): T => list[roll(list.length)];
    const log: string[] = [];
    for (let i = 0; i < 8 && !isOver(placed()); i++) {
      const [person, what] = pick(actions().filter(([, what]) => i > 5 || what !== 'to 0'));
      const lost = pick([undefined, 'request', 'answer', 'answer'] as const);
      await open(person);
      const act = actions().find(([one, same]) => one === person && same === what)?.[2];
      const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
      const away = [wait(8000)];
      // After a lost write the person soon stops waiting.
      if (lost) away.push(loseWrite(lost, roll(2)).then(() => wait(300)));
      await Promise.race([act?.().catch(() => undefined), ...away]);
      vi.restoreAllMocks();
      log.push(`${person} ${what}, ${lost ?? 'nothing'} lost`);
    }
    for (const person of [...phones.keys(), ...phones.keys()]) {
      await open(person);
      await soon(async () => expect((await phones.get(person)!.keys()).filter((key) => /_to:/.test(key))).toEqual([]));
    }
    await agree().catch((error: Error) => {
      throw new Error(`${log.join('\n')}\n${error.message}`);
    });
  });

  const give = (choice: DeliveryChoice) => TestBed.inject(DeliveryAssignment).updateDelivery(order() as Order, choice);
  /** What this phone still has to finish. */
  const noted = async (person: string) => (await phones.get(person)!.keys()).filter((key) => /_to:|_call:/.test(key));
  const liveJob = () => live<RealtimeDeliveryOrder>(`transaction/delivery_orders/${placed().delivery_order_id}`)!;

  it('follow a backend that leaves out whatever is empty', async () => {
    await fetch(`${city.origin}/sandbox/scene/sparse`, { method: 'POST' });
    await open('owner');
    for (const [type, whom] of [
      ['shop', { workerId: hung }],
      ['', {}],
      ['shop', { workerId: hà }],
      ['agency', { agencyId: 1 }],
    ] as const) {
      await give({ type, ...whom });
      await agree();
    }
    await open('agency');
    for (const to of [hung, '']) {
      await TestBed.inject(Steps).sendings.take(liveJob(), to);
      await agree();
    }
    await TestBed.inject(Steps).jobs.take(liveJob(), 'canceled');
    await agree();
    await open('owner');
    await TestBed.inject(Steps).orders.take(order(), 0);
    await agree();
  });

  it('follow an agency’s job from hand to hand, although each app closes before it tells anybody', async () => {
    await open('owner');
    await give({ type: 'agency', agencyId: 1 });
    const rung: unknown[] = [];
    for (const [person, to] of [
      ['agency', hung],
      ['agency', ''],
      ['agency', hung],
      ['worker', ''],
    ] as const) {
      await open(person);
      vi.spyOn(city.tables, 'push').mockImplementation((who, { message }) => void rung.push([person, who, message]));
      const lost = loseWrite('request', 0);
      void TestBed.inject(Steps).sendings.take(liveJob(), to);
      await lost;
      vi.restoreAllMocks();
      await open(person);
      await agree();
      // Or the next phone would make the call that is still under way.
      await soon(async () => expect(await noted(person)).toEqual([]));
    }
    expect(rung).toEqual([['worker', agency, '배달원이 배달에서 빠졌습니다. 다른 배달원을 배정해 주세요']]);
  });

  it.each<[when: string, due: string, then?: string, wish?: object]>([
    ['once more, since they heard nothing the first time', 'told'],
    ['where the backend has no such job for them any more', 'told', 'none'],
    ['just before its agency calls it off', 'told', 'change-status/canceled'],
    ['just before its agency sends somebody else', 'overtaken', 'delivery', { worker_id: hà }],
  ])('let go of whoever gives a job back %s', async (_, due, then, wish) => {
    const { delivery_order_id: jobId } = city.tables.orders.get(48205)!;
    const job = () => live<RealtimeDeliveryOrder>(`transaction/delivery_orders/${jobId}`)!;
    await open('agency');
    await TestBed.inject(Steps).sendings.take(job(), hung);
    await open('worker');
    // Its answers don't say that nobody brings the order.
    await fetch(`${city.origin}/sandbox/scene/sparse`, { method: 'POST' });
    const jobs = TestBed.inject(DeliveryOrderService);
    const giveBack = jobs.updateDelivery;
    const asked = vi.spyOn(jobs, 'updateDelivery');
    const { sendings } = TestBed.inject(Steps);
    if (then === 'none') {
      const send = fetch;
      vi.spyOn(globalThis, 'fetch').mockImplementation((...request) =>
        (request[0] as string).endsWith(`/delivery-orders/${jobId}`)
          ? Promise.resolve(Response.json({}))
          : send(...request),
      );
    } else if (then) {
      const goOn = () => ask('agency', `/delivery-orders/${jobId}/${then}`, wish);
      asked.mockImplementationOnce((...how) => giveBack(...how).pipe(delayWhen(goOn)));
    } else {
      await ask('worker', `/delivery-orders/${jobId}/delivery`);
      for (let i = 0; i < 3; i++) asked.mockReturnValueOnce(throwError(() => noAnswer));
      await expect(sendings.take(job(), '')).rejects.toBe(noAnswer);
    }
    expect(await sendings.take(job(), '')).toMatchObject({ outcome: due });
    // Otherwise another phone has sent somebody else, and removes this copy.
    if (due === 'told') expect(live(`transaction/worker_orders/${hung}/48205`)).toBeNull();
  });

  const [off, sent] = ['배달 담당에서 제외되었습니다', '배달할 주문이 있습니다'];
  it.each<[when: string, goOn: (job: RealtimeDeliveryOrder) => unknown, heard: [who: number, text: string][]]>([
    ['once the line is back', () => {}, [[hà, sent]]],
    [
      'with a second tap',
      (job) => TestBed.inject(Steps).sendings.take(job, hà),
      [
        [hà, sent],
        [hà, sent],
      ],
    ],
    ['though nobody is sent by then', (job) => TestBed.inject(Steps).sendings.take(job, ''), [[hà, off]]],
  ])('tell whoever an agency replaces, although it was cut off before it could, %s', async (_, goOn, heard) => {
    const { delivery_order_id: jobId } = city.tables.orders.get(48205)!;
    const job = () => live<RealtimeDeliveryOrder>(`transaction/delivery_orders/${jobId}`)!;
    await open('agency');
    const { sendings } = TestBed.inject(Steps);
    await sendings.take(job(), hung);
    const rung = vi.spyOn(city.tables, 'push');
    vi.spyOn(TestBed.inject(OrderService), 'updateDeliveryNotification').mockReturnValueOnce(
      throwError(() => noAnswer),
    );
    expect(await sendings.take(job(), hà)).toMatchObject({ outcome: 'told' });
    // The backend tells changes apart by the second.
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await goOn(job());
    await TestBed.inject(Steps).finish();
    expect(rung.mock.calls.map(([who, { message }]) => [who, message]).sort()).toEqual([[hung, off], ...heard].sort());
  });

  const toNext = () => give({ type: 'shop', workerId: hà });
  const callOff = () => TestBed.inject(Steps).jobs.take(liveJob(), 'canceled');
  it.each([
    ['an order goes to the next', 'request', toNext, [`${hung} ${off}`, `${hà} ${sent}`]],
    ['an order goes to the next', 'answer', toNext, [`${hung} ${off}`, `${hà} ${sent}`]],
    ['a job is called off', 'answer', callOff, [`${hung} ${off}`]],
  ] as const)(
    'tell deliverers once that %s, although the %s of the update is lost and the app closes',
    async (_, what, act, due) => {
      await open('owner');
      await give({ type: 'agency', agencyId: 1 });
      await open('agency');
      await TestBed.inject(Steps).sendings.take(liveJob(), hung);
      await open('owner');
      const lost = loseWrite(what, 0);
      void act();
      await lost;
      vi.restoreAllMocks();
      const rung = vi.spyOn(city.tables, 'push');
      await open('owner');
      await agree();
      const heard = () => rung.mock.calls.map(([who, { message }]) => `${who} ${message}`);
      await soon(() => expect(heard().sort()).toEqual(due));
    },
  );

  it('forget a step that nobody has heard of when its deliverer was relieved since', async () => {
    await open('owner');
    await give({ type: 'shop', workerId: hung });
    await open('worker');
    vi.spyOn(TestBed.inject(RealtimeDatabase), 'update').mockRejectedValueOnce(new Error('disconnect'));
    const next = (placed().status + 1) as OrderStatus;
    expect(await TestBed.inject(Steps).orders.take(order(), next)).toMatchObject({ outcome: 'untold' });
    await open('owner');
    await give({ type: 'agency', agencyId: 1 });
    await open('worker');
    await soon(async () => expect(await noted('worker')).toEqual([]));
    await agree();
  });

  it.each(['before', 'after'])('follow a step whose deliverer was relieved %s its first copy', async (when) => {
    await open('owner');
    await give({ type: 'shop', workerId: hung });
    const next = placed().status + 1;
    await ask('worker', `/orders/${id}/change-status/${next}`);
    if (when === 'after') city.tree.set(`transaction/orders/${id}/status`, next);
    await give({ type: 'shop', workerId: hà });
    await agree();
  });

  it.each([
    ['customer2', `delivery/shop_workers/1/${hung}/order_count`, 'x'],
    ['worker', `transaction/orders/${id}/worker_id`, ''],
    ['worker', `transaction/orders/${id}/room_id`, 'elsewhere'],
    ['worker', `transaction/orders/${id}/shop_id`, 2],
    ['worker', `transaction/orders/${id}/shop/owner/id`, 9],
    ['worker', `transaction/order_shops/1/${id}/ship/buyer/id`, 9],
  ])('go to the next deliverer, and on, whatever %s writes into %s', async (person, path, value) => {
    await open('owner');
    await give({ type: 'shop', workerId: hung });
    await open(person);
    await TestBed.inject(RealtimeDatabase)
      .set(path, value)
      .catch(() => undefined);
    await open('owner');
    await give({ type: 'shop', workerId: hà });
    const shown = live<RealtimeOrder>(`transaction/order_shops/1/${id}`)!;
    await TestBed.inject(Steps).orders.take(shown, (placed().status + 1) as OrderStatus);
    await agree();
  });

  it.each([
    [`transaction/orders/${id}/worker/id`, 9, 2],
    [`transaction/orders/${id}/status`, 6, 2],
    [`transaction/orders/${id}/status`, 99, 2],
    [`transaction/order_shops/1/${id}/delivery_order_id`, 99999, 0],
    ['chats/messages/room-new/made-up', { user_id: customer, trx: 'orders', trx_status: 2, message: '' }, 2],
  ] as const)(
    'take their next step before everybody, although the customer has made %s %j',
    async (path, value, to) => {
      await open('owner');
      await give({ type: 'shop', workerId: hung });
      await open('customer2');
      await TestBed.inject(RealtimeDatabase).set(path, value);
      await open('owner');
      const called = vi.spyOn(TestBed.inject(OrderService), 'changeStatusNotification');
      const { outcome } = await TestBed.inject(Steps).orders.take(live(`transaction/order_shops/1/${id}`)!, to);
      const said = Object.values(city.tree.get<Record<string, ChatMessage>>('chats/messages/room-new')!);
      expect(said.filter(({ trx_status, user_id }) => trx_status === to && user_id !== customer)).toHaveLength(1);
      expect(outcome).toBe('told');
      await soon(() => expect(called).toHaveBeenCalledTimes(1));
      await agree();
    },
  );

  /** Changes the backend alone, like a phone that is cut off before it writes to the live database. */
  async function ask(person: string, path: string, wish: object = {}): Promise<void> {
    const body = { email: `${person}@tovelo.test`, password: 'tovelo1234' };
    const { token } = (await city.ask('POST', '/login', { body })).body as { token: string };
    const headers = { authorization: `Bearer ${token}`, 'accept-encoding': 'identity' };
    await city.ask('PUT', path, { headers, body: wish });
  }

  it.each(['finished by the customer', 'given once more without a line'])(
    'tell of an assignment that nobody has heard of when the order is %s',
    async (then) => {
      await open('owner');
      await give({ type: 'shop', workerId: hung });
      vi.spyOn(TestBed.inject(RealtimeDatabase), 'update').mockRejectedValueOnce(new Error('disconnect'));
      await give({ type: 'agency', agencyId: 1 });
      if (then.startsWith('finished')) await ask('customer2', `/orders/${id}/order-finish`);
      else {
        vi.spyOn(TestBed.inject(OrderService), 'updateDelivery').mockReturnValue(throwError(() => noAnswer));
        await give({ type: 'agency', agencyId: 1 });
      }
      expect(live(`transaction/worker_orders/${hung}/${id}`)).not.toBeNull();
      await open('owner');
      await agree();
    },
  );

  it('tell a deliverer whose agency lost the order, when it ends before anybody could see that', async () => {
    await open('owner');
    await give({ type: 'agency', agencyId: 1 });
    await open('agency');
    await TestBed.inject(Steps).sendings.take(liveJob(), hung);
    await ask('owner', `/orders/${id}/delivery`, {
      delivery_type: 'agency',
      agency_id: 1,
      room_id: '-next-room-000000000',
    });
    await open('owner');
    const rung = vi.spyOn(city.tables, 'push');
    await TestBed.inject(Steps).orders.take(order(), 0);
    expect(rung.mock.calls.filter(([who]) => who === hung).map(([, { message }]) => message)).toEqual([off]);
  });

  it('say why the order ends although somebody else has closed it first', async () => {
    await open('owner');
    await TestBed.inject(DeliveryAssignment).updateDelivery(order() as Order, { type: 'shop', workerId: hung });
    const orders = TestBed.inject(OrderRealtimeService);
    const tell = orders.updateOrderStatus.bind(orders);
    vi.spyOn(orders, 'updateOrderStatus').mockImplementationOnce(async (...step) => {
      await new Promise((resolve) => setTimeout(resolve, 5100));
      await ask('owner', `/orders/${id}/change-status/0`);
      expect(order().status).toBe(0);
      return tell(...step);
    });
    await TestBed.inject(Steps).orders.take(order(), 0, { reason: 'No more noodles' });
    const messages = Object.values(city.tree.get<Record<string, ChatMessage>>('chats/messages/room-new')!);
    expect(messages.filter(({ message }) => message.includes('No more noodles'))).toHaveLength(1);
  });

  it('are updated by a phone whose step is refused, 5 seconds later', async () => {
    const { delivery_order_id: job } = city.tables.orders.get(48205)!;
    for (const status of ['reception', 'completed']) {
      await ask('agency', `/delivery-orders/${job}/change-status/${status}`);
    }
    await open('agency');
    const shown = () => live<RealtimeDeliveryOrder>(`transaction/delivery_orders/${job}`)!;
    await expect(TestBed.inject(Steps).jobs.take(shown(), 'completed')).rejects.toBeTruthy();
    expect(shown().status).toBe('pending');
    await soon(() => expect(shown().status).toBe('completed'));
    expect(live(`transaction/agency_delivery_orders/1/${job}`)).toBeNull();
  });

  it('keep a deliverer who was given the order once more by an app that was cut off', async () => {
    await open('owner');
    await give({ type: 'shop', workerId: hung });
    vi.spyOn(TestBed.inject(RealtimeDatabase), 'update').mockRejectedValueOnce(new Error('disconnect'));
    await give({ type: 'shop', workerId: hung });
    const next = (placed().status + 1) as OrderStatus;
    await ask('owner', `/orders/${id}/change-status/${next}`);
    await open('worker');
    await expect(TestBed.inject(Steps).orders.take(order(), next)).rejects.toBeTruthy();
    await soon(() => expect(order().status).toBe(next));
    expect(live(`transaction/worker_orders/${hung}/${id}`)).not.toBeNull();
  });

  it('show the newest status, although the step before had to wait for the line', async () => {
    await open('owner');
    await give({ type: 'shop', workerId: hung });
    const next = placed().status + 1;
    const lost = loseWrite('request', 0);
    const taken = TestBed.inject(Steps).orders.take(order(), next as OrderStatus);
    await lost;
    vi.restoreAllMocks();
    await ask('worker', `/orders/${id}/change-status/${next + 1}`);
    const copies = ['orders', `order_users/process/${customer}`, 'order_shops/1', `worker_orders/${hung}`];
    for (const copy of copies) city.tree.set(`transaction/${copy}/${id}/status`, next + 1);
    line.mend();
    expect(await taken).toMatchObject({ outcome: 'overtaken' });
    expect(copies.map((copy) => live(`transaction/${copy}/${id}/status`))).toEqual(copies.map(() => next + 1));
  });
});
