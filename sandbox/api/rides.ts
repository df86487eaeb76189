import type { CourierOrder, CourierStatus } from '../../src/app/core/records/courier';
import { courierFee } from '../city/delivery';
import { lengthOf, wayBetween } from '../city/ways';
import type { Point } from '../city/records';
import type { Tables, PlacedOrder, Ride } from './tables';
import type { RequestContext } from './context';
import { copiesOf, trees } from './live';

/** Extras that drivers offer; the app translates the texts. */
export const extras = [
  { value: 'THERMAL_BAG', label: '보온가방', desc: '음식이 식지 않도록 보온가방에 담아 배달합니다', price: 5000 },
  { value: 'ROUND_TRIP', label: '왕복', desc: '배달 후 가게로 돌아와 현금이나 물건을 전달합니다', price: 20_000 },
];

export const prices = (km: number, special_requests: string[], priority_fee = 0) => {
  const base_price = courierFee(0);
  const extra_mileage = courierFee(km) - base_price;
  const special_request_price = extras
    .filter(({ value }) => special_requests.includes(value))
    .reduce((sum, { price }) => sum + price, 0);
  const total_price = base_price + extra_mileage + special_request_price + priority_fee;
  return { base_price, extra_mileage, special_request_price, surcharge: 0, priority_fee, total_price };
};

export const placeOf = ({ lat, lng }: { lat?: number | string; lng?: number | string }): Point => ({
  lat: Number(lat),
  lng: Number(lng),
});

export const kmBetween = (from: Point, to: Point): number => lengthOf(wayBetween(from, to));

/** The ride as the app gets it. */
export function rideRecord(ride: Ride): CourierOrder {
  const { order_id: _order, key: _key, since: _since, way: _way, is_over: _over, special_requests, ...record } = ride;
  const km = kmBetween(placeOf(ride.stops[0]), placeOf(ride.stops[1]));
  return { ...record, ...prices(km, special_requests, ride.priority_fee), distance: Math.round(km * 1000) };
}

export const rideNow = (tables: Tables, orderId: number): Ride | undefined =>
  tables.rides.of(orderId).find(({ is_over }) => !is_over);

/** The running ride, and the last one that has ended. */
export function ridesOf(tables: Tables, orderId: number) {
  const now = rideNow(tables, orderId);
  const last = tables.rides
    .of(orderId)
    .filter(({ is_over }) => is_over)
    .at(-1);
  return {
    progress_lalamove_api_order: now ? rideRecord(now) : null,
    complete_lalamove_api_order: last ? rideRecord(last) : null,
  };
}

type World = Pick<RequestContext, 'tables' | 'realtime'>;

/** Writes the rides into all live copies of the order. */
export function showRide({ tables, realtime }: World, order: PlacedOrder): void {
  const rides = Object.entries(ridesOf(tables, order.id));
  for (const root of trees) {
    const values = copiesOf(realtime, root, order).flatMap((copy) =>
      rides.map(([name, ride]) => [`${copy}/${name}`, ride] as const),
    );
    realtime.tree.update('', Object.fromEntries(values));
  }
}

export function changeRide(world: World, ride: Ride, fields: Partial<Ride>): Ride {
  const { tables } = world;
  tables.rides.change(ride, fields);
  const order = tables.orders.get(ride.order_id);
  if (order) showRide(world, order);
  return ride;
}

const ended: CourierStatus[] = ['COMPLETED', 'CANCELED', 'REJECTED', 'EXPIRED'];
export const hasArrived = ({ lalamove_status }: Ride) => ended.includes(lalamove_status);
