import { formatDate, readDate } from '@/core/format/date';
import { Order } from '@/core/records/order';
import { isUnderWay, orderStatus } from '@/core/records/order-status';

type Timed = Pick<
  Order,
  | 'status'
  | 'timestamp'
  | 'created_at'
  | 'updated_at'
  | 'pre_shipping_sec'
  | 'pre_moving_sec'
  | 'pre_delay_sec'
  | 'delivery_start_timestamp'
>;

/** Seconds from order to door, while the backend hasn't said how many. */
const usual = 3300;

const sum = (...seconds: (number | null | undefined)[]) =>
  seconds.reduce<number>((all, one) => all + Number(one || 0), 0);

/**
 * When the order should arrive: counted from when it was placed, or from when the kitchen began, or from when the
 * deliverer left.
 */
export function dueAt(order: Timed): number {
  const { status, timestamp = 0, updated_at, delivery_start_timestamp, pre_moving_sec, pre_delay_sec } = order;
  if (status === orderStatus.delivering) return sum(delivery_start_timestamp, pre_moving_sec, pre_delay_sec) * 1000;
  // Both texts are in the shop's time, wherever the phone is.
  const [placed, begun] = [order.created_at, updated_at].map((text) => readDate(text)?.getTime() ?? NaN);
  const waited = status === orderStatus.preparing ? begun - placed || 0 : 0;
  return timestamp + waited + (order.pre_shipping_sec || usual) * 1000;
}

/**
 * The time left and the clock time of the arrival, as `translateEtc` takes them. On the road the seconds count.
 * Arrived orders have neither, nor have cancelled ones.
 */
export function countdown(order: Timed, now: number): { left: string; at: string } | undefined {
  if (!isUnderWay(order) || order.status === orderStatus.arrived) return undefined;
  const due = dueAt(order);
  const left = Math.max(0, Math.floor((due - now) / 1000));
  const minutes = Math.floor(left / 60);
  const two = (count: number) => String(count).padStart(2, '0');
  return {
    left: order.status === orderStatus.delivering ? `${two(minutes)}:${two(left % 60)}` : `${minutes} 분`,
    at: formatDate(new Date(due), 'HH:mm'),
  };
}
