import { OrderType } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';

import { asksMinutes, cardStep, roomSteps, workerSteps } from './next-steps';

const none: OrderStatus[] = [];
const all: OrderStatus[] = [0, 1, 2, 3, 4, 5, 6];

describe('what comes next', () => {
  it.each<
    [string, { type?: OrderType; is_pickup?: boolean }, room: OrderStatus[][], card: (OrderStatus | undefined)[]]
  >([
    [
      'a delivery',
      { type: 'delivery' },
      [none, [2], [3], [4], [5, 6], [6], none],
      [undefined, 2, 3, 4, 5, 6, undefined],
    ],
    ['an old order', {}, [none, [2], [3], [4], [5, 6], [6], none], [undefined, 2, 3, 4, 5, 6, undefined]],
    [
      'a packed order',
      { type: 'packing' },
      [none, [2], [3], [5], none, [6], none],
      [undefined, 2, 3, 5, undefined, 6, undefined],
    ],
    [
      'a table',
      { type: 'reservation' },
      [none, [2], [3, 6], [5, 6], [5, 6], [6], none],
      [undefined, 2, 3, 5, undefined, 6, undefined],
    ],
    [
      'a reservation with a pick-up',
      { type: 'reservation', is_pickup: true },
      [none, [2], [3, 4, 6], [4, 5, 6], [5, 6], [6], none],
      [undefined, 2, 3, 5, undefined, 6, undefined],
    ],
  ])('for %s', (_, order, room, card) => {
    expect(all.map((status) => roomSteps({ ...order, status }))).toEqual(room);
    expect(all.map((status) => cardStep({ ...order, status }))).toEqual(card);
  });

  it('for a deliverer, and for what the database sends as text', () => {
    expect(all.map((status) => workerSteps({ status }))).toEqual([none, [2], [3], [4], [5, 6], [6], none]);
    expect(roomSteps({ type: 'delivery', status: '4' as never })).toEqual([5, 6]);
  });

  it('asks a kitchen for its minutes, not a table', () => {
    expect([asksMinutes({ type: 'delivery' }, 3), asksMinutes({ type: 'packing' }, 3)]).toEqual([true, true]);
    expect([asksMinutes({ type: 'reservation' }, 3), asksMinutes({ type: 'delivery' }, 4)]).toEqual([false, false]);
  });
});
