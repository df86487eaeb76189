import { Id } from './common';
import { sameId } from './same-id';

/** What an order goes through, by the backend's numbers. */
export const orderStatus = {
  cancelled: 0,
  received: 1,
  confirmed: 2,
  preparing: 3,
  delivering: 4,
  /** At the customer's, or ready for them to come. */
  arrived: 5,
  completed: 6,
} as const;

export type OrderStatus = (typeof orderStatus)[keyof typeof orderStatus];

type WithStatus = { status?: Id | null };

export const isCancelled = ({ status }: WithStatus): boolean => sameId(status, orderStatus.cancelled);

/** Completed or cancelled. */
export const hasEnded = (order: WithStatus): boolean =>
  isCancelled(order) || sameId(order.status, orderStatus.completed);

/** An agency's job has its status as a word. */
export const isJobOver = ({ status }: WithStatus): boolean => status === 'completed' || status === 'canceled';

/** Answered, or given up. */
export const isQuestionOver = ({ status }: WithStatus): boolean => sameId(status, 2) || sameId(status, 0);

/** Neither completed nor cancelled. */
export const isUnderWay = ({ status }: WithStatus): boolean =>
  Number(status) >= orderStatus.received && Number(status) < orderStatus.completed;
