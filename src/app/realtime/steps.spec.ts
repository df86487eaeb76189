import { TestBed } from '@angular/core/testing';
import { Observable, defer, of, switchMap, throwError } from 'rxjs';

import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { noAnswer } from '@/core/records/common';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { OrderService } from '@/core/transactions/order-service';
import { QuestionService } from '@/core/transactions/question-service';

import { lunchtime } from '../../../sandbox/running-orders';
import { openLine } from '../../testing/line';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { OrderAnnouncer } from './order-announcer';
import { RealtimeDatabase } from './realtime-database';
import { ChatMessage, RealtimeDeliveryOrder, RealtimeOrder, RealtimeQuestion } from './records';
import { Steps, Taken } from './steps';

/** A running order, job or question, the person who ends it, and what everybody then sees. */
interface Kind {
  person: string;
  take: (steps: Steps) => Promise<Taken<unknown>>;
  /** The request that asks the backend. */
  request: () => [service: object, name: string];
  room: string;
  words: RegExp;
  lists: string[];
}

describe('a step', () => {
  let city: LiveCity;
  let line: Awaited<ReturnType<typeof openLine>>;

  beforeEach(async () => {
    city = await openLiveCity();
    line = await openLine(city.origin);
    environment.firebase.databaseURL = `${line.origin}?ns=tovelo`;
    lunchtime(city.city, city);
    city.tables.jobs.change(city.tables.jobs.get(301)!, { status: 'reception' });
  });
  afterEach(async () => {
    await city.close();
    line.close();
  });

  const job = () => city.tree.get<RealtimeDeliveryOrder>('transaction/delivery_orders/301')!;
  const kinds: Record<'order' | 'job' | 'withdrawal' | 'question', Kind> = {
    order: {
      person: 'worker',
      take: ({ orders }) => orders.take(city.tree.get<RealtimeOrder>('transaction/orders/48201')!, 6),
      request: () => [TestBed.inject(OrderService), 'orderChangeStatusV2'],
      room: 'room-way',
      words: /^주문이 완료되었습니다/,
      lists: [
        'transaction/order_shops/1/48201',
        'transaction/order_users/process/1/48201',
        'transaction/worker_orders/5/48201',
      ],
    },
    job: {
      person: 'agency',
      take: ({ jobs }) => jobs.take(job(), 'completed'),
      request: () => [TestBed.inject(DeliveryOrderService), 'changeStatus'],
      room: 'room-agency',
      words: /^배달을 완료 하였습니다/,
      lists: ['transaction/agency_delivery_orders/1/301', 'transaction/shop_delivery_orders/1/301'],
    },
    withdrawal: {
      person: 'owner',
      take: ({ jobs }) => jobs.take(job(), 'canceled'),
      request: () => [TestBed.inject(DeliveryOrderService), 'changeStatus'],
      room: 'room-agency',
      words: /^배달 요청을 취소하였습니다/,
      lists: ['transaction/agency_delivery_orders/1/301', 'transaction/shop_delivery_orders/1/301'],
    },
    question: {
      person: 'owner',
      take: ({ questions }) => {
        const [question] = Object.values(city.tree.get<Record<string, RealtimeQuestion>>('question/questions')!);
        return questions.take(question, 2);
      },
      request: () => [TestBed.inject(QuestionService), 'questionChangeStatus'],
      room: 'room-question',
      words: /^문의를 종료하겠습니다/,
      lists: ['question/question_shops/1', 'question/question_users/process/1'],
    },
  };

  const said = ({ room, words }: Kind) =>
    Object.values(city.tree.get<Record<string, ChatMessage>>(`chats/messages/${room}`)!).filter(({ message }) =>
      words.test(message),
    ).length;
  /** How often everybody was told, and the lists that still hold it. */
  const seen = (kind: Kind) => [said(kind), kind.lists.filter((list) => city.tree.read(list) !== null)];

  /** Whoever ends it is at their phone, on which something happens to the backend's answer. */
  async function begin(kind: Kind, answered: (answer: unknown) => Observable<unknown>) {
    const store = await city.startPhone();
    await city.signIn(kind.person);
    const [service, request] = kind.request();
    const requests = service as Record<string, (...wish: unknown[]) => Observable<unknown>>;
    const ask = requests[request];
    vi.spyOn(requests, request).mockImplementation((...wish) => defer(() => ask(...wish)).pipe(switchMap(answered)));
    return store;
  }

  it.each([
    ['order', 1],
    ['order', 3],
    ['job', 1],
    ['withdrawal', 3],
  ] as const)('counts once although its answer is lost: %s, %i times', async (name, times) => {
    const kind = kinds[name];
    let lost = 0;
    await begin(kind, (answer) => (lost < times ? throwError(() => (lost++, noAnswer)) : of(answer)));
    const steps = TestBed.inject(Steps);
    const outcome = kind.take(steps).then(
      (taken) => taken.outcome,
      (reason: unknown) => reason,
    );
    await soon(() => expect(lost).toBe(1));
    // Meanwhile `finish` runs, too, as after a reconnect.
    const finished = steps.finish();
    expect(await outcome).toBe(times < 3 ? 'told' : noAnswer);
    await finished;
    await steps.finish();
    expect(seen(kind)).toEqual([1, []]);
  });

  const order = () => city.tree.get<RealtimeOrder>('transaction/orders/48201')!;

  it('calls the customer once, although its deliverer taps again while it is being finished', async () => {
    let lost = 0;
    await begin(kinds.order, (answer) => (lost < 3 ? throwError(() => (lost++, noAnswer)) : of(answer)));
    const called = vi.spyOn(TestBed.inject(OrderService), 'changeStatusNotification');
    const steps = TestBed.inject(Steps);
    const shown = order();
    await expect(steps.orders.take(shown, 6)).rejects.toBe(noAnswer);
    const finished = steps.finish();
    // The card still offers the step: it is tapped again.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(await steps.orders.take(shown, 6)).toMatchObject({ outcome: 'told' });
    await finished;
    await steps.finish();
    expect(called).toHaveBeenCalledTimes(1);
  });

  it('calls the customer although the deliverer may not read an order that is over', async () => {
    const { agency_id, order_id } = job();
    await city.startPhone();
    await city.signIn('agency');
    await TestBed.inject(Steps).sendings.take(job(), 5);
    await city.startPhone();
    await city.signIn('worker');
    const orders = TestBed.inject(OrderService);
    vi.spyOn(orders, 'getById').mockReturnValue(throwError(() => 'This action is unauthorized.'));
    const called = vi.spyOn(orders, 'changeStatusNotification');
    const shown = city.tree.get<RealtimeOrder>(`transaction/worker_orders/5/${order_id}`)!;
    expect(shown).toMatchObject({ agency_id });
    expect(await TestBed.inject(Steps).orders.take(shown, 6)).toMatchObject({ outcome: 'told' });
    await soon(() => expect(called).toHaveBeenCalledTimes(1));
  });

  it.each([
    ['one answer is lost', 1, 2, 60_000],
    ['no answer comes', 9, 3, 60_000],
    ['no answer comes, and the clock is set back', 9, 3, -3600_000],
  ])('calls the customer up to three times when %s', async (_, lost, asked, later) => {
    await city.startPhone();
    await city.signIn('owner');
    const called = vi.spyOn(TestBed.inject(OrderService), 'changeStatusNotification');
    for (let i = 0; i < lost; i++) called.mockReturnValueOnce(throwError(() => noAnswer));
    const steps = TestBed.inject(Steps);
    await steps.orders.take(order(), 0);
    for (let i = 0; i < 4; i++) await steps.finish().catch(() => undefined);
    expect(called).toHaveBeenCalledTimes(2);
    // The last try comes a minute later.
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + later);
    for (let i = 0; i < 2; i++) await steps.finish().catch(() => undefined);
    clock.mockRestore();
    expect(called).toHaveBeenCalledTimes(asked);
  });

  it.each(['owner', 'worker'])(
    'calls the customer once, although a list of the %s still offers the end',
    async (who) => {
      const store = await city.startPhone();
      await city.signIn(who);
      const remembered = order();
      const end = async () => {
        const called = vi.spyOn(TestBed.inject(OrderService), 'changeStatusNotification');
        const steps = TestBed.inject(Steps);
        const { outcome } = await steps.orders.take(structuredClone(remembered), 6);
        await steps.finish();
        return [outcome, called.mock.calls.length];
      };
      expect(await end()).toEqual(['told', 1]);
      await city.startPhone([], store);
      await city.openAgain();
      expect(await end()).toEqual(['told', 0]);
    },
  );

  it('calls the customer although another phone has shown the end before the deliverer’s could', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
    await begin(kinds.order, (answer) => {
      const gone = [...kinds.order.lists, 'chats/users/room-way/5', 'chats/activities/5/room-way'];
      city.tree.update('', {
        'transaction/orders/48201/status': 6,
        ...Object.fromEntries(gone.map((it) => [it, null])),
      });
      vi.setSystemTime(Date.now() + 6000);
      return of(answer);
    });
    const called = vi.spyOn(TestBed.inject(OrderService), 'changeStatusNotification');
    expect(await kinds.order.take(TestBed.inject(Steps))).toMatchObject({ outcome: 'told' });
    vi.useRealTimers();
    await soon(() => expect(called).toHaveBeenCalledTimes(1));
  });

  it('calls the customer although the app was closed as soon as the room had heard', async () => {
    const store = await begin(kinds.order, of);
    const database = TestBed.inject(RealtimeDatabase);
    const write = database.update.bind(database);
    vi.spyOn(database, 'update').mockImplementation(async (update) => {
      await write(update);
      // The update arrives, but its answer never does.
      if (Object.keys(update).some((path) => path.includes('chats/messages/'))) await new Promise(() => {});
    });
    void TestBed.inject(Steps).orders.take(order(), 5);
    const heard = () => Object.values(city.tree.get<Record<string, ChatMessage>>('chats/messages/room-way')!);
    await soon(() => expect(heard().some(({ trx_status }) => trx_status === 5)).toBe(true));

    await city.startPhone([], store);
    await city.openAgain();
    const called = vi.spyOn(TestBed.inject(OrderService), 'changeStatusNotification');
    await TestBed.inject(Steps).finish();
    expect(called).toHaveBeenCalledTimes(1);
  });

  it.each(['order', 'job', 'question'] as const)('is told although the app was closed before: %s', async (name) => {
    const kind = kinds[name];
    const store = await begin(kind, (answer) => {
      line.cut();
      return of(answer);
    });
    void kind.take(TestBed.inject(Steps));
    await soon(() => expect(seen(kind)).toEqual([0, kind.lists]));
    await new Promise((resolve) => setTimeout(resolve, 300));

    await city.startPhone([], store);
    line.mend();
    await city.openAgain();
    TestBed.inject(OrderAnnouncer).init();
    TestBed.inject(LoginEventService).publishFirebaseLoginAfter();
    await soon(() => expect(seen(kind)).toEqual([1, []]));
  });

  it('ends a question that its customer had ended, but was cut off before the shop could see it', async () => {
    const kind = kinds.question;
    await begin(kind, of);
    const [id] = Object.keys(city.tree.get<object>('question/questions')!);
    city.tables.questions.change(city.tables.questions.get(id)!, { status: 2 });
    await expect(kind.take(TestBed.inject(Steps))).rejects.toBeTruthy();
    await soon(() => expect(seen(kind)).toEqual([1, []]));
  });

  it('is told although the first answer about it is empty', async () => {
    const kind = kinds.question;
    let isLost = true;
    await begin(kind, (answer) => (isLost ? throwError(() => noAnswer) : of(answer)));
    await expect(kind.take(TestBed.inject(Steps))).rejects.toBe(noAnswer);
    isLost = false;
    vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('{}'));
    await expect(TestBed.inject(Steps).finish()).rejects.toBe(noAnswer);
    await TestBed.inject(Steps).finish();
    expect(said(kind)).toBe(1);
  });

  it('is told once the live database lets its person in, though the backend answers before', async () => {
    const kind = kinds.job;
    const store = await begin(kind, (answer) => {
      line.cut();
      return of(answer);
    });
    void kind.take(TestBed.inject(Steps));
    await soon(async () => expect((await store.keys()).join()).toContain('delivery_order_to'));
    await new Promise((resolve) => setTimeout(resolve, 300));

    await city.startPhone([], store);
    line.mend();
    const client = await TestBed.inject(RealtimeDatabase).open();
    await client.signOut();
    vi.spyOn(client, 'signedIn').mockResolvedValue();
    await expect(TestBed.inject(Steps).finish()).rejects.toThrow();
    await city.openAgain();
    await TestBed.inject(Steps).finish();
    expect(seen(kind)).toEqual([1, []]);
  });
});
