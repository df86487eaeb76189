import type { City } from '../city/city';
import { isManager } from '../city/product-view';
import type { Agency, Shop } from '../city/records';
import type { Realtime } from '../realtime/realtime';
import type { AskedQuestion, Tables, Job, PlacedOrder } from './tables';

type World = { city: City; tables: Tables; realtime: Realtime };
type Values = Record<string, unknown>;

const isOver = ({ status }: PlacedOrder | Job) => [0, 6, 'completed', 'canceled'].includes(status);

const runnersOf = (place: Shop | Agency) =>
  'owner_id' in place ? [place.owner_id] : [place.user_id, place.master_user_id];

/**
 * Tells the live database what its rules ask for and people mustn't write: who runs what and delivers for whom, whose
 * each order, question and job is, what a room is about, and who may see where a deliverer is.
 */
export function tellRights(world: World): void {
  const { city, tables } = world;
  const { tree } = world.realtime;

  const tellPeople = () => {
    tree.set('rights', rightsOf(city));
    const workers = [...city.shops.all(), ...city.agencies.all()].flatMap((place) => place.workers);
    const known = Object.keys(tree.get<object>('placed/workers') ?? {}).map(Number);
    for (const id of new Set([...workers.map(({ user_id }) => user_id), ...known])) tellFollowers(world, id);
  };
  let isLate = false;
  // Not at once, as scenes change a thousand shops in a row.
  const tellSoon = () => {
    if (isLate) return;
    isLate = true;
    queueMicrotask(() => {
      isLate = false;
      tellPeople();
    });
  };
  for (const table of [city.people, city.shops, city.agencies]) table.changed = tellSoon;

  tables.orders.changed = (order) => {
    const before = tree.get<number>(`placed/orders/${order.id}/worker_id`);
    tree.update('placed', ofOrder(world, order));
    for (const worker of new Set([before, order.worker_id])) if (worker) tellFollowers(world, worker);
  };
  tables.questions.changed = (question) => tree.update('placed', ofQuestion(question));
  tables.jobs.changed = (job) => tree.update('placed', ofJob(job));

  const noted = [
    tables.orders.all().map((order) => ofOrder(world, order)),
    tables.questions.all().map(ofQuestion),
    tables.jobs.all().map(ofJob),
  ];
  tree.update('placed', Object.fromEntries(noted.flat().flatMap((values) => Object.entries(values))));
  tellPeople();
}

function rightsOf(city: City) {
  const rights: Record<number, { manager?: true; shops?: Values; agencies?: Values }> = {};
  for (const person of city.people.all()) if (isManager(person)) rights[person.id] = { manager: true };
  for (const kind of ['shops', 'agencies'] as const) {
    for (const place of city[kind].all()) {
      const give = (user: number, right: true | 'delivers') => (((rights[user] ??= {})[kind] ??= {})[place.id] = right);
      for (const { user_id, is_approve } of place.workers) if (is_approve) give(user_id, 'delivers');
      for (const user of runnersOf(place)) give(user, true);
    }
  }
  return rights;
}

const ofQuestion = ({ id, user_id, shop_id, room_id, status }: AskedQuestion): Values => ({
  [`questions/${id}`]: { user_id, shop_id, is_over: status !== 1 || null },
  [`rooms/${room_id}`]: `questions/${id}`,
});

const ofJob = (job: Job): Values => {
  const { id, shop_id, agency_id, worker_id, room_id, grand_total } = job;
  return {
    [`delivery_orders/${id}`]: { shop_id, agency_id, worker_id, is_over: isOver(job) || null, paid: { grand_total } },
    [`rooms/${room_id}`]: `delivery_orders/${id}`,
  };
};

const ofOrder = ({ city }: World, order: PlacedOrder): Values => {
  const { id, user_id, shop_id, agency_id, worker_id, room_id, delivery_type, delivery_room_id } = order;
  const { grand_total, payment_point, ship_price, grab_price, currency, payment_method, bank_account } = order;
  const paid = {
    grand_total,
    payment_point,
    ship_price,
    grab_price: grab_price ?? 0,
    currency,
    payment_method,
    bank_account: bank_account ?? '',
  };
  const is_over = isOver(order) || null;
  const inIt = worker_id ? [user_id, worker_id, city.agencies.get(agency_id)?.owner_id] : [];
  return {
    [`orders/${id}`]: { user_id, shop_id, agency_id, worker_id, is_over, paid },
    [`rooms/${room_id}`]: `orders/${id}`,
    ...Object.fromEntries(inIt.flatMap((one) => (one ? [[`carried/${shop_id}/${worker_id}/${one}`, true]] : []))),
    // Shop and deliverer talk without the customer.
    ...(delivery_type === 'shop' && {
      [`delivery/${id}`]: { shop_id, worker_id, is_over },
      [`rooms/${delivery_room_id}`]: `delivery/${id}`,
    }),
  };
};

/** For whom somebody delivers, and who waits for what they bring. */
function tellFollowers({ city, tables, realtime: { tree } }: World, worker: number): void {
  const works = ({ workers }: Shop | Agency) => workers.some((one) => one.user_id === worker && one.is_approve);
  const contracts = [...city.shops.all(), ...city.agencies.all()].filter(works).flatMap(runnersOf);
  const waiting = tables.orders
    .all()
    .filter((order) => order.worker_id === worker && !isOver(order))
    .flatMap(({ user_id, shop_id, agency_id }) => {
      const places = [city.shops.get(shop_id), city.agencies.get(agency_id)];
      return [user_id, ...places.flatMap((place) => (place ? runnersOf(place) : []))];
    });
  const told = [worker, ...contracts, ...waiting].map((id) => [id, true]);
  tree.set(`placed/workers/${worker}`, Object.fromEntries(told));
}
