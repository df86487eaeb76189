import type { FastifyInstance } from 'fastify';

import type { CourierDriver } from '../src/app/core/records/courier';
import type { Ride } from './api/tables';
import { refuse, type RequestContext } from './api/context';
import { copiesOf, trees } from './api/live';
import { changeRide, hasArrived, placeOf } from './api/rides';
import type { City } from './city/city';
import { avatar } from './city/pictures';
import type { Point } from './city/records';
import { lengthOf, pointOn, wayBetween } from './city/ways';

type World = Pick<RequestContext, 'tables' | 'realtime'>;

const second = 1000;
const minute = 60 * second;
/** Kilometres in a millisecond, at 30 km/h. */
const speed = 30 / (60 * minute);
const search = 6 * second;

/** Where free drivers wait for the next ride. */
const stand: Point = { lat: 16.0614, lng: 108.229 };

const drivers: CourierDriver[] = [
  {
    id: 4101,
    name: 'Nguyễn Văn Tài',
    phone: '+84905330412',
    photo: avatar('man-beard-light'),
    plate_number: '43D1-227.16',
  },
  { id: 4102, name: 'Trần Quốc Bảo', phone: '84935118207', photo: null, plate_number: '43K1-904.51' },
  {
    id: 4103,
    name: 'Lê Thị Hạnh',
    phone: '+84914775093',
    photo: avatar('woman-student-light'),
    plate_number: '43H1-316.88',
  },
];

const ridden = ({ way, since }: Ride, now: number) => (now - since) * speed >= lengthOf(way);

/** One step of a ride, when it is time for it. */
function goOn(world: World, ride: Ride, now: number): void {
  const [shop, door] = ride.stops.map(placeOf);
  const move = (fields: Partial<Ride>) => changeRide(world, ride, { since: now, ...fields });
  const order = world.tables.orders.get(ride.order_id);
  switch (ride.lalamove_status) {
    case 'ASSIGNING_DRIVER': {
      if (now - ride.since < search) return;
      const driver = drivers[(ride.id + ride.driver_change_count) % drivers.length];
      const start = pointOn(wayBetween(shop, stand), 0.3);
      const way = wayBetween(start, shop);
      move({ lalamove_status: 'ON_GOING', driver, driver_assigned_at_timestamp: now, way });
      return;
    }
    case 'ON_GOING': {
      // At the shop the driver waits until the food is handed over.
      if (!ridden(ride, now) || !order || order.status < 4) return;
      move({ lalamove_status: 'PICKED_UP', way: wayBetween(shop, door) });
      return;
    }
    case 'PICKED_UP': {
      if (!ridden(ride, now)) return;
      const [from, to] = ride.stops;
      move({ lalamove_status: 'COMPLETED', stops: [from, { ...to, lalamove_pod_status: 'DELIVERED' }] });
      return;
    }
    default:
      // The shop sees for a while that it has arrived.
      if (now - ride.since > minute / 2) changeRide(world, ride, { is_over: true });
  }
}

const placeNow = ({ way, since }: Ride, now: number) => pointOn(way, (now - since) * speed);

/** Tells the order's master copy where the driver is. */
function report({ tables, realtime }: World, ride: Ride, now: number): void {
  const order = tables.orders.get(ride.order_id);
  if (!ride.driver || hasArrived(ride) || !order) return;
  const { lat, lng } = placeNow(ride, now);
  for (const root of trees) {
    const [copy] = copiesOf(realtime, root, order);
    const driver = `${copy}/progress_lalamove_api_order/driver`;
    if (copy && realtime.tree.get<Point>(driver)?.lat !== lat) realtime.tree.update(driver, { lat, lng });
  }
}

const ridesNow = ({ tables }: World) => tables.rides.all().filter(({ is_over }) => !is_over);

/** Moves the rides under way a quarter of an hour on, so that nobody has to wait for a late courier. */
export function later(_city: City, world: World): void {
  for (const ride of ridesNow(world)) {
    const { since, driver_assigned_at_timestamp: assigned } = ride;
    changeRide(world, ride, {
      since: since - 15 * minute,
      driver_assigned_at_timestamp: assigned && assigned - 15 * minute,
    });
  }
}

/** The courier is a company of its own, with drivers in the streets and a page about each ride. */
export function couriers(app: FastifyInstance, world: World): void {
  let ticks = 0;
  const timer = setInterval(() => {
    const now = Date.now();
    ticks++;
    for (const ride of ridesNow(world)) {
      goOn(world, ride, now);
      if (ticks % 3 === 0) report(world, ride, now);
    }
  }, second);
  timer.unref();
  app.addHook('onClose', () => clearInterval(timer));

  app.get<{ Params: { key: string } }>('/sandbox/courier/:key', ({ params }, reply) => {
    const ride = world.tables.rides.all().find(({ key }) => key === params.key);
    if (!ride) throw refuse(404, 'Not found.');
    const { lat, lng } = ride.driver && !hasArrived(ride) ? placeNow(ride, Date.now()) : placeOf(ride.stops[1]);
    const map = `/api/static-map?lat=${lat.toFixed(5)}&lng=${lng.toFixed(5)}&zoom=16&width=640&height=640`;
    return reply.type('text/html').send(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta http-equiv="refresh" content="3">
<title>Courier #${ride.lalamove_order_id}</title>
<style>
  body { margin: 0; color: #14213d; font: 16px/1.5 system-ui, sans-serif; }
  header { padding: 16px 20px; }
  img { display: block; width: 100%; height: 75vh; object-fit: cover; }
</style>
<header><b>#${ride.lalamove_order_id}</b> ${ride.lalamove_status}<br>${ride.driver?.name ?? ''} ${ride.driver?.plate_number ?? ''}</header>
<img src="${map}" alt="">
</html>`);
  });
}
