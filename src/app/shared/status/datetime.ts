import { Injectable } from '@angular/core';

import { formatDate, readDate } from '@/core/format/date';
import { Order } from '@/core/records/order';
import { serverNow } from '@/core/server-now';
import { isOrderProgress } from '@/shared/once/is-order-progress';

const hour = 3600;
const reviewWindow = 72 * hour;
const seconds = { days: 24 * hour, hours: hour, minutes: 60, seconds: 1 };

export type TimeUnit = keyof typeof seconds;

/** The time rules of orders, and countdowns. Times are milliseconds unless said otherwise. */
@Injectable({ providedIn: 'root' })
export class Datetime {
  /** A review may be written for three days. */
  isReview(timestamp: number | null | undefined): boolean {
    return !!timestamp && age(timestamp) < reviewWindow;
  }

  isHourInAgo(hours: number, timestamp: unknown): boolean {
    if (typeof timestamp !== 'number' || isNaN(timestamp)) return true;
    return timestamp !== 0 && age(timestamp) < hours * hour;
  }

  isHourInAgoDate(hours: number, date: string | null | undefined): boolean {
    const moment = readDate(date);
    return !!moment && age(moment.getTime()) < hours * hour;
  }

  isOrderProgress(order: Pick<Order, 'timestamp' | 'reservation_date'>): boolean {
    return isOrderProgress(order);
  }

  /** The key of the mark on what is less than an hour old. */
  newLabel(timestamp: number | null | undefined): string {
    return timestamp && age(timestamp) < hour ? '신규' : '';
  }

  /** Whole seconds since then. */
  timer(timestamp: number): number {
    return Math.floor(age(timestamp));
  }

  /** The time since then, as "75:00"; for a time to come its clock time. */
  formatedTimer(timestamp: number): string {
    const elapsed = this.timer(timestamp);
    return elapsed < 0 ? formatDate(new Date(timestamp), 'hh:mm') : clock(elapsed);
  }

  /** Whole seconds until then, 0 when it has passed. */
  lessTimer(timestamp: number): number {
    return Math.max(0, Math.floor(-age(timestamp)));
  }

  /** The time until then. The first unit takes all that is left: 75 minutes without hours are "75:00". */
  formatedLessTimer(timestamp: number, units: TimeUnit[] = ['minutes', 'seconds']): string {
    const left = this.lessTimer(timestamp);
    return left ? clock(left, units) : '00:00';
  }
}

const age = (timestamp: number) => (serverNow() - timestamp) / 1000;

function clock(left: number, units: TimeUnit[] = ['minutes', 'seconds']): string {
  return units
    .map((unit) => {
      const count = Math.floor(left / seconds[unit]);
      left %= seconds[unit];
      return String(count).padStart(2, '0');
    })
    .join(':');
}
