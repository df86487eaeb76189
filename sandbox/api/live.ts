import type { Job, PlacedOrder } from './tables';
import type { RequestContext } from './context';

/** Builds that aren't for production keep to a tree of their own. */
export const trees = ['', 'test/'];

/** The key of a room. It becomes part of paths. */
export const isRoom = (value: unknown): value is string => typeof value === 'string' && /^[\w-]{1,40}$/.test(value);

/**
 * Whether a phone may use this key for a new room. Used keys are refused: somebody who has left that room could get
 * back in by placing an order there.
 */
export const isNewRoom = ({ realtime: { tree } }: RequestContext, value: unknown): value is string =>
  isRoom(value) && tree.read(`placed/rooms/${value}`) === null;

/** Whether the live room lists this person among its members. */
export const isMember = ({ realtime: { tree } }: RequestContext, room: string, userId: number): boolean =>
  trees.some((root) => tree.read(`${root}chats/users/${room}/${userId}`) !== null);

/** Whether this person may be in the live room: its first words come before their membership. */
export const mayEnter = ({ realtime }: RequestContext, room: string, userId: number): boolean =>
  isRoom(room) && trees.some((root) => realtime.mayRead(userId, `${root}chats/messages/${room}`));

const open = ({ id, user_id, shop_id, worker_id }: PlacedOrder) => [
  `transaction/order_users/process/${user_id}/${id}`,
  `transaction/order_shops/${shop_id}/${id}`,
  ...(worker_id ? [`transaction/worker_orders/${worker_id}/${id}`] : []),
];

const master = ({ id }: PlacedOrder) => `transaction/orders/${id}`;

/** The copies of an order that are there. */
export const copiesOf = (
  { tree }: Pick<RequestContext['realtime'], 'tree'>,
  root: string,
  order: PlacedOrder,
): string[] => [master(order), ...open(order)].map((path) => root + path).filter((path) => tree.read(path) !== null);

/**
 * Writes into the live copies what the app leaves to the backend: prices, minutes, partners. Copies that aren't
 * there stay away.
 */
export function updateLive({ realtime }: RequestContext, order: PlacedOrder, fields: Record<string, unknown>): void {
  for (const root of trees) {
    const values = copiesOf(realtime, root, order).flatMap((copy) =>
      Object.entries(fields).map(([name, value]) => [`${copy}/${name}`, value ?? ''] as const),
    );
    realtime.tree.update('', Object.fromEntries(values));
  }
}

/** Takes somebody out of a room, and the room out of their list. */
const putOut = (person: number, room: string) => ({
  [`chats/users/${room}/${person}`]: null,
  [`chats/activities/${person}/${room}`]: null,
});

/** Whether the deliverer is neither the order's customer nor the shop's owner. */
export const isVisitor = ({ city }: RequestContext, { shop_id, user_id, worker_id }: PlacedOrder): boolean =>
  !!worker_id && worker_id !== user_id && worker_id !== city.shops.get(shop_id)?.user_id;

/**
 * Takes the shop's own deliverer out of the order's delivery room, when the order is over or somebody else brings it.
 */
export function leaveDeliveryRoom(context: RequestContext, order: PlacedOrder): void {
  if (order.delivery_type !== 'shop' || !isVisitor(context, order)) return;
  for (const root of trees) context.realtime.tree.update(root, putOut(order.worker_id!, order.delivery_room_id));
}

/** Moves an order that has ended from everybody's running orders to the customer's past ones, unless cancelled. */
export function closeLive(context: RequestContext, order: PlacedOrder): void {
  const { tree } = context.realtime;
  const { id, user_id, shop_id, worker_id, room_id, status, updated_at, delivery_time } = order;
  for (const root of trees) {
    const copy = tree.get<object>(root + master(order));
    if (!copy || copiesOf({ tree }, root, order).length < 2) continue;
    const closed = { ...copy, status, updated_at, delivery_time };
    const values: Record<string, unknown> = {
      [master(order)]: closed,
      ...(status === 6 && { [`transaction/order_users/complete/${user_id}/${id}`]: closed }),
      ...Object.fromEntries(open(order).map((path) => [path, null])),
    };
    const worker = `delivery/shop_workers/${shop_id}/${worker_id}`;
    if (worker_id) {
      if (isVisitor(context, order)) Object.assign(values, putOut(worker_id, room_id));
      const held = tree.get<{ order_count?: number }>(root + worker);
      if (held && order.delivery_type !== 'agency') {
        values[`${worker}/order_id`] = '';
        values[`${worker}/order_count`] = Math.max(0, (held.order_count ?? 0) - 1);
      }
    }
    tree.update(root, values);
  }
}

/** How many jobs each of an agency's deliverers has, for whoever chooses one of them. */
export function countJobsLive({ tables, city, realtime: { tree } }: RequestContext, agencyId: number): void {
  const open = tables.jobs.of(agencyId).filter(({ status }) => status !== 'completed' && status !== 'canceled');
  for (const { user_id } of city.agencies.get(agencyId)?.workers ?? []) {
    const count = open.filter(({ worker_id }) => worker_id === user_id).length;
    for (const root of trees) {
      const entry = `${root}delivery/agency_workers/${agencyId}/${user_id}`;
      if (tree.read(entry) !== null) tree.set(`${entry}/order_count`, count);
    }
  }
}

/**
 * Takes the job out of the lists of shop and agency, says why in its room, and puts its former deliverer out of that.
 */
export function endJobLive(context: RequestContext, job: Job, message: string, deliverer: number | null): void {
  const { id, agency_id, shop_id, status, worker_id, room_id } = job;
  const isOut = deliverer && !worker_id && deliverer !== context.city.agencies.get(agency_id)?.owner_id;
  const { tree } = context.realtime;
  countJobsLive(context, agency_id);
  for (const root of trees) {
    if (tree.read(`${root}transaction/delivery_orders/${id}`) === null) continue;
    tree.update(root, {
      [`transaction/delivery_orders/${id}/status`]: status,
      [`transaction/delivery_orders/${id}/worker_id`]: worker_id ?? '',
      [`transaction/agency_delivery_orders/${agency_id}/${id}`]: null,
      [`transaction/shop_delivery_orders/${shop_id}/${id}`]: null,
      ...(isOut && putOut(deliverer, room_id)),
    });
    sayLive(context, root, job, message);
  }
}

/** A notice of the shop in the order's room. */
export function noticeLive(context: RequestContext, order: PlacedOrder, message: string): void {
  for (const root of trees) {
    if (context.realtime.tree.read(root + master(order)) !== null) sayLive(context, root, order, message);
  }
}

function sayLive(
  { realtime: { tree }, city, locale }: RequestContext,
  root: string,
  about: PlacedOrder | Job,
  message: string,
) {
  const owner = city.people.get(city.shops.get(about.shop_id)?.user_id);
  const now = { '.sv': 'timestamp' };
  const id = tree.pushKey();
  tree.set(`${root}chats/messages/${about.room_id}/${id}`, {
    id,
    user_id: owner?.id,
    user_name: owner?.name,
    user_avatar: owner?.avatar_url ?? '',
    message,
    status: 'pending',
    type: 'noti',
    locale,
    created_at: now,
    timestamp: now,
  });
}
