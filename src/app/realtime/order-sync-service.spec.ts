import { TestBed } from '@angular/core/testing';
import { Subject, firstValueFrom } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { ShopEventService } from '@/core/events/shop-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ShopService } from '@/core/market/shop-service';
import { User } from '@/core/records/user';
import { Auth } from '@/core/user/auth';

import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { ChatSyncService } from './chat-sync-service';
import { OrderSyncService } from './order-sync-service';

const day = 86_400_000;

describe('live lists', () => {
  let city: LiveCity;
  let lists: OrderSyncService;
  let events: LoginEventService;
  let user: User;
  const toast = vi.fn();

  beforeAll(async () => {
    city = await openLiveCity();
    // Mrs Ba runs shops 1 and 2, brings orders for others, and has an agency.
    const { people, shops, agencies } = city.city;
    people.change(people.get(3)!, { roles: [{ name: 'worker' }, { name: 'agency' }] });
    for (const shop of shops.of(3)) shops.change(shop, { user_id: shop.id > 2 ? 99 : 3 });
    shops.change(shops.get(2)!, { user_id: 3 });
    for (const agency of agencies.all()) agencies.change(agency, { owner_id: 3 });
  });
  afterAll(() => city.close());
  afterEach(() => vi.restoreAllMocks());
  beforeEach(async () => {
    city.clear();
    toast.mockClear();
    await start();
  });

  async function start(store?: Awaited<ReturnType<LiveCity['startPhone']>>) {
    const kept = await city.startPhone([{ provide: ToastService, useValue: { warningMiddleToast: toast } }], store);
    lists = TestBed.inject(OrderSyncService);
    events = TestBed.inject(LoginEventService);
    await lists.init();
    return kept;
  }
  const signIn = async () => {
    events.publishFirebaseLoginBefore();
    user = await city.signIn('owner');
    events.publishFirebaseLoginAfter();
    await soon(() => expect([lists.isOrderLoading(), lists.isQuestionLoading()]).toEqual([false, false]));
  };
  const ids = (rows: { id?: unknown }[]) => rows.map(({ id }) => Number(id)).join();
  const shown = () => ({
    customer: ids(lists.processedOrders()),
    completed: ids(lists.completedOrders()),
    owner: ids(lists.ownerOrders()),
    deliverer: ids(lists.workerOrders()),
    agency: ids(lists.agencyDeliveryOrders()),
    asked: ids(lists.processQuestions()),
    toAnswer: ids(lists.ownerQuestions()),
  });
  const nothing = { customer: '', completed: '', owner: '', deliverer: '', agency: '', asked: '', toAnswer: '' };

  const now = Date.now() - 2 * 3600_000;
  const old = now - 30 * day;
  const row = (status: number | string, more: object = {}) => ({ status, timestamp: now, ...more });

  function fill(): void {
    city.tree.update('', {
      'transaction/order_users/process/3': {
        9: row(5),
        10: row(1),
        100: row(3),
        11: row(0),
        12: row(6),
        13: row(3, { timestamp: old }),
        14: row(2, { timestamp: old, reservation_date: new Date(now).toISOString() }),
      },
      'transaction/order_users/complete/3': { 20: row(6, { timestamp: old }), 21: row(5) },
      'transaction/order_shops/1': { 30: row(1, { room_id: 'a' }), 31: row(6), 33: row(4) },
      'transaction/order_shops/2': { 32: row(2, { reservation_date: '2030-01-01' }), 34: row(1, { timestamp: old }) },
      'transaction/worker_orders/3': { 40: row(4, { shop: { user_id: 9 } }), 41: row(4, { shop: { user_id: 3 } }) },
      'transaction/agency_delivery_orders/1': {
        50: row('pending'),
        51: row('completed'),
        52: row('canceled'),
        53: row('processing'),
        54: row('pending', { timestamp: old }),
        55: row('pending', { timestamp: old, order: { reservation_date: new Date(now).toISOString() } }),
      },
      'question/question_users/process/3': { 60: row(1), 61: row(2) },
      'question/question_shops/2': { 70: row(1, { room_id: 'b' }), 71: row(0) },
    });
  }
  const all = {
    customer: '100,14,10,9',
    completed: '20',
    owner: '33,32,30',
    deliverer: '40',
    agency: '55,53,50',
    asked: '60',
    toAnswer: '70',
  };

  it('show what each role has to see, highest id first', async () => {
    fill();
    await signIn();
    await soon(() => expect(shown()).toEqual(all));
    expect([ids(lists.recepOrders()), ids(lists.proOrders()), ids(lists.rezOrders())]).toEqual(['30', '33', '32']);
    expect([lists.totalCount(), lists.getOrderCount(), lists.getQuestionCount()]).toEqual([13, 11, 2]);

    expect(['a', 'b', 'c'].map((room) => lists.valid(room))).toEqual([false, false, true]);
    expect(toast.mock.calls).toEqual([
      ['현재 진행중이 주문이 있습니다', '먼저 주문을 종료해주세요'],
      ['현재 진행중이 문의가 있습니다', '먼저 문의를 종료해주세요'],
    ]);

    expect(lists.isNewLabel()).toBe(false);
    city.tree.set('transaction/order_shops/2/35', row(1, { timestamp: Date.now() }));
    await soon(() => expect(lists.isNewLabel()).toBe(true));
    expect(ids(lists.recepOrders())).toBe('35,30');
  });

  it('hold the first of many that are open', async () => {
    const rows = Object.fromEntries(Array.from({ length: 70 }, (_, i) => [100 + i, row(1)]));
    const homes = [
      'transaction/order_users/process/3',
      'transaction/order_shops/2',
      'transaction/worker_orders/3',
      'transaction/agency_delivery_orders/1',
      'question/question_users/process/3',
      'question/question_shops/2',
    ];
    city.tree.update('', Object.fromEntries(homes.map((home) => [home, rows])));
    await signIn();
    const { processedOrders, ownerOrders, workerOrders, agencyDeliveryOrders, processQuestions, ownerQuestions } =
      lists;
    const open = [processedOrders, ownerOrders, workerOrders, agencyDeliveryOrders, processQuestions, ownerQuestions];
    await soon(() => expect(open.map((list) => list().at(-1)?.id)).toEqual(homes.map(() => '100')));
  });

  it('leave out what isn’t a record, and show one whose parts aren’t what they should be', async () => {
    fill();
    const parts = { ship: 7, items: 5, shop_name_locale_messages: { en: 5 }, status_options: [{ label: 7 }, 7] };
    const odd = row(1, { ...parts, comment: '!'.repeat(20_000), locale_items: Array(2000).fill({ qty: 1 }) });
    city.tree.update('transaction/order_shops/1', { 36: 5, 37: odd });
    await signIn();
    await soon(() => expect(shown()).toEqual({ ...all, owner: '37,33,32,30' }));
    const [{ ship, items, shop_name_locale_messages, status_options, comment, locale_items }] = lists.ownerOrders();
    expect([ship, items, shop_name_locale_messages, status_options]).toEqual([
      undefined,
      [],
      { en: '5' },
      [{ label: '7' }],
    ]);
    expect([comment?.length, locale_items?.length]).toEqual([10_000, 1000]);
  });

  it('are there at the next start before anybody has asked for them', async () => {
    const store = await start();
    fill();
    await signIn();
    await soon(() => expect(shown()).toEqual(all));
    await start(store);
    expect(shown()).toEqual(all);
  });

  it('are followed once each, however often people sign in, and not at all when they have left', async () => {
    fill();
    await signIn();
    await signIn();
    events.publishFirebaseLoginAfter();
    events.publishFirebaseLoginAfter();
    await soon(() => expect(shown()).toEqual(all));
    await soon(() =>
      expect(city.followed()).toEqual([
        '/question/question_shops/1',
        '/question/question_shops/2',
        '/question/question_users/process/3',
        '/transaction/agency_delivery_orders/1',
        '/transaction/agency_delivery_orders/2',
        '/transaction/order_shops/1',
        '/transaction/order_shops/2',
        '/transaction/order_users/complete/3',
        '/transaction/order_users/process/3',
        '/transaction/worker_orders/3',
      ]),
    );

    await events.publishLogoutBefore(user);
    expect([shown(), city.followed()]).toEqual([nothing, []]);
  });

  it('take in a new shop, and keep those of the agency', async () => {
    await signIn();
    const { shops } = city.city;
    const third = shops.change(
      shops.all().find(({ user_id }) => user_id !== 3)!,
      { user_id: 3 },
    );
    TestBed.inject(ShopEventService).publishShopAdded({});
    await soon(() => expect(city.followed()).toContain(`/transaction/order_shops/${third.id}`));
    fill();
    city.tree.set(`transaction/order_shops/${third.id}/36`, row(1));
    await soon(() => expect(shown()).toEqual({ ...all, owner: '36,33,32,30' }));
  });

  it('are still loading until the orders of a new shop are here, whatever the others send', async () => {
    fill();
    await signIn();
    await soon(() => expect(shown()).toEqual(all));
    const answer = new Subject<number[]>();
    vi.spyOn(TestBed.inject(ShopService), 'getMyshopIds').mockReturnValue(answer);
    TestBed.inject(ShopEventService).publishShopAdded({});
    await soon(() => expect(answer.observed).toBe(true));
    city.tree.set('transaction/order_shops/1/35', row(1));
    await soon(() => expect(ids(lists.ownerOrders())).toBe('35,33,32,30'));
    expect(lists.isOrderLoading()).toBe(true);

    answer.next([1, 2]);
    await soon(() => expect(lists.isOrderLoading()).toBe(false));
    expect(shown()).toEqual({ ...all, owner: '35,33,32,30' });
  });

  it('follow what somebody becomes while the app is open, from their first room on, and no longer is', async () => {
    const { people, shops } = city.city;
    const ba = people.get(3)!;
    const { roles } = ba;
    const hers = shops.of(3);
    const work = (isHers: boolean) => {
      people.change(ba, { roles: isHers ? roles : [] });
      for (const shop of hers) shops.change(shop, { user_id: isHers ? 3 : 99 });
    };
    const justOrders = { ...nothing, customer: all.customer, completed: all.completed, asked: all.asked };
    TestBed.inject(ChatSyncService).init();
    work(false);
    fill();
    await signIn();
    await soon(() => expect(shown()).toEqual(justOrders));

    work(true);
    city.tree.set('chats/activities/3/a', { last_message: '1 × Bún', last_updated_at: now });
    await soon(() => expect(shown()).toEqual(all));

    work(false);
    await firstValueFrom(TestBed.inject(Auth).myinfo());
    await soon(() => expect(shown()).toEqual(justOrders));
    expect(lists.isOrderLoading()).toBe(false);
    work(true);
  });

  it('take in another agency with the room of its first job', async () => {
    const { agencies } = city.city;
    const second = agencies.get(2)!;
    agencies.change(second, { owner_id: 99 });
    TestBed.inject(ChatSyncService).init();
    fill();
    await signIn();
    await soon(() => expect(shown()).toEqual(all));

    agencies.change(second, { owner_id: 3 });
    city.tree.update('', {
      'transaction/agency_delivery_orders/2/56': row('pending'),
      'chats/activities/3/a': { last_message: '1 × Bún', last_updated_at: now },
    });
    await soon(() => expect(shown()).toEqual({ ...all, agency: '56,55,53,50' }));
  });

  /** The backend answers with this status when it is next asked for somebody's shops, and for their agencies. */
  const failNextIds = (status: number) => {
    const usual = globalThis.fetch;
    const failing = new Set(['/api/myshop-ids', '/api/agencies/my/ids']);
    vi.spyOn(globalThis, 'fetch').mockImplementation((address, options) =>
      failing.delete(new URL(address as string).pathname)
        ? Promise.resolve(new Response('{}', { status }))
        : usual(address, options),
    );
  };

  it('of an owner come although the backend stumbles at first', async () => {
    fill();
    failNextIds(500);
    events.publishFirebaseLoginBefore();
    user = await city.signIn('owner');
    events.publishFirebaseLoginAfter();
    await soon(() => expect(lists.processedOrders().length).toBeGreaterThan(0));
    expect([lists.ownerOrdersLoading(), ids(lists.ownerOrders())]).toEqual([true, '']);
    await soon(() => expect(ids(lists.ownerOrders())).toContain('33,32,30'));
  });

  it('of a business stay when the backend refuses to say whose it is', async () => {
    fill();
    await signIn();
    await soon(() => expect(shown()).toEqual(all));
    failNextIds(403);
    await signIn();
    await soon(() => expect(shown()).toEqual(all));
  });

  it('of a busy owner cost less than a second of work', async () => {
    const { shops } = city.city;
    const mine = shops.all().slice(0, 4);
    for (const shop of mine) shops.change(shop, { user_id: 3 });
    const items = [1, 2, 3].map((qty) => ({
      qty,
      product: { name: 'Bún chả', description: 'Grilled pork. '.repeat(70) },
    }));
    for (let id = 1000; id < 1200; id++) {
      city.tree.set(`transaction/order_shops/${mine[id % 4].id}/${id}`, row(2, { items, room_id: `room ${id}` }));
    }
    const begun = process.cpuUsage();
    await signIn();
    await vi.waitFor(() => expect(lists.ownerOrders()).toHaveLength(200), { interval: 5 });
    expect(process.cpuUsage(begun).user / 1000).toBeLessThan(1000);
  });
});
