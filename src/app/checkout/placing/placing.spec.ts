import { EnvironmentInjector, EnvironmentProviders, Provider, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { Observable, Subject, firstValueFrom, from, switchMap, tap, throwError } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { shopTime } from '@/core/format/shop-time';
import { ModalController } from '@/core/overlays/modal-controller';
import { pause } from '@/core/pause';
import { noAnswer } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { inTurn } from '@/core/storage/in-turn';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { BrowserHandle, BrowserWindow } from '@/platform/browser-window';
import { MemoryStore } from '@/platform/key-value-store';
import { Shell } from '@/platform/shell';
import { ConnectService } from '@/realtime/connect-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { Turns } from '@/realtime/turns';
import { CartService } from '@/shared/cart/cart-service';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { dice } from '../../../../sandbox/city/dice';
import { sleeplessShop } from '../../../../sandbox/testing';
import { provideShell } from '../../../testing/fake-shell';
import { LiveCity, openLiveCity, soon } from '../../../testing/live-city';
import { CardRegistration } from '../card/card-registration';
import { PaymentReturn } from '../card/payment-return';
import { Checkout } from '../page/checkout';
import { CheckoutInfo } from '../page/checkout-info';
import { CheckoutPage } from '../page/checkout-page';
import { Choice } from '../page/choice';
import { RequestedTime } from '../page/requested-time';
import { AfterPlacing, placingTurn } from './after-placing';
import { BegunOrder } from './begun-order';
import { Placing } from './placing';

const lost = (request: Observable<unknown>): Observable<never> =>
  request.pipe(switchMap(() => throwError(() => 'The line broke.')));

describe('one placing is one order', () => {
  let city: LiveCity;
  let store: MemoryStore;
  let calls: string[];
  let toasts: string[];
  let questions: string[];
  let refused: string;
  let meanwhile: (question: string) => unknown;
  let atGateway: (page: URL) => Promise<unknown>;

  beforeAll(async () => {
    city = await openLiveCity();
    sleeplessShop(city, { payment_methods: 'meet-cash,online-card', is_delivery: true, can_packing: true });
  });
  afterAll(() => city.close());

  const phone = async (...more: (Provider | EnvironmentProviders)[]) => {
    const cover = { presentLoading: covering, presentCleanLoading: covering };
    const toast = (kind: string) => (text?: string) =>
      Promise.resolve(void toasts.push(`${kind} ${text ?? ''}`.trim()));
    store = await city.startPhone(
      [
        Checkout,
        Placing,
        provideRouter([{ path: '**', children: [] }]),
        { provide: AlertService, useValue: { confirm: agreeing, decide: agreeing, text: (text: string) => text } },
        { provide: LoadingService, useValue: cover },
        { provide: ModalController, useValue: {} },
        {
          provide: NavController,
          useFactory: (router: Router) => ({ navigateRoot: (url: string) => router.navigateByUrl(url) }),
          deps: [Router],
        },
        {
          provide: ToastService,
          useValue: {
            successTopToast: toast('success'),
            dangerTopToast: toast('danger'),
            warningTopToast: toast('warning'),
            warningMiddleToast: toast('warning'),
            warningLongMiddleToast: toast('warning'),
            networkToast: toast('network'),
            notificationToast: toast('notification'),
          },
        },
        {
          provide: BrowserWindow,
          useValue: { openHere: (url: string) => atGateway(new URL(url)), stay: () => undefined },
        },
        more,
      ],
      store,
    );
    await city.signIn('customer');
  };
  const covering = () => Promise.resolve({ dismiss: () => Promise.resolve(true) });
  const agreeing = async (question: string, agree: () => void) => {
    questions.push(question);
    await meanwhile(question);
    if (question !== refused) agree();
    return { onDidDismiss: () => Promise.resolve({ role: question === refused ? 'cancel' : '' }) };
  };

  const play = (scene: string) => fetch(`${city.origin}/sandbox/scene/${scene}`, { method: 'POST' });

  beforeEach(async () => {
    city.clear();
    await play('fresh');
    const { orders, invoices, cards } = city.tables;
    for (const table of [orders, invoices, cards]) for (const { id } of [...table.all()]) table.remove(id);
    const device = { platform: '', user_agent: '', app_version: '', disabled_push: false, created_at: '' };
    city.tables.devices.set('shop', { ...device, token: 'shop', user_id: 3 });
    [calls, toasts, questions, refused, meanwhile] = [[], [], [], '', () => {}];
    city.tables.deliver = (_token, push) => void calls.push(JSON.stringify(push));
    store = new MemoryStore();
    atGateway = () => Promise.reject(new Error('Nobody pays by card here.'));
    await phone();
    const place = { lat: 16.0522, lng: 108.2449, address: '24 An Thượng 4', address_detail: '2F' };
    await TestBed.inject(UserService).saveOrderShip(place);
    const { id, price, ...rest } = city.city.products
      .all()
      .find(({ shop_id, is_stock, option_sets }) => shop_id === 1 && !is_stock && !option_sets.length)!;
    const product = { id, price, shop_id: rest.shop_id };
    await TestBed.inject(CartService).addForShop({ product, qty: 2, options: [] }, 1);
  });

  const open = async (method = 'meet-cash') => {
    const checkout = TestBed.inject(Checkout);
    await TestBed.inject(Router).navigateByUrl('/checkout/delivery');
    await checkout.start('delivery');
    await soon(() => expect(checkout.sums()).toBeDefined());
    checkout.choose({ payment_method: method as 'meet-cash' });
  };
  const order = async () => {
    // The button is disabled until there is an amount, and orders nothing while the live line is down.
    await soon(() => expect(TestBed.inject(Checkout).sums()).toBeDefined());
    await soon(() => expect(TestBed.inject(ConnectService).disconnectRealtime()).toBe(false));
    await TestBed.inject(Placing).orderConfirm();
  };
  const breakOnce = <T extends object>(target: T, method: keyof T) => {
    const whole = target[method] as (...values: unknown[]) => Observable<unknown>;
    const spy = vi.spyOn(target, method as never) as unknown as { mockImplementationOnce(broken: unknown): void };
    spy.mockImplementationOnce((...values: unknown[]) => lost(whole(...values)));
  };
  /** Changes what the backend says of the order that is being put together. */
  const changeAnswers = (change: (info: CheckoutInfo) => unknown) => {
    const service = TestBed.inject(OrderService);
    const ask = service.checkoutInfo.bind(service);
    vi.spyOn(service, 'checkoutInfo').mockImplementation((...question) =>
      ask<CheckoutInfo>(...question).pipe(tap(change)),
    );
  };
  /** The backend answers the next question for a payment with this status. */
  const failNextCheck = async (status: number) => {
    const { PaymentService } = await import('../card/payment-service');
    const service = TestBed.inject(PaymentService);
    const check = service.checkPayment;
    vi.spyOn(service, 'checkPayment').mockImplementationOnce((id) =>
      from(play(`status-${status}`)).pipe(switchMap(() => check(id))),
    );
  };
  /** The next reports of the gateway's answer fail, one for each reason. */
  const failAnswers = async (...reasons: string[]) => {
    const { PaymentService } = await import('../card/payment-service');
    const saveResult = vi.spyOn(TestBed.inject(PaymentService), 'saveResult');
    for (const reason of reasons) saveResult.mockReturnValueOnce(throwError(() => reason));
  };
  const restart = async () => {
    await phone();
    await TestBed.inject(AfterPlacing).init();
  };

  /** Pays with one of the gateway's cards or cancels. Resolves to the address to which it sends the browser back. */
  const wayBack = async (page: URL, card = 0, does = 'pay') => {
    const body = new URLSearchParams({ ref: page.searchParams.get('ref')!, card: String(card) });
    const answer = await fetch(`${page.origin}/sandbox/paygate/${does}`, { method: 'POST', body, redirect: 'manual' });
    return new URL(answer.headers.get('location')!, page);
  };
  const pay = async (page: URL, card = 0) => Object.fromEntries((await wayBack(page, card)).searchParams);

  it.each<[string, () => Promise<void>]>([
    [
      'three quick taps',
      async () => {
        await open();
        const first = order();
        void order();
        void order();
        await first;
      },
    ],
    [
      'the answer is lost',
      async () => {
        await open();
        breakOnce(TestBed.inject(OrderService), 'placeOrderV2');
        await order();
      },
    ],
    [
      'the answer says no more than it has to',
      async () => {
        await play('bare');
        await open();
        await order();
      },
    ],
    [
      'the answer is lost, and no list names the room',
      async () => {
        await play('bare');
        await open();
        breakOnce(TestBed.inject(OrderService), 'placeOrderV2');
        await order();
      },
    ],
    [
      'the line breaks with the answer, and the customer taps again',
      async () => {
        await open();
        breakOnce(TestBed.inject(OrderService), 'placeOrderV2');
        breakOnce(TestBed.inject(UserService), 'getMyOrders');
        await order();
        expect(toasts).toEqual(['network']);
        expect(await TestBed.inject(CartService).getCart()).toBeDefined();
        await order();
      },
    ],
    [
      'the line breaks with the answer, and comes back',
      async () => {
        TestBed.inject(ConnectService).init();
        await TestBed.inject(AfterPlacing).init();
        await open();
        breakOnce(TestBed.inject(OrderService), 'placeOrderV2');
        breakOnce(TestBed.inject(UserService), 'getMyOrders');
        await order();
        (TestBed.inject(Shell).resume as Subject<void>).next();
      },
    ],
    [
      'the app is closed before the answer',
      async () => {
        await open();
        breakOnce(TestBed.inject(OrderService), 'placeOrderV2');
        breakOnce(TestBed.inject(UserService), 'getMyOrders');
        await order();
        await restart();
      },
    ],
    [
      'the line breaks for the backend alone',
      async () => {
        await open();
        lose();
        await order();
      },
    ],
    [
      'the answer is lost, and somebody else tries to order on this device',
      async () => {
        await open();
        lose();
        await order();
        await city.signIn('customer2');
        const sent = vi
          .spyOn(TestBed.inject(OrderService), 'placeOrderV2')
          .mockReturnValueOnce(throwError(() => noAnswer));
        await order();
        expect(sent).toHaveBeenCalledTimes(2);
        await city.signIn('customer');
        TestBed.inject(LoginEventService).publishFirebaseLoginAfter();
      },
    ],
    [
      'the answer is lost, and the order is found while the customer confirms it again',
      async () => {
        await open();
        lose();
        await order();
        meanwhile = learn;
        await order();
        expect(TestBed.inject(Router).url).toBe('/order');
      },
    ],
    [
      'the answer is lost, and the app is replaced by a newer one',
      async () => {
        await open();
        lose();
        await order();
        const [begun] = await store.read(['tovelo:begun_order:1']);
        await store.remove(['tovelo:begun_order:1']);
        await store.write('tovelo:begun_order', begun);
        await restart();
      },
    ],
    [
      'another gateway takes the shop’s cards, and the backend names no ways to pay',
      async () => {
        changeAnswers((info) => {
          info.shop_info.payment_options = [];
          info.payment_info = { provider: 'vnpt', user_payments: [], one_pay_banks: [] };
        });
        await open();
        await order();
      },
    ],
    [
      'the live write is refused',
      async () => {
        await open();
        vi.spyOn(TestBed.inject(OrderRealtimeService), 'createOrder').mockRejectedValueOnce(new Error('refused'));
        await order();
        expect(toasts).toEqual(['network']);
      },
    ],
    [
      'the shop cannot be called',
      async () => {
        await open();
        const service = TestBed.inject(OrderService);
        const call = service.placeOrderNotificationV2;
        vi.spyOn(service, 'placeOrderNotificationV2').mockImplementationOnce((placed) =>
          from(play('status-500')).pipe(switchMap(() => call(placed))),
        );
        await order();
        expect(toasts).toEqual(['network']);
      },
    ],
  ])('%s', async (_, happens) => {
    await happens();
    await expectOne({ payments: 0 });
  });

  it.each<[string, (page: URL) => Promise<unknown>]>([
    [
      'paid, and the return loaded twice',
      async (page) => {
        const answer = await pay(page);
        await comeBack(answer);
        await comeBack(answer);
      },
    ],
    [
      'paid, and the app closed before the return',
      async (page) => {
        await pay(page);
        await restart();
      },
    ],
    [
      'paid, the app closed before the return, and its invoice cleared',
      async (page) => {
        await pay(page);
        await phone();
        await failNextCheck(404);
        await TestBed.inject(AfterPlacing).init();
      },
    ],
    [
      'paid, and the answer to the return lost',
      async (page) => {
        const answer = await pay(page);
        await phone();
        const { PaymentService } = await import('../card/payment-service');
        breakOnce(TestBed.inject(PaymentService), 'saveResult');
        await TestBed.inject(PaymentReturn).save('one-pay', answer, '');
      },
    ],
    [
      'declined, then paid',
      async (page) => {
        await comeBack(await pay(page, 2));
        expect([city.tables.orders.size, toasts]).toEqual([
          0,
          ['warning 카드 결제가 거절되었습니다. 다른 카드로 시도해주세요'],
        ]);
        atGateway = async (next) => comeBack(await pay(next));
        await open('online-card');
        await order();
      },
    ],
    [
      'left unpaid, then paid in two windows',
      async (page) => {
        await phone();
        atGateway = async (next) => {
          const answer = await pay(next);
          await pay(page);
          await comeBack(answer);
        };
        await open('online-card');
        await order();
      },
    ],
  ])('by card: %s', async (_, happens) => {
    atGateway = happens;
    await open('online-card');
    await order();
    await expectOne({ payments: 1 });
  });

  /** A phone whose window for the gateway is closed at the address to which the visit leads. */
  const startPhoneVisiting = async (visit: (page: URL) => Promise<string>) => {
    const close = vi.fn(() => Promise.resolve());
    const openWindow = (address: string) => {
      const events = () => new Subject<never>();
      const [loadStart, exit] = [new Subject<{ url: string }>(), new Subject<void>()];
      setTimeout(async () => {
        loadStart.next({ url: address });
        loadStart.next({ url: await visit(new URL(address)) });
        exit.next();
      });
      const others = { loadStop: events(), loadError: events(), message: events(), refused: events() };
      return { ...others, loadStart, exit, close, executeScript: () => Promise.resolve() } satisfies BrowserHandle;
    };
    await phone(provideShell('android'), {
      provide: BrowserWindow,
      useValue: { open: openWindow, stay: () => undefined },
    });
    return close;
  };

  it.each([
    ['leads back', (back: URL) => back.href, 1],
    ['is closed after paying', () => 'https://bank.test/thank-you', 0],
    ['is closed before it leads back', ({ origin }: URL) => `${origin}/paygate/paid?id=7`, 0],
  ])('by card on a phone, whose window %s', async (_, end, closes) => {
    const close = await startPhoneVisiting(async (page) => end(await wayBack(page)));
    await open('online-card');
    await order();
    expect(close).toHaveBeenCalledTimes(closes);
    await expectOne({ payments: 1 });
  });

  it.each([
    ['gateway', '/paygate/paid?id=7'],
    ['bank', '/thank-you'],
  ])('finds a paid order also when the backend hears of it long after the %s’s page was closed', async (_, end) => {
    await startPhoneVisiting(async (page) => {
      const { origin } = await wayBack(page);
      await age(660_000);
      vi.spyOn(TestBed.inject(BegunOrder), 'find').mockResolvedValueOnce(undefined).mockResolvedValueOnce(undefined);
      return origin + end;
    });
    const after = TestBed.inject(AfterPlacing);
    const learnLater = after.learnLater.bind(after);
    vi.spyOn(after, 'learnLater').mockImplementation(() => learnLater(50));
    await open('online-card');
    await order();
    await expectOne({ payments: 1 });
  });

  it('says on a phone, too, how each visit to the gateway ended', async () => {
    const visits = [{ card: 2 }, { does: 'cancel' }, { card: 0 }];
    await startPhoneVisiting(async (page) => {
      const { card, does } = visits.shift()!;
      return (await wayBack(page, card, does)).href;
    });
    await open('online-card');
    while (visits.length) await order();
    expect(toasts).toEqual([
      'warning 카드 결제가 거절되었습니다. 다른 카드로 시도해주세요',
      'warning 결제가 취소되었습니다',
      'success 주문이 접수되었습니다',
    ]);
    await expectOne({ payments: 1 });
  });

  const visits: Record<'order' | 'card', () => Promise<unknown>> = {
    order: () => open('online-card').then(order),
    card: () => TestBed.inject(CardRegistration).openOnePayAuth('INTERCARD'),
  };
  it.each<[keyof typeof visits, keyof typeof visits, string, number]>([
    ['order', 'card', '/order', 0],
    ['order', 'card', '/checkout/delivery', 2],
    ['card', 'order', '/payments/one-pay/auth-result', 0],
  ])(
    'goes on with the %s of a phone whose app was closed at the gateway, also after a visit for a %s: %s',
    async (one, next, path, card) => {
      const leaveFor = (visit: keyof typeof visits) =>
        new Promise<URL>((leave) => {
          const closed = new Promise<string>(() => {});
          void startPhoneVisiting((page) =>
            wayBack(page, card)
              .then(leave)
              .then(() => closed),
          ).then(visits[visit]);
        });
      const back = await leaveFor(one);
      await leaveFor(next);
      const navigateRoot = vi.fn();
      await phone(provideShell('android'), { provide: NavController, useValue: { navigateRoot } });
      await TestBed.inject(PaymentReturn).save('one-pay', Object.fromEntries(back.searchParams), '');
      expect(navigateRoot).toHaveBeenCalledExactlyOnceWith(path, expect.anything());
    },
  );

  const declined = 'warning 카드 결제가 거절되었습니다. 다른 카드로 시도해주세요';
  it.each<[string, number, string[], number, string]>([
    ['declined, as the next answer says', 2, [], 404, declined],
    ['declined, and its invoice cleared', 2, ['Not found.'], 404, 'warning 결제에 실패 하였습니다'],
    ['declined, and its invoice refused', 2, ['Not found.'], 422, 'warning 결제에 실패 하였습니다'],
    ['declined, though no answer comes', 2, [noAnswer], 422, 'network'],
    ['accepted, and its invoice cleared', 0, [noAnswer], 404, 'success 주문이 접수되었습니다'],
  ])('says once on a phone what it knows of a card that was %s', async (_, card, next, status, told) => {
    await startPhoneVisiting(async (page) => (await wayBack(page, card)).href);
    await open('online-card');
    await failAnswers(noAnswer, ...next);
    await failNextCheck(status);
    await order();
    expect(toasts).toEqual([told]);
    expect(city.tables.orders.size).toBe(card ? 0 : 1);
  });

  it('says why a card was declined also when it learns that by asking again in silence', async () => {
    let answer = {};
    atGateway = async (page) => void (answer = await pay(page, 2));
    await open('online-card');
    await order();
    await phone();
    await failAnswers(noAnswer, noAnswer);
    vi.spyOn(TestBed.inject(BegunOrder), 'find').mockRejectedValueOnce(noAnswer);
    const payments = TestBed.inject(PaymentReturn);
    expect(await payments.save('one-pay', answer, '')).toBe(false);
    expect(await payments.save('one-pay', answer, '', true)).toBe(true);
    expect(toasts).toEqual(['network', declined]);
  });

  it.each<[string, string[], string[]]>([
    ['is answered the second time', [], ['success 주문이 접수되었습니다']],
    ['isn’t answered at all', [noAnswer], ['network', 'notification 주문이 접수되었습니다']],
  ])('doesn’t call a payment failed that the backend hears of late, when the app %s', async (_, next, told) => {
    await startPhoneVisiting(async (page) => {
      const back = await wayBack(page);
      vi.spyOn(TestBed.inject(BegunOrder), 'find').mockResolvedValueOnce(undefined);
      return back.href;
    });
    TestBed.inject(ConnectService).init();
    await TestBed.inject(AfterPlacing).init();
    await open('online-card');
    await failAnswers(noAnswer, ...next);
    await order();
    (TestBed.inject(Shell).resume as Subject<void>).next();
    await soon(() => expect(toasts).toEqual(told));
    await expectOne({ payments: 1 });
  });

  it.each([
    ['was cleared', 404, []],
    ['isn’t paid', 422, []],
    ['can’t be looked up at first', 500, ['network']],
  ])('takes an order in cash after one by card was left unpaid, whose invoice %s', async (_, status, failures) => {
    atGateway = () => Promise.resolve();
    await open('online-card');
    await order();
    await open();
    await failNextCheck(status);
    await order();
    expect(toasts).toEqual(failures.length ? failures : ['success 주문이 접수되었습니다']);
    if (failures.length) await order();
    await expectOne({ payments: 0 });
  });

  it.each([
    ['meet-cash', '/shops/7', '/shops/7', 0],
    ['meet-cash', '/checkout/packing', '/order', 0],
    ['meet-cash', '/checkout/packing', '/checkout/packing', 1],
    ['online-card', '/cart-basic', '/cart-basic', 0],
    ['new-card', '/myinfo', '/myinfo', 0],
  ])('takes nobody to the gateway, or away, who has left the page: %s, %s, %s', async (method, path, end, added) => {
    await open(method);
    const [line] = await TestBed.inject(CartService).getCartItems();
    const ask = fetch;
    const asked = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
      const isOrder = /place-order-v2|one_pay/.test(request[0] as string);
      if (isOrder && added) await TestBed.inject(CartService).addForShop({ ...line, qty: added }, 1);
      if (isOrder) await TestBed.inject(Router).navigateByUrl(path);
      return ask(...request);
    });
    await (method === 'new-card' ? visits.card() : order());
    asked.mockRestore();
    const told = method === 'meet-cash' ? ['success 주문이 접수되었습니다'] : [];
    expect([TestBed.inject(Router).url, toasts]).toEqual([end, told]);
    expect(questions.includes('먼저 하신 주문이 접수되었습니다')).toBe(!!added);
  });

  it('keeps no other page from ordering while Safari keeps the one that was left for the gateway', async () => {
    const next = inTurn();
    const request = (_name: string, work: () => Promise<unknown>) => next(work);
    const locks = { query: () => Promise.resolve({}), request };
    Object.defineProperty(navigator, 'locks', { configurable: true, value: locks });
    await phone();
    let other = '';
    atGateway = async () => {
      dispatchEvent(new Event('pagehide'));
      other = await new Turns().take(placingTurn, () => Promise.resolve('had its turn'));
    };
    await open('online-card');
    await order();
    Reflect.deleteProperty(navigator, 'locks');
    expect([other, toasts]).toEqual(['had its turn', []]);
  });

  it('shows the new amounts when a price has changed, and orders at these with all that was chosen', async () => {
    const { city: town } = city;
    const [shop, mina] = [town.shops.get(1)!, town.people.get(1)!];
    town.shops.change(shop, {
      payment_methods: 'meet-cash,online-card,bank-transfer',
      korea_bank_account: 'Hana 620',
      is_point: true,
    });
    await open('bank-transfer');
    const checkout = TestBed.inject(Checkout);
    const { use_point } = checkout.shopInfo()!.point_options[0];
    checkout.choose({ transfer_account: 'korea_bank_account', use_point });
    const [before, points] = [checkout.sums()!.grand_total, mina.point];
    const [{ product }] = await TestBed.inject(CartService).getCartItems();
    const dish = town.products.get(product!.id)!;
    town.products.change(dish, { price: dish.price + 10_000 });
    await order();
    expect([city.tables.orders.size, toasts.length]).toEqual([0, 1]);
    await soon(() => expect(checkout.sums()?.grand_total).toBeGreaterThan(before));
    const { grand_total } = checkout.sums()!;
    await order();
    expect(city.tables.orders.all()).toMatchObject([{ grand_total, bank_account: 'Hana 620', payment_point: 5000 }]);
    expect(mina.point).toBe(points - 500);
  });

  const lose = () => {
    breakOnce(TestBed.inject(OrderService), 'placeOrderV2');
    breakOnce(TestBed.inject(UserService), 'getMyOrders');
  };
  /** Makes the order in doubt older. */
  const age = async (ms: number) => {
    const [begun] = (await store.read(['tovelo:begun_order:1'])) as { begun_at: number }[];
    await store.write('tovelo:begun_order:1', { ...begun, begun_at: begun.begun_at - ms });
  };
  const dishes = () => city.tables.orders.all().map(({ items }) => items[0].qty);
  const change = async (qty: number) => {
    const [item] = await TestBed.inject(CartService).getCartItems();
    await TestBed.inject(CartService).updateCartItem({ ...item, qty });
  };

  it('tells of an earlier order instead of taking it for the one that was agreed to', async () => {
    await open();
    lose();
    await order();
    await change(7);
    await order();
    expect([dishes(), toasts.at(-1)]).toEqual([[2], 'warning 금액이 변경되었습니다. 다시 확인해주세요']);
    await order();
    expect([dishes(), questions.at(-1)]).toEqual([[2], '먼저 하신 주문이 접수되었습니다']);
    await soon(() => expect(calls).toHaveLength(1));
    expect(await TestBed.inject(CartService).getCartItemTotal()).toBe(7);
    await order();
    expect(dishes()).toEqual([2, 7]);
  });

  const offerAll = () => {
    const { products, vouchers, issuedVouchers } = city.city;
    const [dish] = products.of(1);
    for (const voucher of vouchers.all()) vouchers.change(voucher, { limit_price: null });
    for (const issued of issuedVouchers.all()) issuedVouchers.change(issued, { used_at: null });
    sleeplessShop(city, {
      payment_methods: 'meet-cash,online-card,bank-transfer',
      korea_bank_account: 'Hana 620',
      is_point: true,
      is_review_service: true,
      review_service_product_id: dish.id,
    });
  };
  /** Each choice that makes it another order. Left out is what this shop doesn't offer. */
  const others: Record<
    Exclude<keyof Choice, 'card' | 'isCommentSaved' | 'is_pickup' | 'meet_cash_method'> | 'door',
    (checkout: Checkout) => Choice
  > = {
    payment_method: () => ({ payment_method: 'online-card' }),
    transfer_account: () => ({ transfer_account: 'korea_bank_account' }),
    user_coupon_id: (checkout) => ({ user_coupon_id: checkout.userCoupons().find(({ disabled }) => !disabled)!.id }),
    use_point: (checkout) => ({ use_point: checkout.shopInfo()!.point_options[0].use_point }),
    isReviewing: () => ({ isReviewing: true }),
    comment: () => ({ comment: 'Allergic to peanuts!' }),
    reservation_date: () => ({ reservation_date: Date.now() + 3 * 3600_000 }),
    calling_code: () => ({ calling_code: '82', telephone: '1012345678' }),
    telephone: () => ({ telephone: '0912345678' }),
    door: (checkout) => (checkout.changeDoor('Room 302'), {}),
  };

  it.each(Object.entries(others))('tells of an earlier order that has another %s', async (_, other) => {
    offerAll();
    await open('bank-transfer');
    const checkout = TestBed.inject(Checkout);
    await soon(() => expect(checkout.isLoading()).toBe(false));
    checkout.user.update((user) => ({ ...user, provider: 'kakao' }));
    lose();
    await order();
    checkout.choose(other(checkout));
    await order();
    expect([dishes(), questions.at(-1)]).toEqual([[2], '먼저 하신 주문이 접수되었습니다']);
    expect(await TestBed.inject(CartService).getCartItemTotal()).toBe(2);
  });

  it('tells of an earlier order that is paid in another currency', async () => {
    changeAnswers(({ shop_info }) => shop_info.meet_cash_method_options.push({ value: 'KRW', label: 'KRW' }));
    await open();
    const checkout = TestBed.inject(Checkout);
    checkout.choose({ payment_method: 'meet-cash' });
    lose();
    await order();
    checkout.choose({ meet_cash_method: 'KRW' });
    await order();
    expect([dishes(), questions.at(-1)]).toEqual([[2], '먼저 하신 주문이 접수되었습니다']);
  });

  /** The next order is given up for lost, and gets to the backend only with `arrive()`. */
  const delayOnce = () => {
    const service = TestBed.inject(OrderService);
    const send = service.placeOrderV2;
    let arrive: () => Promise<unknown> = () => Promise.reject(new Error('not sent'));
    const sent = vi.spyOn(service, 'placeOrderV2').mockImplementationOnce((first) => {
      arrive = () => firstValueFrom(send(first));
      return throwError(() => noAnswer);
    });
    return { arrive: () => arrive(), sent };
  };

  it.each([
    ['before', [2], 7],
    ['after', [7], 0],
  ])('orders once when an order arrives %s the one that took its place', async (when, ordered, left) => {
    offerAll();
    await open('bank-transfer');
    TestBed.inject(Checkout).choose({ transfer_account: 'korea_bank_account', isReviewing: true });
    const send = TestBed.inject(OrderService).placeOrderV2;
    const { arrive, sent } = delayOnce();
    await order();
    await change(7);
    await order();
    if (when === 'before') sent.mockImplementationOnce((next) => from(arrive()).pipe(switchMap(() => send(next))));
    await order();
    if (when === 'after') await arrive();
    expect([dishes(), await TestBed.inject(CartService).getCartItemTotal()]).toEqual([ordered, left]);
  });

  const twoTabs = async () => {
    const tabs = [1, 2].map(() => createEnvironmentInjector([Checkout, Placing], TestBed.inject(EnvironmentInjector)));
    for (const tab of tabs) {
      await tab.get(Checkout).start('delivery');
      await soon(() => expect(tab.get(Checkout).sums()).toBeDefined());
      tab.get(Checkout).choose({ payment_method: 'meet-cash' });
    }
    return tabs;
  };

  it.each([
    ['', false, '/cart-basic'],
    [', and a first answer was lost', true, '/order'],
  ])('orders a cart once, though its checkout is open twice%s', async (_, isLost, end) => {
    const tabs = await twoTabs();
    if (isLost) {
      lose();
      await tabs[0].get(Placing).orderConfirm();
    }
    await Promise.all(tabs.map((tab) => tab.get(Placing).orderConfirm()));
    expect(TestBed.inject(Router).url).toBe(end);
    await tabs[0].get(Placing).orderConfirm();
    await expectOne({ payments: 0 });
  });

  it.each<[string, number, Choice, number]>([
    ['another cart', 7, {}, 0],
    ['another comment', 2, { comment: 'Allergic to peanuts!' }, 0],
    ['the same order, given up days ago', 2, {}, 3 * 86_400_000],
  ])('orders once when two checkouts confirm %s after a try that never arrived', async (_, qty, choice, since) => {
    await open();
    vi.spyOn(TestBed.inject(OrderService), 'placeOrderV2').mockReturnValueOnce(throwError(() => noAnswer));
    await order();
    await change(qty);
    await age(since);
    const tabs = await twoTabs();
    for (const tab of tabs) tab.get(Checkout).choose(choice);
    await Promise.all(tabs.map((tab) => tab.get(Placing).orderConfirm()));
    expect([dishes(), questions.at(-1), await TestBed.inject(CartService).getCart()]).toEqual([
      [qty],
      '주문을 접수하시겠습니까?',
      undefined,
    ]);
  });

  it.each([
    ['now', '', null],
    ['when the shop opens next', 'closed', 'later'],
  ])('drops a time that has passed while the page was open, for %s, and tells that once', async (_, state, next) => {
    await open();
    const checkout = TestBed.inject(Checkout);
    const today = (new Date(Date.now() + 7 * 3600_000).getUTCDay() + 6) % 7;
    sleeplessShop(city, { weekly_holiday: state && String(today), can_reservation: true });
    TestBed.runInInjectionContext(() => new RequestedTime());
    checkout.choose({ reservation_date: Date.now() - 60_000 });
    TestBed.tick();
    const when = ({ reservation_date } = checkout.order()) =>
      (reservation_date ?? 0) > Date.now() ? 'later' : reservation_date;
    await soon(() => expect(when()).toBe(next));
    await checkout.getCheckoutInfo();
    TestBed.tick();
    expect(toasts).toEqual(['warning 예약 시간이 지나 변경되었습니다']);
    sleeplessShop(city);
  });

  it.each(['fresh', 'sparse'])('says that a first order never left, while the backend is %s', async (scene) => {
    await play(scene);
    await open();
    vi.spyOn(TestBed.inject(OrderService), 'placeOrderV2').mockReturnValueOnce(throwError(() => noAnswer));
    await order();
    expect([city.tables.orders.size, toasts]).toEqual([0, ['warning 주문이 접수되지 않았습니다']]);
    await order();
    await expectOne({ payments: 0 });
  });

  it('calls the shop also when an order arrives after the app has looked for it in vain', async () => {
    await open();
    const { arrive } = delayOnce();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    try {
      await order();
      const find = vi.spyOn(TestBed.inject(BegunOrder), 'find');
      await vi.advanceTimersByTimeAsync(3000);
      await soon(() => expect(find).toHaveBeenCalledOnce());
      await find.mock.results[0].value;
      await arrive();
      await vi.advanceTimersByTimeAsync(20_000);
      await expectOne({ payments: 0 });
    } finally {
      vi.useRealTimers();
    }
  });

  it('learns of an order although the first answer about it is empty', async () => {
    await open();
    lose();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    try {
      await order();
      const ask = fetch;
      const asked = vi.spyOn(globalThis, 'fetch').mockImplementation((...request) => {
        if (!/orders\/\d+$/.test(request[0] as string)) return ask(...request);
        asked.mockRestore();
        return Promise.resolve(new Response(''));
      });
      await vi.advanceTimersByTimeAsync(3000);
      await soon(() => expect(fetch).toBe(ask));
      await vi.advanceTimersByTimeAsync(20_000);
      await expectOne({ payments: 0 });
    } finally {
      vi.useRealTimers();
    }
  });

  it('tells the next person nothing of an order that is found while they sign in', async () => {
    await open();
    lose();
    await order();
    toasts = [];
    const begun = TestBed.inject(BegunOrder);
    const find = begun.find.bind(begun);
    vi.spyOn(begun, 'find').mockImplementationOnce(async () => {
      const found = await find();
      await city.signIn('customer2');
      return found;
    });
    await learn();
    expect([dishes(), toasts, calls]).toEqual([[2], [], []]);
  });

  it('says only once that something failed, however often it looks for an order', async () => {
    await open();
    lose();
    await order();
    await play('broken');
    await learn();
    expect(toasts).toEqual(['network']);
  });

  it.each([
    ['sends', '', 1],
    ['cancels', '지금도 주문하시겠습니까?', 0],
  ])('%s an order that was found hours later, as its customer answers', async (_, answer, status) => {
    await open();
    lose();
    await order();
    await age(3 * 3600_000);
    refused = answer;
    await change(7);
    await restart();
    expect(questions.at(-1)).toBe('지금도 주문하시겠습니까?');
    await soon(() => expect([city.tables.orders.all()[0].status, calls.length]).toEqual([status, status]));
    // The cart has changed since, so it stays.
    expect(await TestBed.inject(CartService).getCartItemTotal()).toBe(7);
    await soon(async () => expect(await TestBed.inject(BegunOrder).read()).toBeUndefined());
  });

  const learn = () => TestBed.inject(AfterPlacing).init();
  it.each<[string, () => unknown]>([
    ['cancelled', () => {}],
    ['cancelled, which the app learns during the question', learn],
  ])('orders anew when the earlier order turns out to be %s', async (_, duringQuestion) => {
    await open();
    lose();
    await order();
    const [first] = city.tables.orders.all();
    city.tables.orders.change(first, { status: 0 });
    meanwhile = duringQuestion;
    await order();
    await soon(() => expect(calls).toHaveLength(1));
    expect(city.tables.orders.all().map(({ status }) => status)).toEqual([0, 1]);
  });

  it.each<[string, () => unknown]>([
    ['is confirmed again', () => order()],
    ['is looked for at the next start', () => restart()],
  ])('says that an order was received, although the shop has finished it by the time it %s', async (_, goOn) => {
    await open();
    lose();
    await order();
    city.tables.orders.change(city.tables.orders.all()[0], { status: 6 });
    toasts = [];
    await goOn();
    const received = [expect.stringContaining('주문이 접수되었습니다')];
    expect([dishes(), toasts, await TestBed.inject(CartService).getCart()]).toEqual([[2], received, undefined]);
  });

  it('tells at a start of an order that was replaced by another one, although it is finished by then', async () => {
    await open();
    lose();
    await order();
    await change(7);
    await order();
    const blind = vi.spyOn(TestBed.inject(BegunOrder), 'find').mockResolvedValue(undefined);
    vi.spyOn(TestBed.inject(OrderService), 'placeOrderV2').mockReturnValueOnce(throwError(() => noAnswer));
    await order();
    blind.mockRestore();
    city.tables.orders.change(city.tables.orders.all()[0], { status: 6 });
    await restart();
    expect([questions.at(-1), await TestBed.inject(CartService).getCartItemTotal()]).toEqual([
      '먼저 하신 주문이 접수되었습니다',
      7,
    ]);
  });

  it.each([
    ['', 0],
    [', and it is late but still wanted', 3 * 3600_000],
  ])('says at the checkout that an order was received, although the cart has changed since%s', async (_, late) => {
    await open();
    lose();
    await order();
    await change(7);
    await age(late);
    await learn();
    await soon(() => expect(questions.at(-1)).toBe('먼저 하신 주문이 접수되었습니다'));
    expect([dishes(), await TestBed.inject(CartService).getCartItemTotal()]).toEqual([[2], 7]);
  });

  it('doesn’t take what was given up days ago for the order of today', async () => {
    await open();
    const { arrive } = delayOnce();
    await order();
    await age(3 * 86_400_000);
    await arrive();
    // The shop has worked on it, but never completed it.
    city.tables.orders.change(city.tables.orders.all()[0], { status: 5 });
    await restart();
    await open();
    await order();
    expect([dishes(), questions.at(-1)]).toEqual([[2], '먼저 하신 주문이 접수되었습니다']);
    await order();
    expect(dishes()).toEqual([2, 2]);
  });

  it('sends no second order when the first is found during the question, and says so', async () => {
    await open();
    lose();
    await order();
    await change(7);
    await order();
    await soon(() => expect(TestBed.inject(Checkout).sums()).toBeDefined());
    meanwhile = (question) => question === '주문을 접수하시겠습니까?' && learn();
    await order();
    expect([dishes(), questions.at(-1)]).toEqual([[2], '먼저 하신 주문이 접수되었습니다']);
  });

  it('says that a changed order wasn’t sent when the first is found during the question, and keeps its cart', async () => {
    await open();
    lose();
    await order();
    TestBed.inject(Checkout).choose({ comment: 'Allergic to peanuts!' });
    meanwhile = (question) => question === '주문을 접수하시겠습니까?' && learn();
    await order();
    expect([dishes(), questions.at(-1)]).toEqual([[2], '먼저 하신 주문이 접수되었습니다']);
    expect(await TestBed.inject(CartService).getCartItemTotal()).toBe(2);
  });

  it('says that a changed order wasn’t sent, also when the first can’t be looked for at once', async () => {
    await open();
    lose();
    await order();
    TestBed.inject(Checkout).choose({ comment: 'Allergic to peanuts!' });
    breakOnce(TestBed.inject(UserService), 'getMyOrders');
    await order();
    await learn();
    expect([dishes(), questions.at(-1)]).toEqual([[2], '먼저 하신 주문이 접수되었습니다']);
    expect(await TestBed.inject(CartService).getCartItemTotal()).toBe(2);
  });

  it('doesn’t take the lunch that a shop has finished for a dinner of the same dishes', async () => {
    await open();
    lose();
    await order();
    await age(7 * 3600_000);
    city.tables.orders.change(city.tables.orders.all()[0], { status: 6 });
    await order();
    expect([dishes(), questions.at(-1)]).toEqual([[2], '먼저 하신 주문이 접수되었습니다']);
    await order();
    expect(dishes()).toEqual([2, 2]);
  });

  it('does nothing about an order that was found hours later until its customer decides, and blocks nothing else', async () => {
    await open();
    lose();
    await order();
    await age(3 * 3600_000);
    const dismissals: ((how: { role: string }) => void)[] = [];
    const agreements: (() => void)[] = [];
    const confirm = (question: string, agree: () => void) => {
      if (question !== '지금도 주문하시겠습니까?') return agreeing(question, agree);
      agreements.push(agree);
      return Promise.resolve({ onDidDismiss: () => new Promise((resolve) => dismissals.push(resolve)) });
    };
    await phone({ provide: AlertService, useValue: { confirm, decide: confirm, text: (text: string) => text } });
    toasts = [];
    const total = () => TestBed.inject(CartService).getCartItemTotal();
    const untouched = async () => expect([toasts, calls, await total()]).toEqual([[], [], 2]);
    await TestBed.inject(AfterPlacing).init();
    await soon(() => expect(dismissals).toHaveLength(1));
    await TestBed.inject(Turns).take(placingTurn, untouched);
    dismissals[0]({ role: 'backdrop' });
    await pause(300);
    await untouched();

    // Placing another order doesn't answer the question about this one.
    await change(7);
    await open();
    await order();
    await soon(() => expect(dismissals).toHaveLength(2));
    expect([dishes(), calls]).toEqual([[2], []]);
    agreements[1]();
    dismissals[1]({ role: '' });
    await soon(async () =>
      expect([questions.at(-1), calls.length, await total()]).toEqual(['먼저 하신 주문이 접수되었습니다', 1, 7]),
    );
  });

  it('keeps the cart when a late order is wanted, and another one has been confirmed since', async () => {
    await open();
    lose();
    await order();
    await age(3 * 3600_000);
    await TestBed.inject(Router).navigateByUrl('/checkout/delivery');
    // The check at the start fails, so nothing is known before the tap.
    const find = vi.spyOn(TestBed.inject(BegunOrder), 'find').mockRejectedValueOnce(noAnswer);
    await TestBed.inject(AfterPlacing).init();
    expect(find).toHaveBeenCalledOnce();
    TestBed.inject(Checkout).choose({ comment: 'Allergic to peanuts!' });
    await order();
    await soon(() => expect(questions.at(-1)).toBe('먼저 하신 주문이 접수되었습니다'));
    expect([calls.length, await TestBed.inject(CartService).getCartItemTotal()]).toEqual([1, 2]);
  });

  describe('when the customer comes back late from the gateway', () => {
    const stillWanted = '지금도 주문하시겠습니까?';
    const [received, canceled] = ['success 주문이 접수되었습니다', 'warning 주문이 취소되었습니다'];
    let answer: object;
    const payByCard = async () => {
      atGateway = async (page) => void (answer = await pay(page));
      await open('online-card');
      await order();
    };
    const age = async (name: string, field: string, minutes: number) => {
      const key = (await store.keys()).find((one) => one.includes(name))!;
      const [record] = (await store.read([key])) as Record<string, number>[];
      await store.write(key, { ...record, [field]: record[field] - minutes * 60_000 });
    };
    /** The order was begun that long ago with an older version, which had one key for everybody. */
    const updateAfter = async (minutes: number) => {
      const [begun] = (await store.read(['tovelo:begun_order:1'])) as object[];
      await store.remove(['tovelo:begun_order:1']);
      await store.write('tovelo:begun_order', { ...begun, begun_at: Date.now() - minutes * 60_000 });
    };
    const cancel = () => soon(() => expect(toasts).toEqual([canceled]));

    it.each<[string, number, () => Promise<unknown>, number, string[], number]>([
      ['asks nothing after twenty minutes, as people may take that long to pay', 20, async () => {}, 0, [received], 1],
      ['asks nothing after an update of the app, either', 0, () => updateAfter(20), 0, [received], 1],
      ['asks hours later whether the order is still wanted', 180, async () => {}, 1, [canceled], 0],
      ['calls no shop for what was cancelled', 180, () => restart().then(cancel), 1, [canceled], 0],
    ])('%s', async (_, minutes, meanwhile, asked, told, called) => {
      await payByCard();
      await age('begun_order', 'begun_at', minutes);
      refused = stillWanted;
      await meanwhile();
      toasts = [];
      await comeBack(answer);
      await soon(() => expect(toasts).toEqual(told));
      expect([questions.filter((one) => one === stillWanted).length, calls.length]).toEqual([asked, called]);
    });

    it('asks as well when the shop couldn’t be called at first, and says what became of the order', async () => {
      await payByCard();
      await phone();
      const service = TestBed.inject(OrderService);
      vi.spyOn(service, 'placeOrderNotificationV2').mockReturnValueOnce(throwError(() => noAnswer));
      await TestBed.inject(PaymentReturn).save('one-pay', answer, '');
      await age('placed_order', 'placedAt', 180);
      await restart();
      toasts = [];
      // The backend still can't be asked.
      meanwhile = () => {
        for (const look of ['getById', 'getByIdSimple'] as const) {
          vi.spyOn(TestBed.inject(OrderService), look).mockReturnValueOnce(throwError(() => noAnswer));
        }
      };
      await TestBed.inject(PaymentReturn).save('one-pay', answer, '');
      await soon(() => expect([toasts, calls.length]).toEqual([[received], 1]));
      expect(questions.at(-1)).toBe(stillWanted);
    });

    it('leaves people where they are who went on before the answer came', async () => {
      await payByCard();
      await phone();
      const router = TestBed.inject(Router);
      await router.navigateByUrl('/payments/one-pay/result');
      const saved = TestBed.inject(PaymentReturn).save('one-pay', answer, '');
      await router.navigateByUrl('/shops/1');
      await saved;
      expect([router.url, toasts]).toEqual(['/shops/1', [received]]);
    });

    it('doesn’t bring back an order in doubt that was settled while it was looked for', async () => {
      await payByCard();
      await phone();
      vi.spyOn(TestBed.inject(BegunOrder), 'find').mockImplementationOnce(async () => {
        await TestBed.inject(PaymentReturn).save('one-pay', answer, '');
        return undefined;
      });
      await learn();
      expect([toasts, await TestBed.inject(BegunOrder).read()]).toEqual([[received], undefined]);
    });

    it('leaves alone another order that is in doubt by then', async () => {
      await payByCard();
      await comeBack(answer);
      const [{ id, price, shop_id }] = city.city.products.of(1).filter(({ option_sets }) => !option_sets.length);
      await TestBed.inject(CartService).addForShop({ product: { id, price, shop_id }, qty: 7, options: [] }, 1);
      await open();
      lose();
      await order();
      await comeBack(answer);
      expect(await TestBed.inject(CartService).getCartItemTotal()).toBe(7);
      await restart();
      await soon(() => expect(calls).toHaveLength(2));
    });

    it('tells of an order in cash that arrived before the card was charged', async () => {
      await open();
      const { arrive } = delayOnce();
      await order();
      TestBed.inject(Checkout).choose({ payment_method: 'online-card' });
      atGateway = async (page) => {
        await arrive();
        answer = await pay(page);
      };
      await order();
      toasts = [];
      await comeBack(answer);
      expect([questions.at(-1), toasts]).toEqual(['먼저 하신 주문이 접수되었습니다', []]);
    });
  });

  it('says that something failed when a late order is found, and the backend can’t tell its state', async () => {
    await open();
    lose();
    await order();
    await age(3 * 3600_000);
    TestBed.inject(Checkout).choose({ comment: 'Allergic to peanuts!' });
    vi.spyOn(TestBed.inject(OrderService), 'getByIdSimple').mockReturnValueOnce(throwError(() => noAnswer));
    toasts = [];
    await order();
    expect([toasts, calls]).toEqual([['network'], []]);
  });

  it('keeps what was chosen when the card is declined', async () => {
    atGateway = async (page) => comeBack(await pay(page, 2));
    await open('online-card');
    TestBed.inject(Checkout).choose({ comment: 'No onions' });
    TestBed.inject(Checkout).changeDoor('Room 302');
    await order();
    const checkout = TestBed.inject(Checkout);
    const remembered = async () => {
      const users = TestBed.inject(UserService);
      return [(await users.getOrderShip())?.address_detail, await users.getTypedDoor()];
    };
    expect(await remembered()).toEqual(['2F', 'Room 302']);
    await checkout.start('delivery');
    const chosen = () => ({ ...checkout.order(), ...checkout.ship() });
    const all = { comment: 'No onions', payment_method: 'online-card', address_detail: 'Room 302' };
    await soon(() => expect(chosen()).toMatchObject(all));
    atGateway = async (page) => comeBack(await pay(page));
    await order();
    expect(await remembered()).toEqual(['Room 302', null]);
  });

  it('delivers to the address that another window has chosen, once the customer is back at the checkout', async () => {
    await open();
    const beach = { lat: 16.06, lng: 108.246, address: '99 Võ Nguyên Giáp', address_detail: 'Gate 2' };
    await TestBed.inject(UserService).saveOrderShip(beach);
    const checkout = TestBed.inject(Checkout);
    await checkout.follow();
    await soon(() => expect(checkout.isOrderAvailable()).toBe(true));
    expect(checkout.ship()).toMatchObject(beach);
  });

  it('keeps the address detail that was typed when the customer goes back to the cart, for a delivery alone', async () => {
    await open();
    TestBed.inject(Checkout).changeDoor('Room 302');
    await phone();
    const asked = vi.spyOn(TestBed.inject(OrderService), 'checkoutInfo');
    await open();
    const checkout = TestBed.inject(Checkout);
    expect(checkout.ship()).toMatchObject({ address_detail: 'Room 302' });
    expect(JSON.stringify(asked.mock.calls)).not.toContain('302');
    await checkout.start('packing');
    expect(checkout.ship()).toMatchObject({ address_detail: '2F' });
  });

  it('keeps what was typed when the customer changes the cart, until that is ordered', async () => {
    await open();
    TestBed.inject(Checkout).choose({ comment: 'Allergic to peanuts!' });
    await change(7);
    await phone();
    await open();
    await order();
    expect(city.tables.orders.all()).toMatchObject([{ comment: 'Allergic to peanuts!' }]);
    const { id, price, shop_id } = city.city.products.of(1).find(({ option_sets }) => !option_sets.length)!;
    await TestBed.inject(CartService).addForShop({ product: { id, price, shop_id }, qty: 2, options: [] }, 1);
    // As in another window, which still shows the ordered cart.
    TestBed.inject(Checkout).choose({ comment: 'Allergic to peanuts!' });
    await phone();
    await open();
    expect(TestBed.inject(Checkout).order().comment).toBe('');
  });

  it('is paid as chosen when the phone has ended the page while its customer was in the bank’s app', async () => {
    offerAll();
    await open('bank-transfer');
    const reservation_date = Date.now() + 7_200_000;
    TestBed.inject(Checkout).choose({ transfer_account: 'korea_bank_account', reservation_date });
    await phone();
    const checkout = TestBed.inject(Checkout);
    const asked = vi.spyOn(TestBed.inject(OrderService), 'checkoutInfo');
    await checkout.start('packing');
    expect(asked.mock.lastCall![3]).toBeUndefined();
    expect(checkout.order().reservation_date).not.toBe(reservation_date);
    await checkout.start('delivery');
    expect(checkout.order().reservation_date).toBe(reservation_date);
    await order();
    expect(city.tables.orders.all()).toMatchObject([{ payment_method: 'bank-transfer', bank_account: 'Hana 620' }]);
  });

  it('is paid as chosen after a declined card, though another window had changed the cart meanwhile', async () => {
    offerAll();
    await open();
    await change(7);
    const checkout = TestBed.inject(Checkout);
    checkout.choose({ payment_method: 'online-card', comment: 'No onions' });
    await order();
    atGateway = async (page) => comeBack(await pay(page, 2));
    await order();
    await checkout.start('delivery');
    await soon(() => expect(checkout.sums()).toBeDefined());
    expect(checkout.order()).toMatchObject({ payment_method: 'online-card', comment: 'No onions' });
  });

  it('takes no wishes along to another shop, with which another window has begun a cart', async () => {
    await open();
    const checkout = TestBed.inject(Checkout);
    checkout.choose({ comment: 'Table 4, as yesterday' });
    const { id, price, shop_id } = city.city.products.all().find((dish) => dish.shop_id !== 1 && !dish.is_stock)!;
    const dish = { product: { id, price, shop_id }, qty: 2, options: [] };
    await TestBed.inject(CartService).addForShop(dish, shop_id, { replace: true });
    await checkout.follow();
    expect([checkout.cart().shop_id, checkout.choice().comment]).toEqual([shop_id, undefined]);
  });

  it.each([true, false])(
    'remembers a typed request only if that is ticked, also after a look at the cart: %s',
    async (is) => {
      await TestBed.inject(UserService).saveIsSaveOrderComment(!is);
      await open();
      TestBed.inject(Checkout).choose({ comment: 'Ring at 5', isCommentSaved: is });
      await phone();
      await open();
      await order();
      expect(await TestBed.inject(UserService).getOrderComment()).toBe(is ? 'Ring at 5' : '');
    },
  );

  it('leaves out what another window has typed for another place', async () => {
    const tabs = await twoTabs();
    const beach = { lat: 16.06, lng: 108.246, address: '99 Võ Nguyên Giáp', address_detail: 'Gate 2' };
    await TestBed.inject(UserService).saveOrderShip(beach);
    tabs[0].get(Checkout).changeDoor('Room 302');
    await tabs[1].get(Checkout).start('delivery');
    expect(tabs[1].get(Checkout).ship()).toMatchObject({ address: beach.address, address_detail: 'Gate 2' });
  });

  it.each<[string, () => Promise<unknown>]>([
    [
      'a take-out is ordered',
      async () => {
        await TestBed.inject(Checkout).start('packing');
        TestBed.inject(Checkout).choose({ payment_method: 'meet-cash' });
        await order();
      },
    ],
    [
      'an order to another door is found',
      async () => {
        TestBed.inject(Checkout).changeDoor('Room 302');
        lose();
        await order();
        TestBed.inject(Checkout).changeDoor('Room 5');
        await learn();
      },
    ],
  ])('keeps a typed door that wasn’t ordered when %s', async (_, happens) => {
    await open();
    const checkout = TestBed.inject(Checkout);
    checkout.changeDoor('Room 5');
    await happens();
    expect(dishes()).toEqual([2]);
    await checkout.start('delivery');
    expect(checkout.ship().address_detail).toBe('Room 5');
  });

  it('takes nothing along to another place, also when its first answer is lost', async () => {
    changeAnswers(({ order }) => (order.ship.address += ', Đà Nẵng'));
    await open();
    const checkout = TestBed.inject(Checkout);
    expect(checkout.ship()).toMatchObject({ address: '24 An Thượng 4, Đà Nẵng', address_detail: '2F' });
    checkout.changeDoor('Room 302');
    const beach = { lat: 16.06, lng: 108.246, address: '99 Võ Nguyên Giáp', address_detail: 'Gate 2' };
    // For a form on another page.
    await TestBed.inject(LocationEventService).publishAddressSelected(beach, false);
    expect(checkout.ship()).toMatchObject({ address_detail: 'Room 302' });
    vi.spyOn(TestBed.inject(OrderService), 'checkoutInfo').mockReturnValueOnce(throwError(() => 'Server Error'));
    await TestBed.inject(LocationEventService).publishAddressSelected(beach);
    await soon(() => expect(checkout.errorGetCheckout()).toBe(true));
    await checkout.getCheckoutInfo();
    expect(checkout.ship()).toMatchObject({ address: '99 Võ Nguyên Giáp, Đà Nẵng', address_detail: 'Gate 2' });
  });

  it.each([1, 3, 5, 6])('orders what was seen, on random way %s through the page', async (seed) => {
    const { city: town, tables, tree } = city;
    const throws = dice(seed);
    const any = <T>(things: readonly T[]) => things[throws(things.length)];
    const methods = ['online-card', 'meet-cash'];
    town.shops.change(town.shops.get(1)!, { payment_methods: methods.join(), is_point: true });
    for (const issued of town.issuedVouchers.all()) town.issuedVouchers.change(issued, { used_at: null });
    for (const card_no of ['400552XXX0001', '970436XXX0018']) {
      tables.cards.add({ user_id: 1, card_no, card_type: 'VC', token_exp: '1229' });
    }
    const places = ['24 An Thượng 4', '99 Võ Nguyên Giáp'].map((address, at) => {
      return { lat: 16.05 + at / 100, lng: 108.245, address, address_detail: `Gate ${at}` };
    });

    await phone(provideIonicAngular());
    await change(6);
    const page = TestBed.createComponent(CheckoutPage);
    const [checkout, placing] = [Checkout, Placing].map((part) => page.debugElement.injector.get<unknown>(part)) as [
      Checkout,
      Placing,
    ];
    const all = (part: string) => [...(page.nativeElement as HTMLElement).querySelectorAll<HTMLInputElement>(part)];
    const type = (part: string, text: string) => {
      const [field] = all(part);
      field.value = text;
      field.dispatchEvent(new Event('input'));
      return text;
    };
    const timeOf = (date: string | number) =>
      TestBed.inject(DateToDayPipe).transform(shopTime(date, 'Asia/Ho_Chi_Minh'), '', 'LLL');
    const drawn = async () => {
      await soon(() => expect(checkout.sums()).toBeDefined());
      await page.whenStable();
    };
    const read = () => ({
      total: Number(all('.main span').at(-1)!.textContent.replace(/\D/g, '')),
      address: all('app-checkout-place strong')[0].textContent,
      door: all('app-checkout-place input')[0].value,
      note: all('app-checkout-wishes input')[0].value,
      time: all('app-checkout-wishes strong')[0].textContent,
      method: methods[all('app-checkout-payment .row input').findIndex(({ checked }) => checked)],
      card: all('nav [aria-pressed=true]')[0]?.ariaLabel,
    });
    /** Each changes something, and returns what the page must show from then on. */
    const steps: (() => Partial<ReturnType<typeof read>>)[] = [
      () => {
        const { id, card_no } = any(checkout.paymentInfo()!.user_payments);
        checkout.choose({ card: { user_payment_id: id } });
        return { card: card_no };
      },
      () => {
        const method = throws(methods.length);
        all('app-checkout-payment .row input')[method].click();
        return { method: methods[method] };
      },
      () => {
        const reservation_date = Math.ceil(Date.now() / 3_600_000 + throws(20)) * 3_600_000;
        checkout.choose({ reservation_date });
        return { time: timeOf(reservation_date) };
      },
      () => ({ door: type('app-checkout-place input', `${throws(30)}F`) }),
      () => ({ note: type('app-checkout-wishes input', any(['No onions', 'Please ring', ''])) }),
      () => {
        const place = any(places);
        void TestBed.inject(LocationEventService).publishAddressSelected({ ...place });
        return { address: place.address, door: place.address_detail };
      },
      ...[
        () => checkout.choose({ user_coupon_id: any(checkout.userCoupons().filter(({ disabled }) => !disabled))?.id }),
        () => checkout.choose({ use_point: any(checkout.shopInfo()!.point_options)?.use_point }),
        () => void checkout.askAnew(),
        () => town.products.of(1).forEach((dish) => town.products.change(dish, { price: dish.price + 1000 })),
      ].map((quiet) => () => (quiet(), {})),
    ];
    const chosen: ReturnType<(typeof steps)[0]> = {};
    await drawn();
    for (let step = 0; step < 15; step++) {
      Object.assign(chosen, any(steps)());
      // Sometimes continues before the page is drawn again.
      if (throws(2)) await drawn();
    }
    void checkout.askAnew();

    let card: string | undefined;
    atGateway = async (gateway) => {
      card = tables.cards.get(tables.invoices.all().at(-1)!.card_id)?.card_no;
      await TestBed.inject(PaymentReturn).save('one-pay', await pay(gateway), '');
    };
    let seen: ReturnType<typeof read> | undefined;
    // The first taps may only show changed amounts.
    for (let tap = 0; tap < 3 && !tables.orders.size; tap++) {
      await drawn();
      seen = read();
      all('.main')[0].click();
      await soon(() => expect(placing.ordering()).toBe(false));
    }
    expect(seen).toMatchObject({ ...chosen, ...(seen?.method !== 'online-card' && { card: undefined }) });
    const [{ id }] = tables.orders.all();
    for (const order of [tables.orders.get(id), tree.get(`transaction/order_shops/1/${id}`)] as Order[]) {
      expect({
        total: order.grand_total,
        address: order.ship?.address,
        door: order.ship?.address_detail,
        note: order.comment,
        time: order.reservation_date ? timeOf(order.reservation_date) : '지금',
        method: order.payment_method,
        card,
      }).toEqual(seen);
    }
  });

  const comeBack = async (answer: object) => {
    await phone();
    await TestBed.inject(Router).navigateByUrl('/payments/one-pay/result');
    await learn();
    await TestBed.inject(PaymentReturn).save('one-pay', answer, '');
  };

  async function expectOne({ payments }: { payments: number }): Promise<void> {
    const count = (path: string) => Object.keys(city.tree.get<object>(path) ?? {}).length;
    await soon(async () => {
      const [placed] = city.tables.orders.all();
      expect({
        orders: city.tables.orders.size,
        rooms: count('chats/rooms'),
        messages: count(`chats/messages/${placed?.room_id}`),
        copies: [
          count('transaction/orders'),
          count('transaction/order_shops/1'),
          count('transaction/order_users/process/1'),
        ],
        ordered: city.tree.get(`transaction/orders/${placed?.id}/items/0/qty`),
        calls: calls.length,
        payments: city.tables.invoices.all().filter(({ status }) => status === 'paid').length,
        cart: await TestBed.inject(CartService).getCart(),
      }).toEqual({
        orders: 1,
        rooms: 1,
        messages: 1,
        copies: [1, 1, 1],
        ordered: 2,
        calls: 1,
        payments,
        cart: undefined,
      });
    });
  }
});
