import { afterAll, beforeAll, expect, it, vi } from 'vitest';

import type { OrderType } from '../src/app/core/records/order';
import type { OrderStatus } from '../src/app/core/records/order-status';
import type { ChatMessage } from '../src/app/realtime/records';
import { openCity, type TestCity } from './testing';

let city: TestCity;
beforeAll(async () => {
  city = await openCity('owner');
});
afterAll(() => city.close());

const begin = (scene: string) => fetch(`${city.origin}/sandbox/scene/${scene}`, { method: 'POST' });
const atShop = (id: number) =>
  Object.values(
    city.realtime.tree.get<Record<string, { type: OrderType; status: OrderStatus; room_id: string }>>(
      `transaction/order_shops/${id}`,
    ) ?? {},
  );

it('has twenty open orders of every kind in the evening, and customers who answer', async () => {
  expect((await begin('evening')).status).toBe(200);
  const open = atShop(1);
  expect(open).toHaveLength(20);
  const kinds = new Set(open.map(({ type, status }) => `${type} ${status}`));
  for (const status of [1, 2, 3, 4, 5]) expect(kinds).toContain(`delivery ${status}`);
  for (const kind of ['packing 1', 'packing 5', 'reservation 1', 'reservation 3']) expect(kinds).toContain(kind);

  const room = `chats/messages/${open.at(-1)!.room_id}`;
  const said = { id: 'z', user_id: 3, message: 'Dạ 5 phút nữa ạ', type: 'text', timestamp: Date.now() - 4000 };
  city.realtime.tree.set(`${room}/${city.realtime.tree.pushKey()}`, said);
  await vi.waitFor(() => {
    const messages = Object.values(city.realtime.tree.get<Record<string, ChatMessage>>(room)!);
    expect(messages.at(-1)!.user_id).toBeGreaterThan(9);
    expect(messages.at(-2)!.message).toBe(said.message);
  });
});

it('fills three shops in a rush', async () => {
  const before = city.tables.orders.size;
  await begin('rush');
  expect(city.tables.orders.size - before).toBe(200);
});
