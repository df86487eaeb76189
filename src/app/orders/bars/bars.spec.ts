import { ApplicationRef, Type, inputBinding, outputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';

import { DeliveryOrder, Order } from '@/core/records/order';
import { UserService } from '@/core/user/user-service';
import { ConnectService } from '@/realtime/connect-service';

import { AgencyDeliveryOrderActions, AgencyDeliveryOrderWorkerActions, OwnerDeliveryOrderActions } from './job-bars';
import { OwnerOrderActions } from './owner-order-actions';
import { OwnerQuestionActions, UserQuestionActions } from './question-bars';
import { UserOrderActions } from './user-order-actions';
import { WorkerDeliveryActions, WorkerOrderActions } from './worker-actions';

const customer = 1;
const owner = 2;
const worker = 3;
const agent = 4;

const hour = 3_600_000;
const at = (hours: number) => new Date(Date.now() + hours * hour).toISOString();

const order = (changes: object): Order => ({
  id: 70,
  status: 1,
  type: 'delivery',
  user_id: customer,
  worker_id: worker,
  shop: { user_id: owner },
  timestamp: Date.now(),
  available_ship_partners: '',
  status_options: [{ value: '5', label: ' 도착 ' }],
  ...changes,
});
const job = (status: string, worker_id: number | null = worker) =>
  ({
    id: 8,
    status,
    order_id: 70,
    worker_id,
    shop: { user_id: owner },
    agency: { owner_id: agent, owner: { id: agent } },
  }) as DeliveryOrder;

const isOffline = signal(false);

function signIn(id: number): void {
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTranslateService(),
      { provide: UserService, useValue: { getCurrentUser: () => Promise.resolve({ id }) } },
      { provide: ConnectService, useValue: { disconnectRealtime: isOffline } },
    ],
  });
}

/** The bar's buttons in their order; one that is disabled stands in brackets. */
async function buttonsOf(bar: Type<unknown>, input: string, record: object, user: number): Promise<string> {
  signIn(user);
  const fixture = TestBed.createComponent(bar, { bindings: [inputBinding(input, () => record)] });
  await fixture.whenStable();
  const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLButtonElement>('.actions button')];
  return buttons
    .map(({ disabled, textContent }) => (disabled ? `(${textContent.trim()})` : textContent.trim()))
    .join(' ');
}

afterEach(() => isOffline.set(false));

it.each<[string, object, user: number, string]>([
  ['a new delivery', { status: 1 }, owner, '2 주문취소|단계'],
  ['an order on the road', { status: 4 }, owner, '도착|단계 6 주문취소|단계'],
  ['a new order of another shop', { status: 1, type: 'packing' }, 99, '(2)'],
  ['a reservation without pick-up', { status: 2, type: 'reservation' }, owner, '3 6 주문취소|단계'],
  ['a packed order, which never goes out', { status: 4, type: 'packing' }, owner, '주문취소|단계'],
  ['an order that has ended', { status: 6 }, owner, '(주문취소|단계)'],
  [
    'one left open since yesterday',
    { status: 3, timestamp: Date.now() - 30 * hour },
    owner,
    '주문마감 (주문취소|단계)',
  ],
  [
    'an order booked for later',
    { status: 2, timestamp: Date.now() - 48 * hour, reservation_date: at(2) },
    owner,
    '3 주문취소|단계',
  ],
  [
    'a partner that the shop may use',
    { status: 3, shop_delivery_type: 'grab', available_ship_partners: 'app,grab' },
    owner,
    '4 주문취소|단계 그랩열기',
  ],
  [
    'a courier who rides, whatever was chosen since',
    {
      status: 3,
      shop_delivery_type: 'app',
      available_ship_partners: null,
      progress_lalamove_api_order: { lalamove_status: 'ON_GOING' },
    },
    owner,
    '4 주문취소|단계 라라무브',
  ],
  [
    'its own people, who may deliver as no partners are named',
    { status: 3, shop_delivery_type: 'app', available_ship_partners: null },
    owner,
    '4 주문취소|단계 자체배달',
  ],
  [
    'a delivery that was agreed in the room',
    { status: 3, shop_delivery_type: 'etc', available_ship_partners: null },
    owner,
    '4 주문취소|단계',
  ],
  [
    'a partner after a blank, which doesn’t count',
    { status: 3, shop_delivery_type: 'app', available_ship_partners: 'grab, app' },
    owner,
    '4 주문취소|단계',
  ],
])('shows the shop its buttons for %s', async (_, changes, user, buttons) => {
  expect(await buttonsOf(OwnerOrderActions, 'order', order(changes), user)).toBe(buttons);
});

it.each<[string, object, user: number, string]>([
  ['a new order', { status: 1 }, customer, '주문취소|단계 주문상세 내위치전송 주문위치'],
  ['an order that the shop has begun', { status: 2 }, customer, '(주문취소|단계) 주문상세 내위치전송 주문위치'],
  [
    'a booked table, which can still be given up',
    { status: 2, reservation_date: at(2) },
    customer,
    '주문취소|단계 주문상세 내위치전송 주문위치',
  ],
  [
    'an order left open',
    { status: 4, timestamp: Date.now() - 48 * hour },
    customer,
    '주문마감 (주문취소|단계) 주문상세 (내위치전송) 주문위치',
  ],
  [
    'an order that is over',
    { status: 6, timestamp: Date.now() - 48 * hour },
    customer,
    '(주문취소|단계) 주문상세 (내위치전송) 주문위치',
  ],
])('shows the customer their buttons for %s', async (_, changes, user, buttons) => {
  expect(await buttonsOf(UserOrderActions, 'order', order(changes), user)).toBe(buttons);
});

it.each<[string, object, string]>([
  ['received', { status: 1 }, '2 내위치전송'],
  ['on the road', { status: 4 }, '도착|단계 6 내위치전송'],
  ['for an agency', { status: 5, delivery_order_id: 8 }, '6 내위치전송 배달수락|단계 배달수락취소'],
  ['left open', { status: 4, timestamp: Date.now() - 48 * hour }, ''],
  ['over', { status: 6 }, ''],
])('shows the deliverer their buttons for an order that is %s', async (_, changes, buttons) => {
  expect(await buttonsOf(WorkerOrderActions, 'order', order(changes), worker)).toBe(buttons);
});

it.each<[string, number | null, agency: string, shop: string]>([
  ['pending', null, '배달배정 배달접수 배달취소', '배달취소 주문상세 배달위치 내위치전송'],
  ['reception', null, '배달배정 배달완료|단계 배달취소', '배달취소 주문상세 배달위치 내위치전송'],
  ['processing', worker, '배달완료|단계 배달취소 배달배정', '배달취소 주문상세 배달위치 내위치전송'],
  ['completed', worker, '', '주문상세 배달위치 내위치전송'],
  ['canceled', null, '', '주문상세 배달위치 내위치전송'],
])('shows agency and shop their buttons for a %s job, with deliverer %s', async (status, rider, agency, shop) => {
  expect(await buttonsOf(AgencyDeliveryOrderActions, 'deliveryOrder', job(status, rider), agent)).toBe(agency);
  TestBed.resetTestingModule();
  expect(await buttonsOf(OwnerDeliveryOrderActions, 'deliveryOrder', job(status, rider), owner)).toBe(shop);
});

it.each<[string, Type<unknown>, string, object, string]>([
  ['shop', OwnerOrderActions, 'order', order({ status: 1 }), '(2) (주문취소|단계)'],
  [
    'shop of an order left open',
    OwnerOrderActions,
    'order',
    order({ status: 3, timestamp: 1 }),
    '주문마감 (주문취소|단계)',
  ],
  ['customer', UserOrderActions, 'order', order({ status: 1 }), '(주문취소|단계) (주문상세) 내위치전송 (주문위치)'],
  ['deliverer', WorkerOrderActions, 'order', order({ status: 5 }), '(6) 내위치전송'],
  ['delivery room', WorkerDeliveryActions, 'order', order({}), '주문상세 주문위치 내위치전송'],
  [
    "agency's deliverer",
    AgencyDeliveryOrderWorkerActions,
    'deliveryOrder',
    job('pending'),
    '(배달수락|단계) (배달수락취소)',
  ],
  ['customer with a question', UserQuestionActions, 'question', { status: 1 }, '(문의종료) (메뉴고르기) (내위치전송)'],
  ['shop that is asked', OwnerQuestionActions, 'question', { status: 1 }, '(문의종료)'],
])('locks what needs a connection while there is none, for the %s', async (who, bar, input, record, buttons) => {
  isOffline.set(true);
  expect(await buttonsOf(bar, input, record, who === 'customer' ? customer : owner)).toBe(buttons);
});

describe('a tap', () => {
  const heard: string[] = [];
  const shown = signal(order({}));
  let main: () => HTMLButtonElement;

  beforeEach(() => {
    heard.length = 0;
    signIn(owner);
    const fixture = TestBed.createComponent(OwnerOrderActions, {
      bindings: [
        inputBinding('order', shown),
        outputBinding('ChangeCookingStatus', (to) => heard.push(`minutes, ${String(to)}`)),
        outputBinding('ChangeOrderStatus', (to) => heard.push(String(to))),
      ],
    });
    main = () => (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('.main')!;
    return () => fixture.destroy();
  });
  const isReady = () => vi.waitFor(() => expect(main().closest('[aria-disabled]')).toBeNull());

  it('asks a kitchen for its minutes first', async () => {
    for (const type of ['delivery', 'reservation']) {
      shown.set(order({ status: 2, type }));
      await TestBed.inject(ApplicationRef).whenStable();
      await isReady();
      main().click();
    }
    expect(heard).toEqual(['minutes, 3', '3']);
  });

  it('that comes twice takes one step, although the next one has come into its place', async () => {
    const button = async (status: number) => {
      shown.set(order({ status }));
      await vi.waitFor(() => expect(main().textContent.trim()).toBe(status === 4 ? '도착|단계' : '6'));
      return main();
    };
    (await button(4)).click();
    (await button(5)).click();
    expect(heard).toEqual(['5']);
    await isReady();
    main().click();
    expect(heard).toEqual(['5', '6']);
  });
});
