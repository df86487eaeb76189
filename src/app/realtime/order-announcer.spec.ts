import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject, delayWhen, firstValueFrom, map, of, switchMap, throwError } from 'rxjs';

import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { pause } from '@/core/pause';
import { noAnswer } from '@/core/records/common';
import { CourierOrder } from '@/core/records/courier';
import { OrderStatus } from '@/core/records/order-status';
import { OrderService } from '@/core/transactions/order-service';
import { QuestionService } from '@/core/transactions/question-service';
import { Auth } from '@/core/user/auth';
import { MemoryStore } from '@/platform/key-value-store';

import { sleeplessShop, wish } from '../../../sandbox/testing';
import { provideShell } from '../../testing/fake-shell';
import { openLine } from '../../testing/line';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { ConnectService } from './connect-service';
import { OrderAnnouncer } from './order-announcer';
import { OrderRealtimeService } from './order-realtime-service';
import { QuestionRealtimeService } from './question-realtime-service';
import { RealtimeDatabase } from './realtime-database';
import { ChatMessage, RealtimeQuestion } from './records';
import { Steps } from './steps';

describe('an order that the backend has accepted', () => {
  let city: LiveCity;
  let line: Awaited<ReturnType<typeof openLine>>;
  let store: MemoryStore;
  let calls: string[];

  beforeAll(async () => {
    city = await openLiveCity();
    sleeplessShop(city);
    line = await openLine(city.origin);
    environment.firebase.databaseURL = `${line.origin}?ns=tovelo`;
  });
  afterAll(async () => {
    await city.close();
    line.close();
  });
  beforeEach(async () => {
    city.clear();
    line.mend();
    const device = { platform: '', user_agent: '', app_version: '', disabled_push: false, created_at: '' };
    city.tables.devices.set('shop', { ...device, token: 'shop', user_id: 3 });
    calls = [];
    city.tables.deliver = (_token, push) => void calls.push(JSON.stringify(push));
    store = await city.startPhone();
    await city.signIn('customer');
  });

  const place = () => {
    const dish = city.city.products.all().find(({ shop_id, is_stock }) => shop_id === 1 && !is_stock)!;
    return firstValueFrom(TestBed.inject(OrderService).placeOrderV2(wish(dish.id)));
  };
  const startAgain = async (...providers: Provider[]) => {
    await city.startPhone(providers, store);
    await city.openAgain();
    TestBed.inject(OrderAnnouncer).init();
    TestBed.inject(LoginEventService).publishFirebaseLoginAfter();
  };
  const messages = (room = '') => Object.keys(city.tree.get<object>(`chats/messages/${room}`) ?? {});
  const remembered = async () => (await store.keys()).filter((key) => key.includes('placed_order'));

  it('reaches the shop, once however often it is announced', async () => {
    const { order, order_message } = await place();
    const announcer = TestBed.inject(OrderAnnouncer);
    expect(await Promise.all([1, 2].map(() => announcer.announce(order, order_message)))).toEqual([{}, {}]);
    expect(await announcer.announce(order, order_message)).toEqual({});
    await soon(() => expect(calls).toHaveLength(1));
    expect([messages(order.room_id).length, await remembered()]).toEqual([1, []]);
  });

  it('is left alone once its shop was called, although its customer signs out before the answer', async () => {
    const { order, order_message } = await place();
    const orders = TestBed.inject(OrderService);
    const call = orders.placeOrderNotificationV2;
    const leave = () => TestBed.inject(Auth).logoutStorage();
    vi.spyOn(orders, 'placeOrderNotificationV2').mockImplementationOnce((one) => call(one).pipe(delayWhen(leave)));
    await TestBed.inject(OrderAnnouncer).announce(order, order_message);
    expect([calls.length, await remembered()]).toEqual([1, []]);
  });

  it('reaches the shop at the next start when the line and the app went first', async () => {
    const { order, order_message } = await place();
    line.cut();
    void TestBed.inject(OrderAnnouncer).announce(order, order_message);
    await soon(async () => expect(await remembered()).toHaveLength(1));

    line.mend();
    await startAgain();
    await soon(() => expect(calls).toHaveLength(1));
    await soon(async () => expect(await remembered()).toEqual([]));
    expect([messages(order.room_id).length, calls.length]).toEqual([1, 1]);
  });

  it('reaches its shop although that has had another owner since it was placed', async () => {
    const { order, order_message } = await place();
    const shop = city.city.shops.get(1)!;
    city.city.shops.change(shop, { user_id: 4 });
    await Promise.resolve();
    const announced = await TestBed.inject(OrderAnnouncer).announce(order, order_message);
    const shown = city.tree.get(`transaction/order_shops/1/${order.id}`);
    const members = Object.keys(city.tree.get<object>(`chats/users/${order.room_id}`) ?? {});
    city.city.shops.change(shop, { user_id: 3 });
    expect([announced, shown, members]).toMatchObject([{}, { shop: { user_id: 4 } }, [`${order.user_id}`, '4']]);
  });

  it('reaches its shop although that has called a courier by then', async () => {
    const { order } = await place();
    const orders = TestBed.inject(OrderService);
    const ask = orders.getById;
    const ride = { id: 1, lalamove_status: 'ASSIGNING_DRIVER' } as CourierOrder;
    vi.spyOn(orders, 'getById').mockImplementation((...asked) =>
      ask(...asked).pipe(map((now) => ({ ...now, progress_lalamove_api_order: ride }))),
    );
    await TestBed.inject(OrderRealtimeService).bring(order);
    expect(city.tree.get(`transaction/order_shops/1/${order.id}`)).toMatchObject({ id: order.id });
  });

  it('is left alone when it was cancelled before the app came back', async () => {
    const { order, order_message } = await place();
    line.cut();
    void TestBed.inject(OrderAnnouncer).announce(order, order_message);
    await soon(async () => expect(await remembered()).toHaveLength(1));
    const [key] = await remembered();
    const [held] = (await store.read([key])) as object[];
    await store.write(key, { ...held, placedAt: Date.now() - 3600_000 });
    city.tables.orders.change(city.tables.orders.get(order.id)!, { status: 0 });

    line.mend();
    await startAgain();
    await soon(async () => expect(await remembered()).toEqual([]));
    expect([city.tree.get('transaction'), calls]).toEqual([null, []]);
  });

  const asked = { isPressed: false, role: '', isShown: false, meanwhile: 1 as OrderStatus };
  const over = { called: 0, left: 0, asked: 1 };
  it.each<[string, Partial<typeof asked>, typeof over & { status: number; shown: number | undefined }]>([
    ['“order” is pressed', { isPressed: true }, { ...over, status: 1, shown: 1, called: 1 }],
    [
      '“order” is pressed once it is cancelled',
      { isPressed: true, meanwhile: 0 },
      { ...over, status: 0, shown: undefined },
    ],
    ['“order” is pressed once it is confirmed', { isPressed: true, meanwhile: 2 }, { ...over, status: 2, shown: 2 }],
    ['“cancel” is pressed', { role: 'cancel' }, { ...over, status: 0, shown: undefined }],
    // The push to the shop says that it is cancelled.
    [
      '“cancel” is pressed, and its shop sees it',
      { role: 'cancel', isShown: true },
      { ...over, status: 0, shown: 0, called: 1 },
    ],
    ['it is put aside', { role: 'backdrop' }, { status: 1, shown: undefined, called: 0, left: 1, asked: 2 }],
    ['it is closed without a word', {}, { status: 1, shown: undefined, called: 0, left: 1, asked: 2 }],
  ])('is asked about when it is late, and goes to the shop only once it is wanted: %s', async (_, how, outcome) => {
    const { isPressed, role, isShown, meanwhile } = { ...asked, ...how };
    const { order, order_message } = await place();
    if (isShown) {
      const service = TestBed.inject(OrderService);
      vi.spyOn(service, 'placeOrderNotificationV2').mockReturnValueOnce(throwError(() => 'Server Error'));
      await TestBed.inject(OrderAnnouncer).announce(order, order_message);
    } else {
      line.cut();
      void TestBed.inject(OrderAnnouncer).announce(order, order_message);
    }
    await soon(async () => expect(await remembered()).toHaveLength(1));
    const [key] = await remembered();
    const [held] = (await store.read([key])) as object[];
    await store.write(key, { ...held, placedAt: Date.now() - 3600_000 });

    line.mend();
    const onDidDismiss = vi.fn(() => Promise.resolve({ role }));
    const confirm = (_header: string, agree: () => void) => {
      if (meanwhile !== 1) city.tables.orders.change(city.tables.orders.get(order.id)!, { status: meanwhile });
      if (isPressed) agree();
      return Promise.resolve({ onDidDismiss });
    };
    const resume = new Subject<void>();
    await startAgain(
      { provide: AlertService, useValue: { confirm, decide: confirm, text: (text: string) => text } },
      { provide: ToastService, useValue: { successTopToast: vi.fn() } },
      provideShell('android', resume),
    );
    await soon(() => expect(onDidDismiss).toHaveBeenCalledOnce());
    const now = async () => ({
      status: city.tables.orders.get(order.id)!.status,
      shown: city.tree.get(`transaction/orders/${order.id}/status`) ?? undefined,
      called: calls.length,
      left: (await remembered()).length,
      asked: onDidDismiss.mock.calls.length,
    });
    await soon(async () => expect(await now()).toEqual({ ...outcome, asked: 1 }));
    // A question that was put aside comes again only when the app returns to the front.
    TestBed.inject(LoginEventService).publishFirebaseLoginAfter();
    await pause(300);
    expect(await now()).toEqual({ ...outcome, asked: 1 });
    resume.next();
    await soon(async () => expect(await now()).toEqual(outcome));
  });

  it('is shown as cancelled, and calls nobody, when it was called off before it got there', async () => {
    const { order, order_message } = await place();
    await firstValueFrom(TestBed.inject(OrderService).orderChangeStatusV2(order, 0, {}));
    expect(await TestBed.inject(OrderAnnouncer).announce(order, order_message)).toEqual({});
    await soon(() => expect(city.tree.get(`transaction/orders/${order.id}/status`)).toBe(0));
    expect(calls).toEqual([]);
  });

  it('stays ended although a broken line has it written again', async () => {
    TestBed.inject(ConnectService).init();
    const { order, order_message } = await place();
    const lists = [`order_shops/1/${order.id}`, `order_users/process/${order.user_id}/${order.id}`];
    const write = city.tree.update.bind(city.tree);
    let times = 0;
    vi.spyOn(city.tree, 'update').mockImplementation((path, values, check) => {
      const isFirst = Object.keys(values).some((key) => key.endsWith(`transaction/orders/${order.id}`)) && !times++;
      write(path, values, check);
      if (!isFirst) return;
      // The answer is lost, and the shop is quicker than the line.
      line.cut();
      city.tables.orders.change(city.tables.orders.get(order.id)!, { status: 6 });
      write('transaction', { [`orders/${order.id}/status`]: 6, [lists[0]]: null, [lists[1]]: null });
      setTimeout(() => line.mend());
    });
    expect(await TestBed.inject(OrderAnnouncer).announce(order, order_message)).toEqual({});
    const left = lists.map((list) => city.tree.get(`transaction/${list}`));
    expect([times, city.tree.get(`transaction/orders/${order.id}/status`), ...left]).toEqual([2, 6, null, null]);
  });

  it('calls its shop as soon as the backend can, and says once that it couldn’t', async () => {
    const { order, order_message } = await place();
    const announcer = TestBed.inject(OrderAnnouncer);
    const networkToast = vi.spyOn(TestBed.inject(ToastService), 'networkToast').mockResolvedValue(undefined as never);
    const ask = fetch;
    let tried = 0;
    const asked = vi.spyOn(globalThis, 'fetch').mockImplementation((...request) => {
      if (!(request[0] as string).includes('place-order-notification')) return ask(...request);
      tried++;
      return Promise.resolve(Response.json({ message: 'Server Error' }, { status: 500 }));
    });
    expect(await announcer.announce(order, order_message)).toEqual({
      left: 'placeOrderNotificationV2',
      error: 'Server Error',
    });

    // Each time that the line is back it tries again; by itself it would take longer and longer.
    const connection = TestBed.inject(ConnectService);
    connection.init();
    announcer.init();
    for (let tries = 2; tries < 8; tries++) {
      await connection.firebaseReset();
      await soon(() => expect(tried).toBeGreaterThanOrEqual(tries));
    }
    asked.mockRestore();
    expect(networkToast).toHaveBeenCalledOnce();
    expect(await announcer.announce(order, order_message)).toEqual({});
    await soon(() => expect(calls).toHaveLength(1));
    expect(messages(order.room_id)).toHaveLength(1);
  });

  it('counts as received while its shop is still being called', async () => {
    const { order, order_message } = await place();
    const call = vi.spyOn(TestBed.inject(OrderService), 'placeOrderNotificationV2').mockReturnValueOnce(NEVER);
    vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true });
    const announced = TestBed.inject(OrderAnnouncer).announce(order, order_message);
    await soon(() => expect(call).toHaveBeenCalledOnce());
    vi.advanceTimersByTime(12_000);
    expect(await announced).toEqual({});
    vi.useRealTimers();
  });

  it('is brought whole by its shop when the customer was cut off', async () => {
    const { order, order_message } = await place();
    await city.signIn('owner');
    await TestBed.inject(Steps).orders.take(order, 2);
    const copies = [`order_shops/1/${order.id}`, `order_users/process/${order.user_id}/${order.id}`];
    const shown = () => copies.map((copy) => city.tree.get(`transaction/${copy}`));
    const whole = { id: order.id, room_id: order.room_id, status: 2, shop: { name: order.shop!.name } };
    expect(shown()).toMatchObject([whole, whole]);

    await city.signIn('customer');
    expect(await TestBed.inject(OrderAnnouncer).announce(order, order_message)).toEqual({});
    expect(shown()).toMatchObject([whole, whole]);
    const said = city.tree.get<Record<string, ChatMessage>>(`chats/messages/${order.room_id}`)!;
    expect(Object.values(said).map(({ trx_status }) => trx_status)).toEqual([2, 1]);
  });

  it('is called off by its shop when the customer was cut off', async () => {
    const { order } = await place();
    await city.signIn('owner');
    expect(await TestBed.inject(Steps).orders.take(order, 0)).toMatchObject({ outcome: 'told' });
    const { orders, ...lists } = city.tree.get<Record<string, Record<string, object>>>('transaction')!;
    expect([orders[order.id!], lists]).toMatchObject([{ status: 0 }, {}]);
    expect(messages(order.room_id)).toHaveLength(2);
  });

  it.each<[string, failed: ('unheard' | 'heard')[], isAnswered: boolean, expected: number]>([
    ['is rung after calls that failed', ['unheard', 'unheard'], false, 1],
    ['is rung three times at most when the answers are lost', ['heard', 'heard', 'heard', 'heard'], false, 3],
    ['isn’t rung once it has answered', [], true, 0],
  ])('a shop with a question %s', async (_, failed, isAnswered, expected) => {
    const questions = TestBed.inject(QuestionService);
    const live = TestBed.inject(QuestionRealtimeService);
    const question = await firstValueFrom(
      questions.placeQuestion({ shop_id: 1, comment: 'Spicy?', room_id: '-asked' }),
    );
    await expect(live.createQuestion(question, () => Promise.reject(new Error(noAnswer)))).rejects.toThrow();
    if (isAnswered) city.tree.set(`question/questions/${question.id}/reply_time`, 40);

    const ring = questions.placeQuestionNotification;
    const call = vi.spyOn(questions, 'placeQuestionNotification');
    for (const how of failed) {
      call.mockImplementationOnce((...asked) => {
        const heard = how === 'heard' ? ring(...asked) : of({ id: 0, shop_id: 0 });
        return heard.pipe(switchMap(() => throwError(() => noAnswer)));
      });
    }
    for (let tries = 0; tries < 5; tries++) await live.finishQuestions().catch(() => undefined);
    expect([calls.length, messages('-asked').length]).toEqual([expected, 1]);
  });

  it('brings a question to the shop although the app was closed on the way', async () => {
    const live = () => TestBed.inject(QuestionRealtimeService);
    const notes = async () => (await store.keys()).filter((key) => key.includes('placed_question'));
    const question = (await firstValueFrom(
      TestBed.inject(QuestionService).placeQuestion({ shop_id: 1, comment: 'Spicy?', room_id: '-asked' }),
    )) as RealtimeQuestion;

    vi.spyOn(TestBed.inject(RealtimeDatabase), 'update').mockRejectedValueOnce(new Error('refused'));
    await expect(live().createQuestion(question)).rejects.toThrow('refused');
    expect(await notes()).toHaveLength(1);

    line.cut();
    live()
      .createQuestion(question)
      .catch(() => {});
    await soon(async () => expect(await notes()).toHaveLength(1));
    line.mend();
    await startAgain();
    const shown = () => city.tree.get(`question/question_shops/1/${question.id}/status`);
    await soon(async () => expect([shown(), calls.length, await notes()]).toEqual([1, 1, []]));
    expect(messages('-asked')).toHaveLength(1);
  });
});
