import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { Observable, switchMap, throwError } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { BrowserWindow } from '@/platform/browser-window';
import { MemoryStore } from '@/platform/key-value-store';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { CartService } from '@/shared/cart/cart-service';

import { sleeplessShop } from '../../../../sandbox/testing';
import { LiveCity, openLiveCity, soon } from '../../../testing/live-city';
import { PaymentReturn } from '../card/payment-return';
import { Checkout } from '../page/checkout';
import { OrderEnd } from './order-end';
import { Placing } from './placing';

const lost = (request: Observable<unknown>): Observable<never> =>
  request.pipe(switchMap(() => throwError(() => 'The line broke.')));

describe('one placing is one order', () => {
  let city: LiveCity;
  let store: MemoryStore;
  let calls: string[];
  let toasts: string[];
  let atGateway: (page: URL) => Promise<unknown>;

  beforeAll(async () => {
    city = await openLiveCity();
    sleeplessShop(city, { payment_methods: 'meet-cash,online-card', is_delivery: true, can_packing: true });
  });
  afterAll(() => city.close());

  const phone = async () => {
    const cover = { presentLoading: covering, presentCleanLoading: covering };
    const toast = (kind: string) => (text?: string) =>
      Promise.resolve(void toasts.push(`${kind} ${text ?? ''}`.trim()));
    store = await city.startPhone(
      [
        Checkout,
        Placing,
        { provide: AlertService, useValue: { confirm: agreeing } },
        { provide: LoadingService, useValue: cover },
        { provide: ModalController, useValue: {} },
        { provide: NavController, useValue: { navigateRoot: () => Promise.resolve(true) } },
        {
          provide: ToastService,
          useValue: {
            successTopToast: toast('success'),
            warningTopToast: toast('warning'),
            warningMiddleToast: toast('warning'),
            networkToast: toast('network'),
          },
        },
        { provide: BrowserWindow, useValue: { openHere: (url: string) => atGateway(new URL(url)) } },
      ],
      store,
    );
    await city.signIn('customer');
  };
  const covering = () => Promise.resolve({ dismiss: () => Promise.resolve(true) });
  const agreeing = (_question: string, agree: () => void) => {
    agree();
    return Promise.resolve({ onDidDismiss: () => Promise.resolve({}) });
  };

  beforeEach(async () => {
    city.clear();
    for (const { id } of [...city.book.orders.all()]) city.book.orders.remove(id);
    for (const { id } of [...city.book.invoices.all()]) city.book.invoices.remove(id);
    const device = { platform: '', user_agent: '', app_version: '', disabled_push: false, created_at: '' };
    city.book.devices.set('shop', { ...device, token: 'shop', user_id: 3 });
    [calls, toasts] = [[], []];
    city.book.deliver = (_token, push) => void calls.push(JSON.stringify(push));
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
    await checkout.start('delivery');
    await soon(() => expect(checkout.sums()).toBeDefined());
    checkout.form().patchValue({ payment_method: method as 'meet-cash' });
  };
  const order = () => TestBed.inject(Placing).orderConfirm();
  const breakOnce = <T extends object>(target: T, method: keyof T) => {
    const whole = target[method] as (...values: unknown[]) => Observable<unknown>;
    const spy = vi.spyOn(target, method as never) as unknown as { mockImplementationOnce(broken: unknown): void };
    spy.mockImplementationOnce((...values: unknown[]) => lost(whole(...values)));
  };
  const restart = async () => {
    await phone();
    await TestBed.inject(OrderEnd).init();
  };

  /** Pays with one of the gateway's cards, and answers the address to which it sends the browser back. */
  const pay = async (page: URL, card = 0) => {
    const body = new URLSearchParams({ ref: page.searchParams.get('ref')!, card: String(card) });
    const answer = await fetch(`${page.origin}/paygate/pay`, { method: 'POST', body, redirect: 'manual' });
    return Object.fromEntries(new URL(answer.headers.get('location')!, page).searchParams);
  };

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
        vi.spyOn(service, 'placeOrderNotificationV2').mockReturnValueOnce(throwError(() => 'Server Error'));
        await order();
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
        expect([city.book.orders.size, toasts]).toEqual([0, ['warning 결제에 실패 하였습니다']]);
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

  it('takes nothing along to another place, also when its first answer is lost', async () => {
    await open();
    const checkout = TestBed.inject(Checkout);
    checkout.orderShipForm().patchValue({ address_detail: 'Room 302' });
    vi.spyOn(TestBed.inject(OrderService), 'checkoutInfo').mockReturnValueOnce(throwError(() => 'Server Error'));
    const beach = { lat: 16.06, lng: 108.246, address: '99 Võ Nguyên Giáp', address_detail: 'Gate 2' };
    await TestBed.inject(LocationEventService).publishAddressSelected(beach);
    await soon(() => expect(checkout.errorGetCheckout()).toBe(true));
    await checkout.getCheckoutInfo();
    expect(checkout.ship()).toMatchObject({ address: '99 Võ Nguyên Giáp', address_detail: 'Gate 2' });
  });

  const comeBack = async (answer: object) => {
    await phone();
    await TestBed.inject(PaymentReturn).save('one-pay', answer, '');
  };

  async function expectOne({ payments }: { payments: number }): Promise<void> {
    const count = (path: string) => Object.keys(city.tree.get<object>(path) ?? {}).length;
    await soon(async () => {
      const [placed] = city.book.orders.all();
      expect({
        orders: city.book.orders.size,
        rooms: count('chats/rooms'),
        messages: count(`chats/messages/${placed?.room_id}`),
        copies: [
          count('transaction/orders'),
          count('transaction/order_shops/1'),
          count('transaction/order_users/process/1'),
        ],
        calls: calls.length,
        payments: city.book.invoices.all().filter(({ status }) => status === 'paid').length,
        cart: await TestBed.inject(CartService).getCart(),
      }).toEqual({ orders: 1, rooms: 1, messages: 1, copies: [1, 1, 1], calls: 1, payments, cart: undefined });
    });
  }
});
