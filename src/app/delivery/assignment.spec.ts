import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, Observable, Subject, defer, delayWhen, firstValueFrom, map, switchMap, throwError } from 'rxjs';

import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { noAnswer } from '@/core/records/common';
import { DeliveryOrder, Order } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { Assigned, OrderService } from '@/core/transactions/order-service';
import { DeliveryOrderRealtimeService } from '@/realtime/delivery-order-realtime-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { RealtimeDatabase } from '@/realtime/realtime-database';
import { ChatMessage, RealtimeDeliveryOrder } from '@/realtime/records';
import { DeliveryChoice, Steps } from '@/realtime/steps';
import { Turns } from '@/realtime/turns';

import { alwaysOpen, order as runningOrder } from '../../../sandbox/running-orders';
import { LiveCity, openLiveCity } from '../../testing/live-city';
import { DeliveryAssignment } from './delivery-assignment';
import { DeliveryOrderComponentService } from './delivery-order-component-service';

const [mina, ba, hung, minh, hà] = [1, 3, 5, 6, 8];
const shops = [1, 2];

describe('giving deliveries out', () => {
  let city: LiveCity;
  let rooms = 0;
  const told: string[] = [];

  beforeAll(async () => {
    city = await openLiveCity();
    // Both work for Mrs Ba's two shops and for the agency.
    const workers = [hung, hà].map((user_id) => ({ user_id, is_approve: true }));
    for (const id of shops) city.city.shops.change(city.city.shops.get(id)!, { ...alwaysOpen, workers });
    city.city.agencies.change(city.city.agencies.get(1)!, { workers });
  });
  afterAll(() => city.close());

  beforeEach(async () => {
    told.length = 0;
    const tell = (text: string) => void told.push(text);
    const toasts = { warningTopToast: tell, warningMiddleToast: tell, dangerTopToast: () => tell('failed') };
    const loading = { presentLoading: () => Promise.resolve({ dismiss: () => told.push('uncovered') }) };
    await city.startPhone([
      { provide: ToastService, useValue: toasts },
      { provide: LoadingService, useValue: loading },
    ]);
    city.clear();
    for (const shop of shops) {
      for (const worker of [hung, hà]) city.tree.set(`delivery/shop_workers/${shop}/${worker}`, { name: 'Somebody' });
    }
    await city.signIn('owner');
  });

  /** An order on its way to the kitchen; answers its id. */
  function place(shop = 1): number {
    city.tree.update('', runningOrder(city, { room: `room-${++rooms}`, customer: mina, shop, steps: [9, 8, 7] }));
    return city.tables.orders.all().at(-1)!.id;
  }

  const read = async (id: number) => (await TestBed.inject(OrderRealtimeService).getOrderOnce(id)) as Order;
  const give = async (id: number, choice: DeliveryChoice) =>
    TestBed.inject(DeliveryAssignment).updateDelivery(await read(id), choice);
  async function send(jobId: number, worker: number | '') {
    const job = (await TestBed.inject(DeliveryOrderRealtimeService).getDeliveryOrderOnce(jobId)) as DeliveryOrder;
    const jobs = TestBed.inject(DeliveryOrderComponentService);
    let isDone = false;
    await jobs.updateDeliveryWorker(job.worker_id, worker, job, () => (isDone = true));
    return isDone;
  }

  /** The live database, without what the backend notes for itself. */
  const written = () => nodes({ ...city.tree.get<object>(''), placed: null });

  /** Which records a step made (+), took away (-) and changed, with the rooms and the message by name. */
  async function changes(id: number, step: () => Promise<unknown>): Promise<string[]> {
    const { delivery_room_id: former } = city.tables.orders.get(id)!;
    const before = written();
    await step();
    const after = written();
    const { room_id, delivery_room_id, delivery_order_id } = city.tables.orders.get(id)!;
    const named = (path: string) =>
      path
        .replace(room_id, 'ROOM')
        .replace(delivery_room_id || '?', 'NEW')
        .replace(former || '?', 'FORMER')
        .replace(/-[\w-]{19}/, 'MESSAGE')
        .replace(new RegExp(`/${id}$`), '/ORDER')
        .replace(new RegExp(`/${delivery_order_id}$`), '/JOB');
    return [...new Set([...before.keys(), ...after.keys()])]
      .filter((path) => before.get(path) !== after.get(path))
      .map((path) => `${!before.has(path) ? '+ ' : !after.has(path) ? '- ' : ''}${named(path)}`)
      .sort();
  }

  const copies = ['transaction/order_shops/1/ORDER', 'transaction/order_users/process/1/ORDER'];
  const share = (worker: number) => [
    `chats/activities/${worker}/ROOM`,
    `chats/users/ROOM/${worker}`,
    `transaction/worker_orders/${worker}/ORDER`,
  ];
  const formerRoom = (worker: number) => [`chats/activities/${worker}/FORMER`, `chats/users/FORMER/${worker}`];
  const newRoom = (...members: number[]) => [
    '+ chats/messages/NEW/MESSAGE',
    '+ chats/messages_seens/NEW/MESSAGE',
    '+ chats/rooms/NEW',
    ...members.flatMap((id) => [`+ chats/activities/${id}/NEW`, `+ chats/users/NEW/${id}`]),
  ];
  const made = (path: string) => `+ ${path}`;
  const gone = (path: string) => `- ${path}`;

  it('writes and takes away what each of them needs, and nothing else', async () => {
    const id = place();
    const order = ['transaction/orders/ORDER', ...copies];
    const carried = (worker: number) => city.tree.get<object>(`delivery/shop_workers/1/${worker}`);

    expect(await changes(id, () => give(id, { type: 'shop', workerId: hung }))).toEqual(
      [...share(hung).map(made), ...newRoom(ba, hung), ...order, `delivery/shop_workers/1/${hung}`].sort(),
    );
    expect(carried(hung)).toMatchObject({ order_id: id, order_count: 1 });
    const { delivery_room_id: room, room_id } = city.tables.orders.get(id)!;
    const text = `담당배달직원: ${city.city.people.get(hung)!.name}`;
    expect(city.tree.get(`transaction/worker_orders/${hung}/${id}`)).toMatchObject({
      delivery_type: 'shop',
      worker: { id: hung },
      chatActivity: { last_message: `${id}\n${text}`, no_seen_count: 1 },
    });
    const entry = (one: string) => city.tree.get(`chats/activities/${hung}/${one}`);
    const shopName = city.tree.get<string>(`transaction/orders/${id}/shop_name_locale_messages/vi`);
    expect(entry(room_id)).toMatchObject({
      shop_name: `${id}. ${shopName}`,
      last_message: text,
      room_type: 'orders',
      to_users: { 0: { id: ba }, 1: { id: mina } },
    });
    expect(entry(room)).toMatchObject({
      shop_name: `#${id}. ${shopName}`,
      room_type: 'delivery',
      to_users: { 0: { id: ba } },
    });

    // To another deliverer, then to the same one again, which changes nothing.
    expect(await changes(id, () => give(id, { type: 'shop', workerId: hà }))).toEqual(
      [
        ...[...share(hung), ...formerRoom(hung)].map(gone),
        ...share(hà).map(made),
        ...newRoom(ba, hà),
        ...order,
        ...[hung, hà].map((worker) => `delivery/shop_workers/1/${worker}`),
      ].sort(),
    );
    const called = vi.spyOn(TestBed.inject(OrderService), 'updateDeliveryNotification');
    await give(id, { type: 'shop', workerId: hà });
    expect(called.mock.calls.map(([, request]) => request)).toEqual([{ before_worker_id: hà }]);
    expect([carried(hung), carried(hà)]).toMatchObject([{ order_count: 0 }, { order_id: id, order_count: 1 }]);

    const job = ['agency_delivery_orders/1/JOB', 'delivery_orders/JOB', 'shop_delivery_orders/1/JOB'];
    const jobs = job.map((path) => `transaction/${path}`);
    expect(await changes(id, () => give(id, { type: 'agency', agencyId: 1 }))).toEqual(
      [
        ...[...share(hà), ...formerRoom(hà)].map(gone),
        ...newRoom(ba, minh),
        ...order,
        ...jobs.map(made),
        `delivery/shop_workers/1/${hà}`,
      ].sort(),
    );
    expect(told.at(-2)).toContain('배달 대행사에');

    // The shop's list of deliverers doesn't show an agency's assignments.
    const jobId = city.tables.orders.get(id)!.delivery_order_id!;
    await city.signIn('agency');
    const inJob = [`chats/activities/${hung}/NEW`, `chats/users/NEW/${hung}`];
    expect(await changes(id, () => send(jobId, hung))).toEqual(
      [...share(hung).map(made), ...inJob.map(made), ...order, ...jobs].sort(),
    );
    expect(await changes(id, () => send(jobId, ''))).toEqual(
      [...share(hung).map(gone), ...inJob.map(gone), ...order, ...jobs].sort(),
    );

    await city.signIn('owner');
    const released = await changes(id, () => give(id, { type: '' }));
    // Without the records by which the backend tells the agency.
    expect(released.filter((path) => !/delivery_orders|messages/.test(path))).toEqual(order.sort());
    expect(city.tree.get(`transaction/orders/${id}`)).toMatchObject({
      worker_id: '',
      agency_id: '',
      delivery_type: '',
    });
    expect(told.slice(-2)).toEqual(['담당 기사를 배정을 취소 하였습니다', 'uncovered']);
  });

  it('leaves the time of arrival as it is, the same for everybody', async () => {
    const id = place();
    const times = (copy: string) =>
      ['timestamp', 'updated_at'].map((field) => city.tree.get(`transaction/${copy}/${id}/${field}`));
    const promised = times('orders');
    const seen = (worker: number) => [`order_users/process/${mina}`, `worker_orders/${worker}`].map(times);
    await give(id, { type: 'shop', workerId: hung });
    expect(seen(hung)).toEqual([promised, promised]);
    await give(id, { type: 'agency', agencyId: 1 });
    await city.signIn('agency');
    await send(city.tables.orders.get(id)!.delivery_order_id!, hà);
    expect(seen(hà)).toEqual([promised, promised]);
  });

  it('announces each new deliverer of an agency when they set out', async () => {
    const id = place();
    await give(id, { type: 'agency', agencyId: 1 });
    const { id: jobId, room_id } = city.tables.jobs.get(city.tables.orders.get(id)!.delivery_order_id)!;
    const job = () => city.tree.get<RealtimeDeliveryOrder>(`transaction/delivery_orders/${jobId}`)!;
    for (const [one, email] of [
      [hung, 'worker'],
      [hà, 'neighbour1'],
    ] as const) {
      await city.signIn('agency');
      await send(jobId, one);
      await city.signIn(email);
      // The backend tells changes apart by the second.
      await new Promise((resolve) => setTimeout(resolve, 1000));
      // The second call repeats the step, and must not announce it again.
      for (const outcome of ['told', 'told']) {
        expect(await TestBed.inject(Steps).jobs.take(job(), 'processing')).toMatchObject({ outcome });
      }
    }
    const said = Object.values(city.tree.get<Record<string, ChatMessage>>(`chats/messages/${room_id}`)!);
    const setOut = said.filter(({ message }) => message === '배달을 시작 하였습니다');
    expect(setOut.map(({ user_id }) => user_id)).toEqual([hung, hà]);
  });

  const own: DeliveryChoice = { type: 'shop', workerId: hung };
  it('sends the push to the former deliverer although another phone wrote the change first', async () => {
    const id = place();
    await give(id, own);
    const order = await read(id);
    const orders = TestBed.inject(OrderService);
    const ask = orders.updateDelivery;
    // The answer takes so long that another phone already shows the change.
    vi.spyOn(orders, 'updateDelivery').mockImplementationOnce((...wish) =>
      ask(...wish).pipe(
        switchMap(async (answer) => {
          await TestBed.inject(Steps).assignments.catchUp(order);
          return answer;
        }),
      ),
    );
    const called = vi.spyOn(city.tables, 'push').mockClear();
    await TestBed.inject(DeliveryAssignment).updateDelivery(order, { type: 'shop', workerId: hà });
    const words = called.mock.calls.filter(([who]) => who === hung).map(([, { message }]) => message);
    expect(words).toEqual(['배달 담당에서 제외되었습니다']);
  });

  it('sends nobody off with an order that is cancelled in the same moment', async () => {
    const id = place();
    const orders = TestBed.inject(OrderService);
    const ask = orders.updateDelivery;
    const cancel = async () => TestBed.inject(Steps).orders.take(await read(id), 0);
    vi.spyOn(orders, 'updateDelivery').mockImplementationOnce((...wish) => ask(...wish).pipe(delayWhen(cancel)));
    const rung = vi.spyOn(city.tables, 'push').mockClear();
    await give(id, own);
    expect(rung.mock.calls.map(([, { message }]) => message)).not.toContain('배달할 주문이 있습니다');
  });

  it.each<[string, DeliveryChoice, (() => object) | undefined, string]>([
    ['gave it out since the choice was opened', own, undefined, ''],
    ['gives it out in the same moment', own, () => TestBed.inject(OrderService), 'updateDelivery'],
    ['gives it out a moment before', own, () => TestBed.inject(OrderService), 'getById'],
    [
      'takes it from an agency a moment before',
      { type: 'agency', agencyId: 1 },
      () => TestBed.inject(DeliveryOrderService),
      'getById',
    ],
  ])('leaves it with one deliverer when another phone %s', async (_, choice, crossing, request) => {
    const id = place();
    const [phone, other] = [await read(id), await read(id)];
    const there = createEnvironmentInjector([DeliveryAssignment, Steps, Turns], TestBed.inject(EnvironmentInjector));
    const last = () => TestBed.inject(DeliveryAssignment).updateDelivery(phone, { type: 'shop', workerId: hà });
    const rung = vi.spyOn(city.tables, 'push').mockClear();
    if (crossing) {
      const requests = crossing() as Record<string, (...wish: unknown[]) => Observable<unknown>>;
      const ask = requests[request];
      vi.spyOn(requests, request).mockImplementationOnce((...wish) =>
        ask(...wish).pipe(switchMap((answer) => last().then(() => answer))),
      );
    }
    expect(!!(await there.get(DeliveryAssignment).updateDelivery(other, choice))).toBe(!crossing);
    if (!crossing) await last();
    expect(told).not.toContain('failed');
    expect(rung.mock.calls.filter(([who]) => who === hà)).toHaveLength(1);

    const theirs = (worker: number) => [
      city.tree.read(`transaction/worker_orders/${worker}/${id}`) !== null,
      city.tree.read(`chats/users/${phone.room_id}/${worker}`) !== null,
      city.tree.get(`delivery/shop_workers/1/${worker}/order_count`) ?? 0,
    ];
    expect([theirs(hung), theirs(hà)]).toEqual([
      [false, false, 0],
      [true, true, 1],
    ]);
    expect(await read(id)).toMatchObject({ worker_id: hà, delivery_type: 'shop' });
    expect(city.tree.get('transaction/agency_delivery_orders/1')).toBeNull();
  });

  it('shows each new price of a ride, although a backend may give it no room', async () => {
    const id = place();
    const { orders } = city.tables;
    const change = orders.change.bind(orders);
    const roomless = vi.spyOn(orders, 'change').mockImplementation((order, fields) => {
      return change(order, { ...fields, delivery_room_id: '' });
    });
    const shown: unknown[] = [];
    for (const price of [20_000, 30_000]) {
      await give(id, { type: 'grab', price });
      shown.push((await read(id)).grab_price);
    }
    roomless.mockRestore();
    expect(shown).toEqual([20_000, 30_000]);
  });

  it('assigns and completes an order although no copy names its room', async () => {
    const id = place();
    for (const copy of [`orders/${id}`, `order_shops/1/${id}`, `order_users/process/${mina}/${id}`]) {
      city.tree.set(`transaction/${copy}/room_id`, null);
    }
    await give(id, { type: 'shop', workerId: hung });
    expect(city.tree.get(`transaction/worker_orders/${hung}/${id}/id`)).toBe(id);
    await give(id, { type: 'agency', agencyId: 1 });
    await city.signIn('agency');
    await send(city.tables.orders.get(id)!.delivery_order_id!, hà);
    await city.signIn('owner');
    for (const status of [4, 6] as const) {
      expect(await TestBed.inject(Steps).orders.take(await read(id), status)).toMatchObject({ outcome: 'told' });
    }
    expect(city.tree.get('transaction/worker_orders')).toBeNull();
    expect(told).not.toContain('failed');
  });

  it.each<[string, object, object, boolean]>([
    ['went to couriers while the choice was open', { live: 'lalamove', backend: 'lalamove' }, {}, false],
    ['came back from couriers, which its copy doesn’t tell', { live: 'grab', backend: 'app' }, {}, true],
    ['went to couriers here, which its copy doesn’t tell', { backend: 'grab' }, { shop_delivery_type: 'grab' }, true],
    ['may have gone to couriers, which the backend doesn’t say', { live: 'grab', backend: '' }, {}, true],
  ])('goes by what the backend says of an order that %s', async (_, changes, shown, isGiven) => {
    const id = place();
    const order = { ...(await read(id)), ...shown };
    const { live, backend } = changes as { live?: string; backend: string };
    if (live) city.tree.set(`transaction/orders/${id}/shop_delivery_type`, live);
    if (backend) city.tables.orders.change(city.tables.orders.get(id)!, { shop_delivery_type: backend as 'app' });
    else vi.spyOn(TestBed.inject(OrderService), 'getByIdSimple').mockReturnValue(throwError(() => 'No'));
    expect(!!(await TestBed.inject(DeliveryAssignment).updateDelivery(order, own))).toBe(isGiven);
    expect([told.includes('failed'), !!city.tables.orders.get(id)!.worker_id]).toEqual([false, isGiven]);
  });

  it('stays where it is while nobody can say whether it went to a courier', async () => {
    const id = place();
    const order = await read(id);
    city.tree.set(`transaction/orders/${id}/shop_delivery_type`, 'grab');
    vi.spyOn(TestBed.inject(OrderService), 'getByIdSimple').mockReturnValue(throwError(() => noAnswer));
    expect(await TestBed.inject(DeliveryAssignment).updateDelivery(order, own)).toBeUndefined();
    expect(city.tables.orders.get(id)!.worker_id).toBeNull();
  });

  const changeTo = (id: number, shop_delivery_type: string) => () =>
    firstValueFrom(
      TestBed.inject(OrderService).changeShopDeliveryType(id, { order: { shop_delivery_type, ship_price: 0 } }),
    );

  it('leaves the order to the courier whom another phone calls during the assignment', async () => {
    const id = place();
    const orders = TestBed.inject(OrderService);
    const ask = orders.updateDelivery;
    vi.spyOn(orders, 'updateDelivery').mockImplementationOnce((...wish) =>
      defer(changeTo(id, 'grab')).pipe(switchMap(() => ask(...wish))),
    );
    expect(await give(id, own)).toBeTruthy();
    await vi.waitFor(() => expect(city.tree.get(`transaction/worker_orders/${hung}`)).toBeNull());
    expect(city.tables.orders.get(id)).toMatchObject({ shop_delivery_type: 'grab', worker_id: null });
  });

  it.each(['two phones send the same next one', 'the answer to its phone’s write gets lost'])(
    'tells whoever is replaced once, although %s',
    async (what) => {
      const id = place();
      await give(id, own);
      const phones = [await read(id), ...(what.startsWith('two') ? [await read(id)] : [])];
      const database = TestBed.inject(RealtimeDatabase);
      const write = database.update.bind(database);
      if (phones.length === 1) {
        // The repeated update is refused, as the first one has arrived.
        vi.spyOn(database, 'update').mockImplementationOnce(async (changes) => {
          await write(changes);
          throw new Error('permission denied');
        });
      }
      const rung = vi.spyOn(city.tables, 'push').mockClear();
      for (const order of phones) {
        await TestBed.inject(DeliveryAssignment).updateDelivery(order, { type: 'shop', workerId: hà });
      }
      expect(rung.mock.calls.filter(([who]) => who === hung)).toHaveLength(1);
    },
  );

  it('is done although the backend has no words for it', async () => {
    const orders = TestBed.inject(OrderService);
    const ask = orders.updateDelivery;
    vi.spyOn(orders, 'updateDelivery').mockImplementationOnce((...wish) =>
      ask(...wish).pipe(map(({ order_message: _, ...answer }) => answer as Assigned)),
    );
    expect(await give(place(), { type: '' })).toBe('');
  });

  it('goes on with other orders while the answer to one takes its time', async () => {
    const [late, next] = [place(), place()];
    vi.spyOn(TestBed.inject(OrderService), 'updateDelivery').mockReturnValueOnce(NEVER);
    void give(late, own);
    await vi.waitFor(() => expect(TestBed.inject(OrderService).updateDelivery).toHaveBeenCalledOnce());
    expect(await give(next, own)).toBeTruthy();
  });

  it('gives an order out once when somebody taps again before the answer', async () => {
    const id = place();
    const order = await read(id);
    const asked = vi.spyOn(TestBed.inject(OrderService), 'updateDelivery');
    const taps = [1, 2].map(() => TestBed.inject(DeliveryAssignment).updateDelivery(order, own));
    // Both hear of it: they may have been in two sheets, of which the first was closed meanwhile.
    const [first, second] = await Promise.all(taps);
    expect([!!first, second]).toEqual([true, first]);
    // After all that has begun before.
    await give(id, { type: '' });
    expect(asked.mock.calls.map(([, { delivery_type }]) => delivery_type)).toEqual(['shop', '']);
  });

  it('gives an order out again that was taken back before the first answer', async () => {
    const id = place();
    const order = await read(id);
    const orders = TestBed.inject(OrderService);
    const ask = orders.updateDelivery;
    const line = new Subject<void>();
    const asked = vi
      .spyOn(orders, 'updateDelivery')
      .mockImplementationOnce((...wish) => line.pipe(switchMap(() => ask(...wish))));
    const choose = (choice: DeliveryChoice) => TestBed.inject(DeliveryAssignment).updateDelivery(order, choice);
    void choose(own);
    await vi.waitFor(() => expect(asked).toHaveBeenCalled());
    void choose({ type: '' });
    const last = choose(own);
    line.next();
    expect(await last).toBeTruthy();
    expect(city.tables.orders.get(id)!.worker_id).toBe(hung);
  });

  type Phone = Record<'toGrab' | 'toShop' | 'give', () => Promise<unknown>>;
  const lost = () => firstValueFrom(throwError(() => noAnswer));
  it.each<[string, goes: (phone: Phone) => Promise<unknown>, partner: string, bringer: number | null]>([
    ['sends somebody', ({ give, toGrab }) => give().then(toGrab).then(lost), 'grab', null],
    ['takes it back and sends somebody', ({ give, toGrab, toShop }) => toGrab().then(toShop).then(give), 'app', hung],
  ])('has one deliverer when, on its way to a courier, another phone %s', async (_, goes, partner, bringer) => {
    const id = place();
    const phone = { toGrab: changeTo(id, 'grab'), toShop: changeTo(id, 'app'), give: () => give(id, own) };
    const rung = vi.spyOn(city.tables, 'push').mockClear();
    await TestBed.inject(DeliveryAssignment)
      .release(await read(id), () => goes(phone))
      .catch(() => undefined);
    const heard = () => rung.mock.calls.filter(([who]) => who === hung).map(([, { message }]) => message);
    const due = ['배달할 주문이 있습니다', ...(bringer ? [] : ['배달 담당에서 제외되었습니다'])];
    await vi.waitFor(() => expect(heard()).toEqual(due));
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(city.tables.orders.get(id)).toMatchObject({ shop_delivery_type: partner, worker_id: bringer });
  });

  it('calls no courier when another phone has taken the order back', async () => {
    const order = await read(place());
    const goes = vi.fn();
    expect(await TestBed.inject(DeliveryAssignment).release(order, goes, 'lalamove')).toBeUndefined();
    expect([goes.mock.calls, told]).toEqual([[], ['그동안 다른 사람도 같은 항목을 변경했습니다']]);
  });

  it('tells of a lost line, and a second try puts everything right', async () => {
    const id = place();
    await give(id, { type: 'shop', workerId: hung });
    const order = await read(id);
    const database = TestBed.inject(RealtimeDatabase);
    vi.spyOn(database, 'update').mockRejectedValueOnce(new Error('disconnect'));
    const assignment = TestBed.inject(DeliveryAssignment);
    told.length = 0;
    expect(await assignment.updateDelivery(order, { type: 'shop', workerId: hà })).toBeUndefined();
    await vi.waitFor(() => expect(told.toSorted()).toEqual(['failed', 'uncovered']));

    expect(await give(id, { type: 'shop', workerId: hà })).toBeTruthy();
    const count = (worker: number) => city.tree.get(`delivery/shop_workers/1/${worker}/order_count`);
    expect([count(hung), count(hà)]).toEqual([0, 1]);
    expect(city.tree.get(`transaction/worker_orders/${hung}`)).toBeNull();
  });

  it.each([1, 2, 3])('counts right after any order of assignments and ends (%i)', async (seed) => {
    const random = dice(seed);
    const pick = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)]!;
    type Held = { shop: number; type: string; worker: number | null };
    const open = new Map<number, Held>();
    const log: string[] = [];
    for (const shop of [1, 1, 2]) open.set(place(shop), { shop, type: '', worker: null });
    for (let i = 0; i < 25 && open.size; i++) {
      const [id, held] = pick([...open]);
      const act = pick(['shop', 'shop', 'agency', 'send', 'send', 'take back', ...(i > 12 ? ['end'] : [])]);
      const worker = pick([hung, hà]);
      log.push(`${act} ${id} ${worker}`);
      if (act === 'shop') {
        await give(id, { type: 'shop', workerId: worker });
        Object.assign(held, { type: 'shop', worker });
      } else if (act === 'agency') {
        await give(id, { type: 'agency', agencyId: 1 });
        Object.assign(held, { type: 'agency', worker: null });
      } else if (act === 'take back') {
        await give(id, { type: '' });
        Object.assign(held, { type: '', worker: null });
      } else if (act === 'send' && held.type === 'agency') {
        const chosen = pick([worker, worker, '' as const]);
        await city.signIn('agency');
        await send(city.tables.orders.get(id)!.delivery_order_id!, chosen);
        await city.signIn('owner');
        held.worker = chosen || null;
      } else if (act === 'end') {
        const status: OrderStatus = pick([0, 6]);
        const order = await read(id);
        const answer = await firstValueFrom(TestBed.inject(OrderService).orderChangeStatusV2(order, status, {}));
        await TestBed.inject(OrderRealtimeService).updateOrderStatus({ ...order, status }, answer.order_message);
        open.delete(id);
      }
      const carriedBy = (one: number) => [...open].filter(([, { worker: theirs }]) => theirs === one);
      const ids = (path: string) => Object.keys(city.tree.get<object>(path) ?? {}).map(Number);
      for (const one of [hung, hà]) {
        expect(ids(`transaction/worker_orders/${one}`), log.join('\n')).toEqual(carriedBy(one).map(([order]) => order));
        for (const shop of shops) {
          const own = carriedBy(one).filter(([, order]) => order.shop === shop && order.type === 'shop');
          const count = city.tree.get(`delivery/shop_workers/${shop}/${one}/order_count`) ?? 0;
          expect(count, log.join('\n')).toBe(own.length);
        }
      }
      for (const { id: order, room_id } of city.tables.orders.all()) {
        const there = ids(`chats/users/${room_id}`).filter((one) => one === hung || one === hà);
        const theirs = open.get(order)?.worker;
        if (there.length || theirs) expect(there, log.join('\n')).toEqual([theirs]);
      }
    }
  });
});

/** Records by their path, as text: deep enough to tell them apart. */
function nodes(tree: unknown, path = ''): Map<string, string> {
  const depth = path.split('/').length;
  const isRecord = /^(chats\/rooms|transaction\/(orders|delivery_orders))\/[^/]+$/.test(path);
  if (typeof tree !== 'object' || !tree) return new Map(path ? [[path, JSON.stringify(tree)]] : []);
  if (isRecord || (depth === 4 && !path.includes('order_users')) || depth === 5) {
    return new Map([[path, JSON.stringify(tree)]]);
  }
  return new Map(Object.entries(tree).flatMap(([key, value]) => [...nodes(value, path ? `${path}/${key}` : key)]));
}

function dice(seed: number): () => number {
  let state = seed * 7919;
  return () => (state = (state * 48271) % 2147483647) / 2147483647;
}
