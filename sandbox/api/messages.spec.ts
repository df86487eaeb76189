import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, type TestCity } from '../testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('customer', 'customer2', 'owner', 'worker', 'agency');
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
  const { id } = city.book.orders.all().find(({ room_id }) => room_id === 'room-way')!;
  const page = `/chat-transaction-page/orders/${id}/index`;
  const [mina, ba] = await Promise.all([
    city.ask('GET', page, { as: 'customer' }),
    city.ask('GET', page, { as: 'owner' }),
  ]);
  expect(mina.body.order.place_order_message).toContain('onclick="ChatPage.openItem(');
  expect(mina.body.order.place_order_message).toContain(
    'onclick="ChatPage.openTranslate(&quot;Extra herbs, please&quot;, event)"',
  );
  expect(mina.body.shop_customer).toBeNull();
  expect(ba.body.shop_customer).toMatchObject({ id: 1, memo: expect.stringMatching(/./) });
});
