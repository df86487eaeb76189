import type { RequestContext } from './api/context';
import { tellPlace } from './api/deliverers';
import type { Person, Point } from './city/records';
import { pointOn, wayBetween } from './city/ways';

type World = Pick<RequestContext, 'city' | 'tables' | 'realtime'>;

/** Kilometres in a millisecond, at 20 km/h with all traffic lights. */
const speed = 20 / 3_600_000;
const second = 1000;

interface Trip {
  to: Point;
  way: Point[];
  since: number;
}

/** Where a deliverer rides: with an order from the shop to its customer, or else to a shop that has one for them. */
function errandOf({ city, tables }: World, { id }: Person): { from?: Point; to?: Point } {
  const orders = tables.orders.all().filter(({ worker_id, status }) => worker_id === id && status > 1 && status < 5);
  const carried = orders.find(({ status }) => status === 4);
  const shop = city.shops.get((carried ?? orders[0])?.shop_id);
  return carried ? { from: shop, to: carried.ship as Point } : { to: shop };
}

/** The deliverers ride through the streets by themselves, and their phones tell where they are. */
export function rideOut(world: World): () => void {
  const { city, realtime } = world;
  const trips = new Map<Person, Trip>();
  const step = () => {
    for (const person of city.people.all().filter(({ roles }) => roles.some(({ name }) => name === 'worker'))) {
      const now = Date.now();
      const before = trips.get(person);
      const { from, to } = errandOf(world, person);
      const here = before
        ? pointOn(before.way, (now - before.since) * speed)
        : (from ?? realtime.tree.get<Point>(`delivery/workers_location/${person.id}`));
      if (!here || !to) continue;
      if (before?.to !== to) trips.set(person, { to, way: wayBetween(here, to), since: now });
      tellPlace(realtime, person, here);
    }
  };
  const timer = setInterval(step, 2 * second);
  timer.unref();
  return () => clearInterval(timer);
}
