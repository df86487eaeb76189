import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { DeliveryOrder, Order, Question } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';

import { provideTextsIn } from '../../../testing/texts';
import { ChatUtil } from './chat-util';

const people = { customer: 1, owner: 2, master: 3, worker: 4, agency: 5, manager: 6, stranger: 7 };
type Name = keyof typeof people;
const names = Object.keys(people) as Name[];
const roles = (name: Name) => (name === 'manager' ? [{ name: 'shop-area-manager' }] : []);
const user = (name: Name) => ({ id: people[name], avatar_url: `${name}.png`, roles: roles(name) }) as unknown as User;

const shop = { user_id: '2', master_user_id: '3', name: 'Pho', owner: { id: 2, avatar_url: 'shop.png' } as User };
const orderIn = (status: OrderStatus, more: object = {}) =>
  ({ id: 70, status, user_id: 1, worker_id: '4', shop_id: 9, shop, ship: { buyer_name: 'Kim' }, ...more }) as Order;
const question = { id: 80, status: 1, user_id: '1', shop_id: 8, shop, buyer: { name: 'Kim' } } as Question;
const jobIn = (status: string) =>
  ({
    id: 90,
    status,
    order_id: 70,
    worker_id: 4,
    shop,
    agency: { name: 'Ride', owner_id: 5, owner: { id: 5 } },
  }) as DeliveryOrder;

let signedIn: User | null;
let rights: ChatUtil;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTextsIn('en'),
      { provide: UserService, useValue: { getCurrentUser: () => Promise.resolve(signedIn) } },
    ],
  });
  rights = TestBed.inject(ChatUtil);
});

const whoMay = (may: (user: User) => boolean) => names.filter((name) => may(user(name))).join(' ');

async function whoMayRead(may: () => Promise<boolean>) {
  const readers: Name[] = [];
  for (const name of names) {
    signedIn = user(name);
    if (await may()) readers.push(name);
  }
  return readers.join(' ');
}

it.each<[string, OrderStatus, object, string, string]>([
  ['cancelled', 0, {}, 'customer owner master manager', ''],
  ['received', 1, {}, 'customer owner master worker manager', 'customer owner master'],
  ['confirmed', 2, {}, 'customer owner master worker manager', 'owner master'],
  ['booked', 2, { reservation_date: '2026-12-24' }, 'customer owner master worker manager', 'customer owner master'],
  ['in preparation', 3, { reservation_date: '2026-12-24' }, 'customer owner master worker manager', 'owner master'],
  ['at the door', 5, {}, 'customer owner master worker manager', 'owner master'],
  ['completed', 6, {}, 'customer owner master manager', ''],
])('settles who may read and cancel an order that is %s', async (_, status, more, readers, cancellers) => {
  const order = orderIn(status, more);
  expect(await whoMayRead(() => rights.canOrderReadAnd(order))).toBe(readers);
  expect(whoMay((person) => rights.canOrderCancel(order, person))).toBe(cancellers);
  expect(whoMay((person) => rights.canCancelOrder(order, person))).toBe('customer owner master');
  expect(whoMay((person) => rights.canReadOrder(order, person))).toBe('owner master worker');
  expect(whoMay((person) => rights.canUpdateOrder(order, person))).toBe('customer owner master worker');
});

it.each([
  ['pending', 'owner master agency'],
  ['processing', 'owner master agency'],
  ['completed', ''],
  ['canceled', ''],
])('settles who may read and cancel a delivery order that is %s', async (status, cancellers) => {
  const job = jobIn(status);
  expect(await whoMayRead(() => rights.canDeliveryOrderReadAnd(job))).toBe('owner master worker agency manager');
  expect(whoMay((person) => rights.canDeliveryOrderCancel(job, person))).toBe(cancellers);
});

it('tells the roles apart', async () => {
  const order = orderIn(1);
  const job = jobIn('pending');
  expect(await whoMayRead(() => rights.canQuestionReadAnd(question))).toBe('customer owner master manager');
  expect(whoMay((person) => rights.iamShop(question, person))).toBe('owner master');
  expect(whoMay((person) => rights.earnsPoints(order, person))).toBe('');
  // An owner may deliver it themselves.
  const paid = orderIn(1, { payment_point: 500, worker_id: people.owner });
  expect(whoMay((person) => rights.earnsPoints(paid, person))).toBe('owner master');
  expect(whoMay((person) => rights.iamUser(order, person))).toBe('customer');
  expect(whoMay((person) => rights.iamWorker(order, person))).toBe('worker');
  expect(whoMay((person) => rights.iamAgency(job, person))).toBe('agency');
  expect(whoMay((person) => rights.iamAgencyWorker(job, person))).toBe('worker');
});

it('a missing id matches nobody', async () => {
  signedIn = null;
  const blank: Order = { id: 70, status: 1 };
  expect(await rights.canOrderReadAnd(blank)).toBe(false);
  expect(rights.canOrderCancel(blank, {})).toBe(false);
  expect(rights.iamUser(blank, {})).toBe(false);
  expect(rights.iamShop(undefined, user('owner'))).toBe(false);
  expect(rights.iamAgencyWorker({ id: 90, worker_id: 4 }, user('worker'))).toBe(false);
});

it('names the people of a room', () => {
  const order = orderIn(1);
  const job = jobIn('pending');
  const sender = (name: Name, of?: Order) =>
    rights.chatUserName({ user_id: people[name], user_name: 'Own name' }, of, question);
  expect(names.map((name) => sender(name, order))).toEqual([
    'Own name',
    'Pho',
    'Representative manager',
    'Rider',
    'Own name',
    'Own name',
    'Own name',
  ]);
  expect([sender('owner'), sender('master')]).toEqual(['Pho', 'Own name']);

  const position = (name: Name, ...of: [Order?, Question?, DeliveryOrder?]) =>
    rights.chatUserPosition({ id: people[name] }, of[0], of[1], of[2]);
  expect(position('worker', order)).toBe('Rider');
  expect(position('master', undefined, question)).toBe('Representative manager');
  expect(position('owner', undefined, undefined, job)).toBe('Store owner');
  expect(position('agency', undefined, undefined, job)).toBe('Agency manager');
  expect(position('customer', order, question, job)).toBeUndefined();
  expect(rights.getShopOwnerAvatarUrl(shop, user('owner'))).toBe('shop.png');
  expect(rights.getShopOwnerAvatarUrl(shop, user('master'))).toBe('master.png');
});

it.each<[Name, string, string, string]>([
  ['customer', 'Beef noodles Delivery order', 'Pho', ''],
  ['master', '70 Kim Delivery order', '80 Kim', '90 Ride'],
  ['agency', '', '', '90 Pho'],
  ['manager', '', '', ''],
])('titles the rooms of the %s', async (name, order, ask, job) => {
  signedIn = user(name);
  const shop_name_locale_messages = { en: 'Beef noodles', ko: '쌀국수' };
  expect(await rights.orderChatTitleAnd(orderIn(1, { order_label: '배달', shop_name_locale_messages }))).toBe(order);
  expect(await rights.questionChatTitleAnd(question)).toBe(ask);
  expect(await rights.deliveryOrderTitleAnd(jobIn('pending'))).toBe(job);
});

it('counts the fare of a ride service in place of the delivery fee', () => {
  const amounts = { grand_total: '120.5', ship_price: '20', grab_price: '35' };
  expect(rights.orderGrandTotal(orderIn(3, { ...amounts, delivery_type: 'grab' }))).toBe(135.5);
  expect(rights.orderGrandTotal(orderIn(3, { ...amounts, delivery_type: 'shop' }))).toBe('120.5');
  expect(rights.orderGrandTotal(orderIn(3, { ...amounts, delivery_type: 'grab', grab_price: null }))).toBe('120.5');
});

it('knows what is still under way', () => {
  expect([0, 1, 5, 6].map((status) => rights.progressOrder(orderIn(status as OrderStatus)))).toEqual([
    false,
    true,
    true,
    false,
  ]);
  const courier = (lalamove_status: string) =>
    rights.disabledLalamove(orderIn(6, { progress_lalamove_api_order: { lalamove_status } }));
  expect([courier('PICKED_UP'), courier('COMPLETED')]).toEqual([false, true]);
  expect([2, '3', 4, 1, undefined].map((level) => rights.userLevelName(level))).toEqual([
    '실버',
    '골드',
    'VIP',
    '브론즈',
    '브론즈',
  ]);
});

it('counts who has not seen a message', () => {
  const marks = [{ id: 'a', no_seen_user_ids: { 1: true, 4: true, 5: true } as const }, { id: 'b' }];
  // The fifth has left the room without having read it.
  const members = [{ id: 1 }, { id: '4' }, { id: 3 }];
  expect(['a', 'b', 'gone'].map((id) => rights.messageNoSeenCount(marks, id, members))).toEqual([2, 0, 0]);
});
