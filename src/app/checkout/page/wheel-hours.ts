import { formatDate, readDate } from '@/core/format/date';

import { WheelValues } from './open-reservation-modal';

export const numbersIn = (values: WheelValues): number[] =>
  (Array.isArray(values) ? values : String(values).split(',')).map(Number).filter((value) => !Number.isNaN(value));

/** The hours that can be picked on the day of this date; undefined where any can. */
export function hoursOf(date: string, hoursByDate?: Record<string, WheelValues>): number[] | undefined {
  const day = readDate(date);
  if (!hoursByDate || !day) return undefined;
  const hours = hoursByDate[formatDate(day, 'yyyyMMdd')];
  return hours === undefined ? [] : numbersIn(hours);
}
