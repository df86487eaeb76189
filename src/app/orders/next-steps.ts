import { Order, OrderType } from '@/core/records/order';
import { OrderStatus, orderStatus } from '@/core/records/order-status';

type Moving = Pick<Order, 'type' | 'status' | 'is_pickup'>;

const { cancelled, received, confirmed, preparing, delivering, arrived, completed } = orderStatus;

interface Steps {
  room: OrderStatus[];
  card?: OrderStatus;
}
const none: Steps = { room: [] };

/**
 * What an order can become next. Its room offers all of `room`; its card in a list has place for the one
 * usual step, or for none.
 */
const steps: Record<OrderType, Record<OrderStatus, Steps>> = {
  delivery: {
    [cancelled]: none,
    [received]: { room: [confirmed], card: confirmed },
    [confirmed]: { room: [preparing], card: preparing },
    [preparing]: { room: [delivering], card: delivering },
    [delivering]: { room: [arrived, completed], card: arrived },
    [arrived]: { room: [completed], card: completed },
    [completed]: none,
  },
  packing: {
    [cancelled]: none,
    [received]: { room: [confirmed], card: confirmed },
    [confirmed]: { room: [preparing], card: preparing },
    [preparing]: { room: [arrived], card: arrived },
    [delivering]: none,
    [arrived]: { room: [completed], card: completed },
    [completed]: none,
  },
  reservation: {
    [cancelled]: none,
    [received]: { room: [confirmed], card: confirmed },
    [confirmed]: { room: [preparing, delivering, completed], card: preparing },
    [preparing]: { room: [delivering, arrived, completed], card: arrived },
    [delivering]: { room: [arrived, completed] },
    [arrived]: { room: [completed], card: completed },
    [completed]: none,
  },
};

/** The deliverer's next steps, the same for every type. */
const ofWorkers: Record<OrderStatus, OrderStatus[]> = {
  [cancelled]: [],
  [received]: [confirmed],
  [confirmed]: [preparing],
  [preparing]: [delivering],
  [delivering]: [arrived, completed],
  [arrived]: [completed],
  [completed]: [],
};

/** Orders of old clients have no type; they were all delivered. */
const stepsFrom = ({ type, status }: Moving) => steps[type || 'delivery']?.[status];

/** The shop's next steps in the order's room. Nobody sets out for a reservation without a pick-up. */
export const roomSteps = (order: Moving): OrderStatus[] =>
  (stepsFrom(order)?.room ?? []).filter((to) => to !== delivering || order.type !== 'reservation' || order.is_pickup);

/** For the shop, on the order's card. */
export const cardStep = (order: Moving): OrderStatus | undefined => stepsFrom(order)?.card;

export const workerSteps = ({ status }: Pick<Order, 'status'>): OrderStatus[] => ofWorkers[status] ?? [];

/** Before a kitchen begins, the shop is asked how long it will take. */
export const asksMinutes = ({ type }: Pick<Order, 'type'>, to: OrderStatus): boolean =>
  to === preparing && type !== 'reservation';
