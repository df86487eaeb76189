import type { City } from '../city/city';
import type { Person, Point, ShopWorker } from '../city/records';
import { word } from '../city/save';
import { said } from '../city/words';
import type { Realtime } from '../realtime/realtime';
import type { Book } from './book';
import { refuse, routes, signedIn, type Ask } from './context';
import { trees } from './live';

type Kind = 'shop' | 'agency';

interface Place extends Point {
  id: number;
  workers: ShopWorker[];
}

const placesOf = (city: City, kind: Kind) => (kind === 'shop' ? city.shops.all() : city.agencies.all());

const workerOf = (place: Place, userId: number) => place.workers.find(({ user_id }) => user_id === userId);

/** A deliverer's live entry at a business, and the business's at the deliverer: the app itself writes only positions. */
function show(realtime: Realtime, kind: Kind, place: Place, person: Person, at: Point, isReady: boolean): void {
  const entry = {
    id: person.id,
    name: person.name,
    email: person.email,
    avatar_url: person.avatar_url,
    [`${kind}_id`]: place.id,
    status: isReady ? 'ready' : '',
    lat: at.lat,
    lng: at.lng,
    timestamp: { '.sv': 'timestamp' },
  };
  const homes = [
    `delivery/${kind}_workers/${place.id}/${person.id}`,
    `delivery/worker_${kind === 'shop' ? 'shops' : 'agencies'}/${person.id}/${place.id}`,
  ];
  const values = trees.flatMap((root) =>
    homes.flatMap((home) => Object.entries(entry).map(([field, value]) => [`${root}${home}/${field}`, value])),
  );
  realtime.tree.update('', Object.fromEntries(values) as Record<string, unknown>);
}

const readiness = (kind: Kind, placeId: number, userId: number) => `${kind}/${placeId}/${userId}`;

/** The deliverers under contract begin the day in front of the door, ready to go. */
export function startShifts(city: City, book: Book, realtime: Realtime): void {
  for (const kind of ['shop', 'agency'] as const) {
    for (const place of placesOf(city, kind)) {
      for (const { user_id, is_approve } of place.workers) {
        const person = city.people.get(user_id);
        if (!person || !is_approve) continue;
        book.ready.add(readiness(kind, place.id, user_id));
        show(realtime, kind, place, person, { lat: place.lat + 0.0006, lng: place.lng - 0.0004 }, true);
      }
    }
  }
}

function businesses(ask: Ask, kind: Kind) {
  const { id: userId } = signedIn(ask);
  return placesOf(ask.city, kind).flatMap((place) => {
    const worker = workerOf(place, userId);
    if (!worker) return [];
    const { id, address, lat, lng } = place;
    const is_ready = ask.book.ready.has(readiness(kind, id, userId));
    const name = said(place, 'name', ask.locale);
    return [{ id, name, address, lat, lng, worker: { is_ready, is_approve: worker.is_approve } }];
  });
}

export const deliverers = routes({
  'GET /my-delivery-business': (ask) => ({
    contract_shops: businesses(ask, 'shop'),
    contract_agencies: businesses(ask, 'agency'),
  }),
  'GET /my-delivery-business-ids': (ask) => ({
    shop_ids: businesses(ask, 'shop').map(({ id }) => id),
    agency_ids: businesses(ask, 'agency').map(({ id }) => id),
  }),

  'PUT /my-delivery-business/:type/:id/ready': (ask) => {
    const user = signedIn(ask);
    const { type, id } = ask.params;
    const kind = (['shop', 'agency'] as const).find((one) => one === type);
    const place = kind && placesOf(ask.city, kind).find((one) => String(one.id) === id);
    if (!place || !workerOf(place, user.id)) throw refuse(404, 'Not found.');
    const isReady = ask.body['is_ready'] === '1';
    const key = readiness(kind, place.id, user.id);
    if (isReady) ask.book.ready.add(key);
    else ask.book.ready.delete(key);
    const [lat, lng] = [ask.body['lat'], ask.body['lng']].map((value) => Number(word(value)));
    show(ask.realtime, kind, place, user, lat && lng ? { lat, lng } : place, isReady);
    return {};
  },
});
