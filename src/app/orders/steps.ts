import { Order, OrderStatus, OrderType } from '@/core/records/order';

type Moving = Pick<Order, 'type' | 'status' | 'is_pickup'>;

/**
 * What an order can become next. Its room offers all of `room`; its card in a list has place for the one
 * usual step, or for none.
 */
const steps: Record<OrderType, Partial<Record<OrderStatus, { room: OrderStatus[]; card?: OrderStatus }>>> = {
  delivery: {
    1: { room: [2], card: 2 },
    2: { room: [3], card: 3 },
    3: { room: [4], card: 4 },
    4: { room: [5, 6], card: 5 },
    5: { room: [6], card: 6 },
  },
  packing: {
    1: { room: [2], card: 2 },
    2: { room: [3], card: 3 },
    3: { room: [5], card: 5 },
    5: { room: [6], card: 6 },
  },
  reservation: {
    1: { room: [2], card: 2 },
    2: { room: [3, 4, 6], card: 3 },
    3: { room: [4, 5, 6], card: 5 },
    4: { room: [5, 6] },
    5: { room: [6], card: 6 },
  },
};

/** Orders of old clients have no type; they were all delivered. */
const stepsFrom = ({ type, status }: Moving) => steps[type || 'delivery']?.[Number(status) as OrderStatus];

/** For the shop, in the order's room. Nobody sets out for a reservation without a pick-up. */
export const roomSteps = (order: Moving): OrderStatus[] =>
  (stepsFrom(order)?.room ?? []).filter((to) => to !== 4 || order.type !== 'reservation' || order.is_pickup);

/** For the shop, on the order's card. */
export const cardStep = (order: Moving): OrderStatus | undefined => stepsFrom(order)?.card;

/** For the deliverer: one on, whatever the type, or from the road straight to the end. */
export function workerSteps({ status }: Pick<Order, 'status'>): OrderStatus[] {
  const from = Number(status);
  if (!(from >= 1 && from <= 5)) return [];
  return from === 4 ? [5, 6] : [(from + 1) as OrderStatus];
}

/** Before a kitchen begins, the shop is asked how long it will take. */
export const asksMinutes = ({ type }: Pick<Order, 'type'>, to: OrderStatus): boolean =>
  to === 3 && type !== 'reservation';
