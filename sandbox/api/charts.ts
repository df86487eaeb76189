import type { Locale } from '../../src/app/core/records/common';
import { daysFrom } from '../city/dates';
import { day, perDate, perHour, perWeekday, type Moment } from './figures';
import { say, type Sentence } from './texts';

/** Lines and bars come in the colours of the totals above them, ready to be drawn. */
const colors = { cyan: '11, 110, 122', medium: '113, 103, 96', blue: '37, 99, 201' };

/** Rounded at the end, so that a day has the same total in each chart. */
const total = (values: number[]) => Math.round(values.reduce((sum, value) => sum + value, 0));

/** The month before that of a day, like "2026-04". */
const monthBefore = (date: string) =>
  new Date(Date.UTC(Number(date.slice(0, 4)), Number(date.slice(5, 7)) - 2, 1)).toISOString().slice(0, 7);

const names = new Map<Locale, string[]>();

function weekdays(locale: Locale): string[] {
  const known = names.get(locale);
  if (known) return known;
  const format = new Intl.DateTimeFormat(locale, { weekday: 'short', timeZone: 'UTC' });
  // The fifth of January 1970 was a Monday.
  const made = Array.from({ length: 7 }, (_, i) => format.format(new Date((i + 4) * 86_400_000)));
  names.set(locale, made);
  return made;
}

const numbers = (from: number, count: number) => Array.from({ length: count }, (_, i) => String(from + i));

/** The first day from which a chart about this day needs records. */
export const chartBegins = (about: Date): string => `${monthBefore(day(about))}-01`;

/**
 * What was recorded around a day, each beside the time before: by hour, by weekday and by day of the month. Hours and
 * days that are yet to come have no value, so that no line falls to the ground there.
 */
export function chartData<T extends Moment>(
  records: T[],
  { about, now, locale }: { about: Date; now: Date; locale: Locale },
  amount: (record: T) => number = () => 1,
) {
  const today = day(about);
  const at = (days: number) => day(daysFrom(about, days));
  const within = (from: string, to = from) =>
    records.filter(({ created_at }) => created_at >= from && created_at < `${to}~`);
  const sums = (spread: typeof perHour, from: string, to?: string) => spread(within(from, to), amount);
  const known = (values: number[], isNow: boolean, count: number) => (isNow ? values.slice(0, count) : values);
  const dataset = (name: Sentence, color: keyof typeof colors, data: number[]) => ({
    label: say(name, locale),
    data: data.map(Math.round),
    backgroundColor: `rgba(${colors[color]}, 0.16)`,
    borderColor: `rgb(${colors[color]})`,
    fill: color !== 'medium',
  });

  const hours = [0, -1, -7].map((days) => sums(perHour, at(days)));
  const monday = -((new Date(`${today}T00:00:00Z`).getUTCDay() + 6) % 7);
  const weeks = [monday, monday - 7].map((days) => sums(perWeekday, at(days), at(days + 6)));
  const month = today.slice(0, 7);
  const months = [month, monthBefore(today)].map((one) => sums(perDate, one));
  const clock = new Date(now.getTime() + 7 * 3_600_000);
  return {
    hour_of_day_labels: numbers(0, 24),
    hour_of_day_values: [
      dataset('today', 'cyan', known(hours[0], today === day(now), clock.getUTCHours() + 1)),
      dataset('yesterday', 'medium', hours[1]),
      dataset('weekBefore', 'blue', hours[2]),
    ],
    hour_of_day_sum: total(hours[0]),
    hour_of_yesterday_sum: total(hours[1]),
    hour_of_sub_week_sum: total(hours[2]),
    day_of_week_labels: weekdays(locale),
    day_of_week_values: [dataset('thisWeek', 'blue', weeks[0]), dataset('lastWeek', 'medium', weeks[1])],
    day_of_to_week_sum: total(weeks[0]),
    day_of_sub_week_sum: total(weeks[1]),
    day_of_month_labels: numbers(1, 31),
    day_of_month_values: [
      dataset('thisMonth', 'cyan', known(months[0], month === day(now).slice(0, 7), clock.getUTCDate())),
      dataset('lastMonth', 'medium', months[1]),
    ],
    day_of_to_month_sum: total(months[0]),
    day_of_sub_month_sum: total(months[1]),
  };
}
