import { afterAll, beforeAll, expect, test } from 'vitest';

import { ids } from '../city/people';
import { openCity, type TestCity } from '../testing';

/**
 * People update their phones when they like. Earlier versions of the app write one after the other what ours writes at
 * once, go on after the backend has taken somebody's name from an order, and stop at the first refusal.
 */
type Person = keyof typeof ids;
/** A path to read, or paths and what they become. */
type Step = string | Record<string, unknown>;
type Request = [path: string, body: object];

const { customer, customer2, owner, worker } = ids;
let city: TestCity;

beforeAll(async () => {
  city = await openCity(...Object.keys(ids));
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
});
afterAll(() => city.close());

async function tokenOf(person: Person): Promise<string> {
  const body = JSON.stringify({ token: city.realtime.customToken(ids[person]) });
  const signIn = `${city.origin}/identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken?key=any`;
  return ((await (await fetch(signIn, { method: 'POST', body })).json()) as { idToken: string }).idToken;
}

// The ids of the orders at lunchtime, as the scene places them.
const [way, , , date, handed] = [48_201, 48_202, 48_203, 48_204, 48_205];
const job = 301;
/** Phones that were away still have the old total. */
const beforeNewFee = 200_000;

const copiesOf = (id: number, user: number) => [
  `transaction/orders/${id}`,
  `transaction/order_users/process/${user}/${id}`,
  `transaction/order_shops/1/${id}`,
];
const copiesOfJob = ['delivery_orders', 'agency_delivery_orders/1', 'shop_delivery_orders/1'].map(
  (home) => `transaction/${home}/${job}`,
);
const written = (copies: string[], fields: object): Step =>
  Object.fromEntries(copies.flatMap((copy) => Object.entries(fields).map(([name, to]) => [`${copy}/${name}`, to])));

const says = (who: number, room: string, ...members: number[]) => ({
  [`chats/rooms/${room}`]: { type: 'normal', type_id: '', last_created_at: 1 },
  ...Object.fromEntries(members.map((id) => [`chats/users/${room}/${id}`, { id }])),
  [`chats/messages/${room}/older-${who}`]: { user_id: who, message: 'Hi' },
  ...Object.fromEntries(
    members.map((id) => [`chats/messages_seens/${room}/older-${who}/no_seen_user_ids/${id}`, true]),
  ),
});
const counts = (room: string, ...members: number[]): Step[] =>
  members.flatMap((id) => {
    const entry = `chats/activities/${id}/${room}`;
    return [`${entry}/no_seen_count`, { [`${entry}/last_message`]: 'Hi', [`${entry}/no_seen_count`]: 2 }];
  });
const leaves = (who: number, room: string): Step[] => [
  { [`chats/users/${room}/${who}`]: null },
  { [`chats/activities/${who}/${room}`]: null },
];
const lets = (id: number, room: string): Step[] => [
  { [`transaction/worker_orders/${worker}/${id}`]: null },
  { [`delivery/shop_workers/1/${worker}/order_id`]: '' },
  `delivery/shop_workers/1/${worker}/order_count`,
  { [`delivery/shop_workers/1/${worker}/order_count`]: 0 },
  ...leaves(worker, room),
];
const sends: [Request, Step[]] = [
  [`/delivery-orders/${job}/delivery`, { worker_id: worker }],
  [
    {
      [`chats/users/room-agency/${worker}`]: { id: worker },
      [`chats/activities/${worker}/room-agency`]: { last_message: 'Hi' },
      [`chats/users/room-hand/${worker}`]: { id: worker },
      [`chats/activities/${worker}/room-hand`]: { last_message: 'Hi' },
      [`transaction/worker_orders/${worker}/${handed}`]: { id: handed },
    },
    written(copiesOfJob, { worker_id: worker }),
    written(copiesOf(handed, customer2), { worker_id: worker }),
  ],
];
const takesBack: [Request, Step[]] = [
  [`/delivery-orders/${job}/delivery`, { worker_id: '' }],
  [
    ...lets(handed, 'room-hand'),
    written(copiesOfJob, { worker_id: '' }),
    written(copiesOf(handed, customer2), { worker_id: '' }),
  ],
];
const ends = (by: number, id: number, user: number, status: number, room: string): Step[] => [
  { ...says(by, room, user, owner), [`transaction/orders/${id}/status`]: status },
  ...copiesOf(id, user)
    .slice(1)
    .map((copy) => ({ [copy]: null })),
  ...lets(id, room),
];

test.each<[string, Person, Request | undefined, Step[]]>([
  ['somebody answers in a room', 'customer', undefined, [says(customer, 'room-way', customer, owner, worker)]],
  ['everybody hears of it', 'customer', undefined, counts('room-way', customer, owner, worker)],
  ['an agency sends somebody', 'agency', ...sends],
  ['an agency takes the order from them', 'agency', ...takesBack],
  ['an agency sends them again', 'agency', ...sends],
  ['a deliverer gives the order back', 'worker', ...takesBack],
  [
    'an agency gives the job back',
    'agency',
    [`/delivery-orders/${job}/change-status/canceled`, {}],
    [
      ...copiesOfJob.slice(1).map((copy) => ({ [copy]: null })),
      written(copiesOfJob.slice(0, 1), { status: 'canceled', worker_id: '' }),
      written(copiesOf(handed, customer2), { agency_id: '', delivery_type: '' }),
    ],
  ],
  [
    'a deliverer completes an order',
    'worker',
    [`/orders/${way}/change-status/6`, {}],
    [
      { [`transaction/order_users/complete/${customer}/${way}`]: { id: way, grand_total: beforeNewFee } },
      ...ends(worker, way, customer, 6, 'room-way'),
    ],
  ],
  [
    'a customer leaves, and says so',
    'customer',
    undefined,
    [...leaves(customer, 'room-way'), 'chats/users/room-way', says(customer, 'room-way', owner)],
  ],
  [
    'a shop gives an order to its deliverer',
    'owner',
    [`/orders/${date}/delivery`, { delivery_type: 'shop', worker_id: worker, room_id: 'room-both' }],
    [
      {
        [`transaction/worker_orders/${worker}/${date}`]: { id: date },
        ...says(owner, 'room-both', owner, worker),
        [`chats/activities/${worker}/room-both`]: { last_message: 'Hi' },
      },
      written(copiesOf(date, customer2), { worker_id: worker }),
    ],
  ],
  [
    'a customer calls it off',
    'customer2',
    [`/orders/${date}/change-status/0`, {}],
    ends(customer2, date, customer2, 0, 'room-date'),
  ],
])('an earlier version of the app goes through when %s', async (_what, person, request, steps) => {
  if (request) expect((await city.ask('PUT', request[0], { as: person, body: request[1] })).status).toBe(200);
  await go(person, steps);
});

test('a deliverer’s report goes through as soon as one more shop has them under contract', async () => {
  const [shop] = city.city.shops.of(ids.owner2);
  city.city.shops.change(shop, { workers: [{ user_id: worker, is_approve: true }] });
  await Promise.resolve();
  const homes = [`workers_location/${worker}`, `shop_workers/1/${worker}`, `shop_workers/${shop.id}/${worker}`];
  await go('worker', [
    written(
      homes.map((home) => `delivery/${home}`),
      { name: 'Hùng', lat: 16.05, lng: 108.24 },
    ),
  ]);
});

async function go(person: Person, steps: Step[]): Promise<void> {
  const auth = await tokenOf(person);
  for (const step of steps) {
    const [path, init] =
      typeof step === 'string' ? [step, undefined] : ['', { method: 'PATCH', body: JSON.stringify(step) }];
    const { status } = await fetch(`${city.origin}/${path}/.json?auth=${auth}`, init);
    expect([step, status]).toEqual([step, 200]);
  }
}
