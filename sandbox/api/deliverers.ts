import type { City } from '../city/city';
import type { Person, Point, Shop, ShopWorker } from '../city/records';
import { word } from '../city/save';
import { said } from '../city/words';
import type { Realtime } from '../realtime/realtime';
import type { Tables } from './tables';
import { refuse, routes, signedIn, type RequestContext } from './context';
import { trees } from './live';

type Kind = 'shop' | 'agency';

interface Place extends Point {
  id: number;
  workers: ShopWorker[];
}

const placesOf = (city: City, kind: Kind) => (kind === 'shop' ? city.shops.all() : city.agencies.all());

const workerOf = (place: Place, userId: number) => place.workers.find(({ user_id }) => user_id === userId);

const changeWorkers = ({ city }: RequestContext, kind: Kind, { id }: Place, workers: ShopWorker[]) =>
  kind === 'shop'
    ? city.shops.change(city.shops.get(id)!, { workers })
    : city.agencies.change(city.agencies.get(id)!, { workers });

/** A deliverer's live entry at a business, and the business's at the deliverer. */
const entriesOf = (kind: Kind, place: Place, userId: number) => [
  `delivery/${kind}_workers/${place.id}/${userId}`,
  `delivery/worker_${kind === 'shop' ? 'shops' : 'agencies'}/${userId}/${place.id}`,
];

const fieldsAt = (paths: string[], fields: object) =>
  Object.fromEntries(
    paths.flatMap((path) => Object.entries(fields).map(([name, value]) => [`${path}/${name}`, value as unknown])),
  );

/** Writes into the live lists whether somebody takes deliveries now. The app itself only writes positions there. */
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
  for (const root of trees) realtime.tree.update(root, fieldsAt(entriesOf(kind, place, person.id), entry));
}

const kinds = ['shop', 'agency'] as const;

/** What a deliverer's phone reports. */
export function tellPlace({ tree }: Realtime, person: Person, { lat, lng }: Point): void {
  const { id, name, email, avatar_url, calling_code, telephone } = person;
  const report = { id, name, email, avatar_url, calling_code, telephone, lat, lng, timestamp: { '.sv': 'timestamp' } };
  for (const root of trees) tree.set(`${root}delivery/workers_location/${id}`, report);
}

/** The businesses for which somebody delivers, once both sides have agreed. */
const contracts = (city: City, userId: number) =>
  kinds.flatMap((kind) =>
    placesOf(city, kind)
      .filter((place) => workerOf(place, userId)?.is_approve)
      .map((place) => ({ kind, place })),
  );

/**
 * The native app writes positions only into the deliverer's own record. Copies them to the lists of the businesses for
 * which they deliver.
 */
export function passPositionsOn(city: City, { tree }: Realtime): void {
  const passOn = (root: string, userId: number) => {
    const told = tree.get<Record<string, unknown>>(`${root}delivery/workers_location/${userId}`);
    if (!told) return;
    const { id, name, email, avatar_url = '', lat, lng, timestamp } = told;
    for (const { kind, place } of contracts(city, userId)) {
      const [entry, ...others] = entriesOf(kind, place, userId);
      if (tree.get(`${root}${entry}/timestamp`) === timestamp) continue;
      tree.update(root, fieldsAt([entry, ...others], { id, name, email, avatar_url, lat, lng, timestamp }));
    }
  };
  for (const root of trees) {
    const home = `${root}delivery/workers_location`;
    tree.listen(home, undefined, ({ path, data }) => {
      const changed =
        path === home ? Object.keys((JSON.parse(data) as object | null) ?? {}) : [path.slice(home.length + 1)];
      const users = new Set(changed.map((one) => Number(one.split('/')[0])));
      // Afterwards: the tree is still telling its listeners of the change.
      queueMicrotask(() => users.forEach((userId) => passOn(root, userId)));
    });
  }
}

/** Adds a new deliverer to a shop, who still has to agree. */
export function hire(context: RequestContext, shop: Shop, person: Person): void {
  const { city } = context;
  if (workerOf(shop, person.id)) return;
  changeWorkers(context, 'shop', shop, [...shop.workers, { user_id: person.id, is_approve: false }]);
  if (!person.roles.some(({ name }) => name === 'worker')) {
    city.people.change(person, { roles: [...person.roles, { name: 'worker' }] });
  }
}

export function dismiss(context: RequestContext, kind: Kind, place: Place, userId: number): void {
  const { tables, realtime } = context;
  const others = place.workers.filter(({ user_id }) => user_id !== userId);
  changeWorkers(context, kind, place, others);
  tables.ready.delete(readiness(kind, place.id, userId));
  const gone = Object.fromEntries(entriesOf(kind, place, userId).map((path) => [path, null]));
  for (const root of trees) realtime.tree.update(root, gone);
}

/** Takes this person off the deliverers of every shop and agency. */
export function leaveWork(context: RequestContext, userId: number): void {
  for (const kind of kinds) {
    for (const place of placesOf(context.city, kind))
      if (workerOf(place, userId)) dismiss(context, kind, place, userId);
  }
}

const readiness = (kind: Kind, placeId: number, userId: number) => `${kind}/${placeId}/${userId}`;

/** The deliverers under contract begin the day in front of a door, ready to go. */
export function startShifts(city: City, tables: Tables, realtime: Realtime): void {
  const doors = new Map<Person, Point>();
  for (const kind of kinds) {
    for (const place of placesOf(city, kind)) {
      for (const { user_id, is_approve } of place.workers) {
        const person = city.people.get(user_id);
        if (!person || !is_approve) continue;
        const at = doors.get(person) ?? { lat: place.lat + 0.0006, lng: place.lng - 0.0004 };
        doors.set(person, at);
        tables.ready.add(readiness(kind, place.id, user_id));
        show(realtime, kind, place, person, at, true);
      }
    }
  }
  for (const [person, at] of doors) tellPlace(realtime, person, at);
}

function businesses(context: RequestContext, kind: Kind) {
  const { id: userId } = signedIn(context);
  return placesOf(context.city, kind).flatMap((place) => {
    const worker = workerOf(place, userId);
    if (!worker) return [];
    const { id, address, lat, lng } = place;
    const is_ready = context.tables.ready.has(readiness(kind, id, userId));
    const name = said(place, 'name', context.locale);
    return [{ id, name, address, lat, lng, worker: { is_ready, is_approve: worker.is_approve } }];
  });
}

export const deliverers = routes({
  'GET /my-delivery-business': (context) => ({
    contract_shops: businesses(context, 'shop'),
    contract_agencies: businesses(context, 'agency'),
  }),
  'GET /my-delivery-business-ids': (context) => {
    const mine = contracts(context.city, signedIn(context).id);
    const idsOf = (kind: Kind) => mine.filter((one) => one.kind === kind).map(({ place }) => place.id);
    return { shop_ids: idsOf('shop'), agency_ids: idsOf('agency') };
  },

  'PUT /my-delivery-business/:type/:id/ready': (context) => {
    const user = signedIn(context);
    const { type, id } = context.params;
    const kind = kinds.find((one) => one === type);
    const place = kind && placesOf(context.city, kind).find((one) => String(one.id) === id);
    if (!place || !workerOf(place, user.id)) throw refuse(404, 'Not found.');
    const isReady = context.body['is_ready'] === '1';
    const approved = { user_id: user.id, is_approve: true };
    changeWorkers(
      context,
      kind,
      place,
      place.workers.map((one) => (one.user_id === user.id ? approved : one)),
    );
    const key = readiness(kind, place.id, user.id);
    if (isReady) context.tables.ready.add(key);
    else context.tables.ready.delete(key);
    const [lat, lng] = [context.body['lat'], context.body['lng']].map((value) => Number(word(value)));
    show(context.realtime, kind, place, user, lat && lng ? { lat, lng } : place, isReady);
    return {};
  },
});
