import { readDate } from '@/core/format/date';
import { Order } from '@/core/records/order';
import { serverNow } from '@/core/server-now';

const hour = 3_600_000;

/** An order stays in progress for an hour after it was placed, and for three after the time it is meant for. */
export const ORDER_PROGRESS = { afterPlacing: hour, afterDate: 3 * hour };

/**
 * Whether the buttons that move an order on are still offered, beside what its status allows.
 *
 *   isOrderProgress(order) // false for yesterday's order, true for one reserved for tomorrow
 */
export function isOrderProgress(order: Pick<Order, 'timestamp' | 'reservation_date'>, now = serverNow()): boolean {
  const { timestamp, reservation_date } = order;
  if (!timestamp && !reservation_date) return false;
  if (timestamp && timestamp > now - ORDER_PROGRESS.afterPlacing) return true;
  const due = readDate(reservation_date)?.getTime() ?? timestamp ?? 0;
  return now - due < ORDER_PROGRESS.afterDate;
}
