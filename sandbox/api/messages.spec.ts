import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'customer2', 'owner', 'worker', 'agency', 'manager');
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
});
afterAll(() => city.close());

interface Room {
  type: string;
  type_id: number;
}

it('has rooms at lunchtime whose members may read what they are about', async () => {
  const rooms = Object.entries(city.realtime.tree.get<Record<string, Room>>('chats/rooms')!);
  expect(rooms.map(([, { type }]) => type).sort()).toEqual([
    ...['delivery', 'delivery_orders', 'orders', 'orders', 'orders', 'orders', 'orders', 'questions'],
  ]);
  for (const [id, { type, type_id }] of rooms) {
    const page = `/chat-transaction-page/${type}/${type_id}/index`;
    const members = Object.keys(city.realtime.tree.get<object>(`chats/users/${id}`)!);
    const answers = await Promise.all(
      ['customer', 'customer2', 'owner', 'worker', 'agency'].map((as) => city.ask('GET', page, { as })),
    );
    const readers = [1, 2, 3, 5, 6].filter((_, i) => answers[i].status === 200).map(String);
    expect(readers, id).toEqual(expect.arrayContaining(members));
  }
});

it('writes the order out with ways to more, and keeps what the shop has noted to the shop', async () => {
  const order = city.tables.orders.all().find(({ room_id }) => room_id === 'room-way')!;
  order.comment = 'cash';
  const page = `/chat-transaction-page/orders/${order.id}/index`;
  const [mina, ba] = await Promise.all([
    city.ask('GET', page, { as: 'customer' }),
    city.ask('GET', page, { as: 'owner' }),
  ]);
  for (const link of [
    'openItem(1, event)">Bún chả Hà Nội</a>',
    'openOrderInvoice(&quot;meet-cash&quot;, null, event)">Cash</a>',
    'openTranslate(&quot;cash&quot;, event)">cash</a>',
  ]) {
    expect(mina.body.order.place_order_message).toContain(`<a href="#" onclick="ChatPage.${link}`);
  }
  expect(mina.body.shop_customer).toBeNull();
  expect(ba.body.shop_customer).toMatchObject({ id: 1, memo: expect.stringMatching(/./) });
});

it('remembers what was said about a past order when somebody looks at it, and lists no old chats', async () => {
  const order = city.tables.orders.of(1)[0];
  const room = () => Object.values(city.realtime.tree.get<object>(`chats/messages/${order.room_id}`) ?? {});
  expect(room()).toEqual([]);
  for (let time = 0; time < 2; time++) await city.ask('GET', `/orders/${order.id}`, { as: 'customer' });
  expect(room().map(({ trx_status }) => trx_status)).toEqual(
    [1, 2, 3, 4, 5, 6].filter((step) => order.type === 'delivery' || step !== 4),
  );
  expect(
    room().every(({ timestamp }) => timestamp >= order.timestamp - 1000 && timestamp < Date.now() - 86_400_000),
  ).toBe(true);
  expect(city.realtime.tree.get(`chats/activities/1/${order.room_id}`)).toBeNull();
});

it.each([
  ['manager', 200],
  ['customer2', 403],
])('hears of a flagged word from a %s who has said nothing in the room yet: %i', async (as, status) => {
  const { id } = city.tables.orders.all().find(({ room_id }) => room_id === 'room-way')!;
  const body = { room_id: 'room-way', type: 'orders', type_id: id, message: 'My Zalo' };
  expect((await city.ask('POST', '/inspection-notification', { as, body })).status).toBe(status);
});
