import { Type, inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';

import { Order } from '@/core/records/order';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';

import { UserOrderItem } from '../history/user-order-item';
import { AgencyInfoItem } from './agency-info-item';
import { DeliveryProgress } from './delivery-progress';
import { ItemsInfoItem } from './items-info-item';
import { ShipInfoItem } from './ship-info-item';

const customer = 1;
const owner = 2;
const worker = 3;
let isManager = false;

const order = (changes: object): Order => ({
  id: 70,
  status: 1,
  type: 'delivery',
  currency: 'KRW',
  user_id: customer,
  worker_id: worker,
  shop: { user_id: owner },
  ship: { lat: '10.0' as never, lng: 106, buyer_name: 'Mina', telephone: '0905112201', address: '24 An Thuong 4' },
  ...changes,
});

async function show(card: Type<unknown>, inputs: object, user = owner): Promise<HTMLElement> {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([{ path: 'chats', children: [] }]),
      provideTranslateService(),
      { provide: Auth, useValue: { isManager: () => Promise.resolve(isManager) } },
      {
        provide: UserService,
        useValue: { getCurrentUser: () => Promise.resolve({ id: user }), getLocale: () => Promise.resolve('ko') },
      },
    ],
  });
  const bindings = Object.entries(inputs).map(([name, value]) => inputBinding(name, () => value as unknown));
  const fixture = TestBed.createComponent(card, { bindings });
  await fixture.whenStable();
  return fixture.nativeElement as HTMLElement;
}

const texts = (within: HTMLElement, selector: string) =>
  [...within.querySelectorAll(selector)].map((one) => one.textContent.replace(/\s+/g, ' ').trim());

it('shows each line at the price of its day, and says discounts without taking them off again', async () => {
  const product = { id: 1, name: 'Pho', price: '120' };
  const option = { name: 'Egg', price: 50 };
  const items = [
    { product, qty: 2, product_price: 0 },
    { product, qty: 2, product_price: '110', discount: 10 },
    { product: null, qty: 1, product_price: 30 },
    { product, qty: 3, options: [option], is_option_discount: true },
  ];
  const card = await show(ItemsInfoItem, { order: order({ items }) });
  expect(texts(card, 'ul .line')).toEqual([
    'Pho X 2 ₩240',
    'Pho X 2 ₩220 (10%)',
    '삭제된상품 ₩30',
    'Pho X 3 ₩360',
    'Egg ₩150 (0%)',
  ]);
});

it.each<[string, object, fees: string[], total: string]>([
  ['brought by the shop', {}, ['배달비₩20'], '₩150'],
  ['handed to a ride', { delivery_type: 'grab', grab_price: 35 }, ['배달비₩20', '새로운배달비₩35'], '₩165'],
  ['taken back from it', { delivery_type: 'shop', grab_price: 35 }, ['배달비₩20', '새로운배달비₩35'], '₩150'],
  ['fetched', { type: 'packing' }, [], '₩150'],
])('reckons the fee of an order that is %s', async (_, changes, fees, total) => {
  const card = await show(ItemsInfoItem, { order: order({ grand_total: '150', ship_price: 20, ...changes }) });
  expect(texts(card, '.amounts > div').filter((row) => row.includes('배달비'))).toEqual(fees);
  expect(texts(card, '.total strong')).toEqual([total]);
});

const ago = (hours: number) => Date.now() - hours * 3_600_000;

it('takes a review for three days, also where the clock is fifteen hours behind that of the shop', async () => {
  const canReview = async (hours: number) => {
    const [timestamp, created_at] = [ago(hours), new Date(ago(hours - 15)).toISOString()];
    const card = await show(UserOrderItem, { order: order({ status: 6, shop: { id: 9 }, timestamp, created_at }) });
    return card.textContent.includes('리뷰쓰기');
  };
  expect([await canReview(71.9), await canReview(72.1)]).toEqual([true, false]);
});

it('shows how to reach a customer for three hours, to managers longer', async () => {
  const canCall = async (hours: number, more: object = {}) => {
    const placed = order({ created_at: new Date(ago(hours)).toISOString(), ...more });
    return !!(await show(ShipInfoItem, { order: placed })).querySelector('[href^="tel:"]');
  };
  expect([await canCall(2.9), await canCall(3.1)]).toEqual([true, false]);
  const booked = (hours: number) => ({ timestamp: ago(30), reservation_date: new Date(ago(hours)).toISOString() });
  expect([await canCall(30, booked(-9)), await canCall(30, booked(3.1))]).toEqual([true, false]);
  expect(await canCall(30, { ...booked(-9), status: 0 })).toBe(false);
  isManager = true;
  expect(await canCall(30)).toBe(true);
  isManager = false;
});

it.each(['905112201', '0905112201'])('calls %s abroad as well', async (telephone) => {
  const agency = { calling_code: '84', telephone };
  const card = await show(AgencyInfoItem, { deliveryOrder: { agency } });
  expect(card.querySelector('a')!.href).toBe('tel:+84905112201');
});

const near = { lat: 10, lng: 106.01 };
const ride = (lalamove_status: string) => ({ progress_lalamove_api_order: { lalamove_status } });

it.each<[string, user: number, object, worker: object | undefined, string[]]>([
  ['the shop', owner, { status: 4, delivery_type: 'shop' }, near, ['배달직원 1.1 Km']],
  ['the shop', owner, { status: 4, delivery_type: 'agency' }, { lat: 0, lng: 106 }, ['대행사']],
  ['the shop', owner, { status: 4, delivery_type: 'grab' }, near, []],
  ['the shop', owner, { status: 3, ...ride('ASSIGNING_DRIVER') }, undefined, ['드라이버를 찾는중입니다']],
  ['the deliverer', worker, { status: 4 }, near, ['상점']],
  ['the customer', customer, { status: 4 }, near, ['배달을 시작 하였습니다', '1.1 Km']],
  ['the customer', customer, { status: 3, ...ride('ON_GOING') }, undefined, ['상품을 준비중입니다']],
  [
    'the customer',
    customer,
    { status: 4, ...ride('PICKED_UP') },
    undefined,
    ['배달을 시작 하였습니다', '픽업을 완료하였습니다'],
  ],
  ['the customer', customer, { status: 6, ...ride('PICKED_UP') }, near, ['배달이 완료되었습니다']],
])('tells %s where the delivery stands', async (_, user, changes, worker, chips) => {
  const strip = await show(DeliveryProgress, { order: order(changes), type: 'orders', worker }, user);
  expect(texts(strip, '.open')).toEqual(chips);
});

it('puts a chip away without following it', async () => {
  const strip = await show(DeliveryProgress, { order: order({ status: 4 }), type: 'orders', worker: near }, customer);
  strip.querySelectorAll<HTMLButtonElement>('.close')[1].click();
  await Promise.resolve();
  TestBed.tick();
  expect(texts(strip, '.open')).toEqual(['배달을 시작 하였습니다']);
});
