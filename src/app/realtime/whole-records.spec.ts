import { wholeActivity, wholeDeliveryOrder, wholeOrder, wholeQuestion } from './whole-records';

const shop = { id: 3, owner: { id: 9 } };

// Rooms and cards send these records back to the backend.
it.each<[string, (record: never) => unknown, object]>([
  ['order', wholeOrder, { id: 7, status: 2, shop, ship: { buyer: { id: 1 } } }],
  ['question', wholeQuestion, { id: 4, status: 1, shop, buyer: { id: 1 } }],
  ['job', wholeDeliveryOrder, { id: 5, status: 'pending', shop, order: { id: 7, status: 2 } }],
  ['room', wholeActivity, { id: 'a', last_message: 'Hi', last_updated_at: 1, no_seen_count: 0 }],
])('a live %s gets nothing that nobody wrote', (_, whole, record) => {
  expect(whole(structuredClone(record) as never)).toStrictEqual(record);
});
