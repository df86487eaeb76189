import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Observable, delay, delayWhen, firstValueFrom, switchMap, tap, throwError } from 'rxjs';

import { noAnswer, notSignedIn } from '@/core/records/common';
import { OrderStatus } from '@/core/records/order-status';
import { StorageService } from '@/core/storage/storage-service';
import { Assigned, OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { lunchtime } from '../../../sandbox/running-orders';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { OrderCalls } from './order-calls';
import { OrderMirror } from './order-mirror';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './realtime-paths';
import { RealtimeOrder } from './records';
import { Steps } from './steps';
import { Turns } from './turns';

const [id, customer, hung, agency, hà] = [48201, 1, 5, 6, 8];
const [off, sent] = ['배달 담당에서 제외되었습니다', '배달할 주문이 있습니다'];

describe('a call about an order', () => {
  let city: LiveCity;
  let store: MemoryStore;
  const heard: string[] = [];

  /** Hùng is on his way with the order, and the owner holds the phone. */
  beforeEach(async () => {
    city = await openLiveCity();
    const workers = [hung, hà, agency].map((user_id) => ({ user_id, is_approve: true }));
    city.city.shops.change(city.city.shops.get(1)!, { workers });
    lunchtime(city.city, city);
    heard.length = 0;
    vi.spyOn(city.tables, 'push').mockImplementation((who, { message }) => void heard.push(`${who} ${message}`));
    store = await city.startPhone();
    await city.signIn('owner');
  });
  afterEach(async () => {
    vi.restoreAllMocks();
    await city.close();
  });

  const order = () => structuredClone(city.tree.get<RealtimeOrder>(`transaction/orders/${id}`)!);
  const cancel = () => TestBed.inject(Steps).orders.take(order(), 0);
  const give = (type: string, whom: object = {}) =>
    TestBed.inject(Steps).assignments.take(order(), { type, ...whom }, { room: TestBed.inject(Rs).getRoomId() });
  const finish = () => TestBed.inject(Steps).finish();
  const notes = async () => (await store.keys()).filter((key) => /_to:|_call:/.test(key));
  const lose = (request: 'changeStatusNotification' | 'updateDeliveryNotification') =>
    vi.spyOn(TestBed.inject(OrderService), request).mockReturnValueOnce(throwError(() => noAnswer));

  /** Another phone of the same shop. */
  const otherPhone = () => {
    const turns = { take: (_: string, work: () => Promise<unknown>) => work() };
    return createEnvironmentInjector(
      [
        { provide: KeyValueStore, useValue: new MemoryStore() },
        { provide: Turns, useValue: turns },
        ...[StorageService, OrderCalls, OrderMirror, Steps],
      ],
      TestBed.inject(EnvironmentInjector),
    );
  };

  async function changeTo(person: string): Promise<void> {
    await TestBed.inject(Auth).logoutStorage();
    await city.signIn(person);
  }

  it.each<[when: string, act: () => Promise<unknown>]>([
    ['the line is back', finish],
    [
      'the app is open again',
      async () => {
        await city.startPhone([], store);
        await city.openAgain();
        await finish();
      },
    ],
    [
      'its owner is signed in again',
      async () => {
        await changeTo('customer');
        await finish();
        expect(heard).toEqual([]);
        await changeTo('owner');
        await finish();
      },
    ],
    [
      'its owner is back, who signed out amid the second try',
      async () => {
        const orders = TestBed.inject(OrderService);
        const read = orders.getById;
        const leave = () => changeTo('customer');
        vi.spyOn(orders, 'getById').mockImplementationOnce((...which) => read(...which).pipe(delayWhen(leave)));
        await expect(finish()).rejects.toThrow();
        expect(heard).toEqual([]);
        await changeTo('owner');
        await finish();
      },
    ],
    [
      'its owner is back, whose sign-in had expired',
      async () => {
        vi.spyOn(TestBed.inject(OrderService), 'getById').mockReturnValueOnce(throwError(() => notSignedIn));
        await expect(finish()).rejects.toBe(notSignedIn);
        await finish();
      },
    ],
  ])('reaches customer and deliverer of a cancelled order when %s', async (_, act) => {
    lose('changeStatusNotification');
    await cancel();
    await soon(async () => expect(await notes()).toHaveLength(1));
    await act();
    expect(heard.map((words) => words.split(' ')[0]).sort()).toEqual([customer, hung].map(String));
    expect(await notes()).toEqual([]);
  });

  it.each<[string, OrderStatus, OrderStatus]>([
    ['is refused', 0, 5],
    ['arrives late', 5, 6],
  ])('reaches both, although a later tap %s', async (end, first, second) => {
    const orders = TestBed.inject(OrderService);
    const ask = orders.orderChangeStatusV2;
    const sent = vi
      .spyOn(orders, 'orderChangeStatusV2')
      .mockImplementation((...wish) => ask(...wish).pipe(switchMap(() => throwError(() => noAnswer))));
    const take = (to: OrderStatus) => TestBed.inject(Steps).orders.take(order(), to);
    await expect(take(first)).rejects.toBe(noAnswer);
    if (end === 'is refused') sent.mockRestore();
    else sent.mockReturnValue(throwError(() => noAnswer));
    await expect(take(second)).rejects.toEqual(expect.any(String));
    sent.mockRestore();
    await finish();
    await soon(() => expect(heard).toHaveLength(2));
    if (end === 'is refused') return;
    await firstValueFrom(orders.orderChangeStatusV2(order(), second, {}));
    await soon(() => expect(order().status).toBe(second));
  });

  it('is on the device from the moment in which its step isn’t any more', async () => {
    const moments: number[] = [];
    const remove = store.remove.bind(store);
    vi.spyOn(store, 'remove').mockImplementation(async (keys) => {
      await remove(keys);
      if (!heard.length) moments.push((await notes()).length);
    });
    await cancel();
    await soon(() => expect(heard).toHaveLength(2));
    expect(moments).toEqual([1]);
  });

  const hours = 3600_000;
  it.each<[when: string, then: () => Promise<unknown>, due: string[], later?: number]>([
    ['is still with the next', async () => {}, [`${hung} ${off}`, `${hà} ${sent}`]],
    ['is with nobody', () => give(''), [`${hung} ${off}`]],
    ['is with the first again', () => give('shop', { workerId: hung }), []],
    ['is cancelled', cancel, []],
    ['was to be delivered hours ago', async () => {}, [], 4 * hours],
  ])('tells deliverers late only what still holds, when the order %s', async (_, then, due, later = 0) => {
    lose('updateDeliveryNotification');
    await give('shop', { workerId: hà });
    await then();
    await soon(async () => expect(await notes()).toHaveLength(1));
    heard.length = 0;
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + later);
    await finish();
    expect(heard).toEqual(due);
    expect(await notes()).toEqual([]);
  });

  it('tells a deliverer who is off, although the shop chose again before it could', async () => {
    const database = TestBed.inject(RealtimeDatabase);
    const write = database.update.bind(database);
    vi.spyOn(database, 'update').mockImplementationOnce(async (changes) => {
      await write(changes);
      throw new Error('disconnect');
    });
    expect(await give('shop', { workerId: hà })).toMatchObject({ outcome: 'untold' });
    await give('');
    await finish();
    expect(heard).toContain(`${hung} ${off}`);
    expect(await notes()).toEqual([]);
  });

  it('is made although an older version has noted it', async () => {
    await give('shop', { workerId: hà });
    heard.length = 0;
    await store.write(`tovelo:deliverer_call:3:${id}:${hung}`, { id, told: { before_worker_id: hung } });
    await finish();
    expect(heard).toEqual([`${hung} ${off}`, `${hà} ${sent}`]);
  });

  it('goes to an agency once, although its shop taps again after lost answers', async () => {
    const orders = TestBed.inject(OrderService);
    const ask = orders.updateDelivery;
    const lost = vi
      .spyOn(orders, 'updateDelivery')
      .mockImplementation((...wish) => ask(...wish).pipe(switchMap(() => throwError(() => noAnswer))));
    await expect(give('agency', { agencyId: 1 })).rejects.toBe(noAnswer);
    lost.mockRestore();
    expect(await give('agency', { agencyId: 1 })).toMatchObject({ outcome: 'told' });
    expect(heard).toEqual([`${hung} ${off}`, `${agency} 새 배달 요청이 있습니다`]);
  });

  it('is made once, although its caller signs out before the answer', async () => {
    const orders = TestBed.inject(OrderService);
    const ask = orders.changeStatusNotification;
    const leave = () => changeTo('customer');
    vi.spyOn(orders, 'changeStatusNotification').mockImplementationOnce((one) => ask(one).pipe(delayWhen(leave)));
    await cancel();
    await soon(async () => expect([heard.length, await notes()]).toEqual([2, []]));
  });

  it.each(['first', 'second'])(
    'reaches deliverers once, although the owner signs out amid the %s try',
    async (when) => {
      const orders = TestBed.inject(OrderService);
      if (when === 'second') {
        const send = orders.updateDelivery;
        const lost = vi
          .spyOn(orders, 'updateDelivery')
          .mockImplementation((...wish) => send(...wish).pipe(switchMap(() => throwError(() => noAnswer))));
        await expect(give('shop', { workerId: hà })).rejects.toBe(noAnswer);
        lost.mockRestore();
      }
      const ask = orders.updateDeliveryNotification;
      const leave = () => changeTo('customer');
      vi.spyOn(orders, 'updateDeliveryNotification').mockImplementationOnce((...wish) =>
        ask(...wish).pipe(delayWhen(leave)),
      );
      await (when === 'first' ? give('shop', { workerId: hà }) : finish());
      expect([heard, await notes()]).toEqual([[`${hung} ${off}`, `${hà} ${sent}`], []]);
    },
  );

  it('is made late although the backend’s first answer about the order is empty', async () => {
    lose('changeStatusNotification');
    await TestBed.inject(Steps).orders.take(order(), 5);
    await soon(async () => expect(await notes()).toHaveLength(1));
    vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response(''));
    await expect(finish()).rejects.toBe(noAnswer);
    await finish();
    expect(heard).not.toEqual([]);
  });

  it('is made once, although what is left is finished in between', async () => {
    const calls = TestBed.inject(OrderCalls);
    const call = { id, status: order().status };
    const isNoted = await calls.note(call);
    await calls.finish();
    const made = [...heard];
    await calls.send(call, undefined, isNoted);
    expect(made).not.toEqual([]);
    expect(heard).toEqual(made);
  });

  it('is left to the other phone of a shop, which has chosen another deliverer in the same second', async () => {
    const orders = TestBed.inject(OrderService);
    const choose = orders.updateDelivery;
    const database = TestBed.inject(RealtimeDatabase);
    const write = database.update.bind(database);
    let second: Promise<unknown> | undefined;
    vi.spyOn(database, 'update').mockImplementationOnce(async (changes) => {
      // The other choice reaches the backend before this write, and its answer comes after that.
      await new Promise<void>((chosen) => {
        const late = (answer: Observable<Assigned>) =>
          answer.pipe(
            tap(() => chosen()),
            delay(400),
          );
        vi.spyOn(orders, 'updateDelivery').mockImplementationOnce((...wish) => late(choose(...wish)));
        const room = TestBed.inject(Rs).getRoomId();
        second = otherPhone().get(Steps).assignments.take(order(), { type: 'shop', workerId: agency }, { room });
      });
      return write(changes);
    });
    await give('shop', { workerId: hà });
    await second;
    expect(heard).toEqual([`${hung} ${off}`, `${agency} ${sent}`]);
  });

  it('reaches a deliverer who is chosen again, although another phone has chosen since the first try', async () => {
    vi.spyOn(TestBed.inject(RealtimeDatabase), 'update').mockRejectedValueOnce(new Error('disconnect'));
    expect(await give('shop', { workerId: hà })).toMatchObject({ outcome: 'untold' });
    const room = TestBed.inject(Rs).getRoomId();
    await otherPhone().get(Steps).assignments.take(order(), { type: 'shop', workerId: agency }, { room });
    heard.length = 0;
    expect(await give('shop', { workerId: hà })).toMatchObject({ outcome: 'told' });
    expect(heard).toContain(`${hà} ${sent}`);
  });
});
