import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';

import { Order } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { WorkerLocation } from '@/realtime/records';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';

import { provideTextsIn } from '../../../testing/texts';
import { joinWorkers } from './joined-workers';
import { OrderMap } from './order-map';

const shop = { name: '<b>Ba</b>', address: '64 Trần Bạch Đằng', lat: '16.06', lng: '108.24' };
const ship = { buyer_name: 'Mina', address: '24 An Thượng 4', lat: 16.05, lng: 108.24 };

describe('the map of an order', () => {
  const places = new Subject<WorkerLocation | null>();
  const ride = (lat: number) => places.next({ name: 'Hùng', lat, lng: 108.24, timestamp: 1 } as WorkerLocation);

  async function open(isDevice: boolean, fields: object = {}) {
    const order = { id: 7, type: 'delivery', worker_id: 5, shop, ship, ...fields } as unknown as Order;
    TestBed.configureTestingModule({
      providers: [
        OrderMap,
        provideTextsIn('en'),
        { provide: OrderService, useValue: { getByIdLocation: () => of(order) } },
        { provide: UserService, useValue: { getLocale: () => Promise.resolve('ja') } },
        { provide: WorkerRealtimeService, useValue: { getWorkerLocation: () => places } },
      ],
    });
    const map = TestBed.inject(OrderMap);
    await map.open(7, isDevice);
    return map;
  }
  const shown = (map: OrderMap) => map.markers().map(({ id }) => id);

  it('goes along with the deliverer in a browser, but never pulls against a finger', async () => {
    const map = await open(false);
    expect([map.camera().lat, map.opened(), shown(map)]).toEqual([16.05, 'ship', ['shop', 'ship']]);
    places.next(null);
    expect(map.center('worker')).toBe(false);
    ride(16.058);
    expect([map.camera().lat, map.opened(), shown(map)]).toEqual([16.058, undefined, ['shop', 'ship', 'worker']]);
    map.isHeld = true;
    ride(16.056);
    expect([map.camera().lat, map.markers().at(-1)?.lat]).toEqual([16.058, 16.056]);
    map.isHeld = false;
    map.center('shop');
    ride(16.054);
    expect([map.camera().lat, map.opened()]).toEqual([16.054, 'shop']);
  });

  it('finds the deliverer once on a device, and stays there', async () => {
    const map = await open(true);
    for (const lat of [16.058, 16.056]) ride(lat);
    expect([map.camera().lat, map.markers().at(-1)?.lat]).toEqual([16.058, 16.056]);
  });

  it.each<[string, object, string[], number]>([
    ['is fetched', { type: 'packing' }, ['shop'], 16.05],
    ['is a table', { type: 'reservation' }, ['shop'], 16.05],
    ['is a table with a pick-up', { type: 'reservation', is_pickup: true }, ['shop', 'ship'], 16.05],
    ['goes nobody knows where', { ship: { ...ship, lat: 0 } }, ['shop'], 16.06],
    ['goes off the earth', { ship: { ...ship, lng: 1e15 } }, ['shop'], 16.06],
  ])('of one that %s', async (_, fields, markers, lat) => {
    const map = await open(false, { worker_id: null, ...fields });
    expect([shown(map), map.camera().lat]).toEqual([markers, lat]);
  });
});

it('the deliverers of several shops count once, where they were last heard', () => {
  const at = (timestamp: number, lat: number | undefined, rest: object) => ({
    name: 'Hùng',
    timestamp,
    lat,
    lng: 1,
    ...rest,
  });
  const [hung, ha, ...others] = joinWorkers(
    new Map([
      [10, [at(2, 16, { id: 5, order_id: '', order_count: 1 })]],
      [
        9,
        [
          at(1, 15, { id: 5, order_id: 48, order_count: 2 }),
          at(3, undefined, { id: 8, name: 'Hà' }),
          { id: 6, order_count: 0 },
        ],
      ],
    ]),
  );
  expect(hung).toMatchObject({ id: 5, lat: 16, timestamp: 2, order_id: 48, order_count: 3 });
  expect([ha.name, others]).toEqual(['Hà', []]);
});
