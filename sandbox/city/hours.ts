import type { Shop, WeekRow } from './records';

export type Schedule = Pick<
  Shop,
  | 'timezone'
  | 'holiday'
  | 'disabled_delivery'
  | 'sales_time_start_static'
  | 'sales_time_end_static'
  | 'delivery_time_start_static'
  | 'delivery_time_end_static'
  | 'break_time_start_static'
  | 'break_time_end_static'
  | 'holiday_start_static'
  | 'holiday_end_static'
  | 'weekly_holiday'
  | 'weekly_holiday_weeks'
  | 'sale_time_weeks'
  | 'delivery_time_weeks'
  | 'break_time_weeks'
>;

/** A day by its number since 1970, on the shop's own calendar. */
interface Clock {
  day: number;
  minute: number;
}

const dayLength = 24 * 60;
const formats = new Map<string, Intl.DateTimeFormat>();

function format(timezone: string): Intl.DateTimeFormat {
  const known = formats.get(timezone);
  if (known) return known;
  const parts = { year: 'numeric', month: '2-digit', day: '2-digit', hour: '2-digit', minute: '2-digit' } as const;
  let made: Intl.DateTimeFormat;
  try {
    made = new Intl.DateTimeFormat('en-GB', { ...parts, hourCycle: 'h23', timeZone: timezone || 'Asia/Ho_Chi_Minh' });
  } catch {
    made = format('Asia/Ho_Chi_Minh');
  }
  formats.set(timezone, made);
  return made;
}

function clockAt(at: Date, timezone: string): Clock {
  const part = Object.fromEntries(
    format(timezone)
      .formatToParts(at)
      .map(({ type, value }) => [type, Number(value)]),
  );
  const { year, month, day, hour, minute } = part;
  return { day: Date.UTC(year, month - 1, day) / 86_400_000, minute: hour * 60 + minute };
}

let moment = NaN;
const clocks = new Map<string, Clock>();

/** What clocks in that zone show now. A request asks for hundreds of shops at the same moment. */
export function clock(now: Date, timezone: string): Clock {
  if (now.getTime() !== moment) {
    moment = now.getTime();
    clocks.clear();
  }
  const shown = clocks.get(timezone) ?? clockAt(now, timezone);
  clocks.set(timezone, shown);
  return shown;
}

/** By how many milliseconds clocks in that zone are ahead of UTC. */
const ahead = (at: number, timezone: string): number => {
  const { day, minute } = clockAt(new Date(at), timezone);
  return (day * dayLength + minute - Math.floor(at / 60_000)) * 60_000;
};

/** The moment with its offset, as clocks in that zone show it: "2026-05-01T14:00:00+07:00". */
export function isoIn(at: Date, timezone: string): string {
  const offset = ahead(at.getTime(), timezone);
  const size = new Date(Math.abs(offset)).toISOString().slice(11, 16);
  return `${new Date(at.getTime() + offset).toISOString().slice(0, 19)}${offset < 0 ? '-' : '+'}${size}`;
}

/** The moment at which clocks in that zone show "2026-05-01 14:00". */
export function momentIn(text: string, timezone: string): Date {
  const shown = Date.parse(`${text}Z`);
  // Around a clock change the offset at the result counts, so it is looked up twice.
  return new Date(shown - ahead(shown - ahead(shown, timezone), timezone));
}

/** The clock part of "2019-01-01 10:00:00", in minutes; also read from ISO texts. */
export function minutes(time: string | null | undefined): number | undefined {
  const [, hour, minute] = /(?:^|[ T])(\d{1,2}):(\d{2})/.exec(time ?? '') ?? [];
  return hour === undefined ? undefined : Number(hour) * 60 + Number(minute);
}

type Kind = 'sales' | 'delivery' | 'break';

/** The span of a day in minutes from its midnight; it may end on the next day. Equal times are a whole day. */
function span(shop: Schedule, kind: Kind, day: number): [from: number, to: number] | undefined {
  const weeks = { sales: shop.sale_time_weeks, delivery: shop.delivery_time_weeks, break: shop.break_time_weeks }[kind];
  const row = weeks.find((one: WeekRow) => Number(one.day_week) === weekday(day));
  const from = minutes(row ? row.start_time_static : shop[`${kind}_time_start_static`]);
  const to = minutes(row ? row.end_time_static : shop[`${kind}_time_end_static`]);
  if (from === undefined || to === undefined) return kind === 'break' ? undefined : [0, dayLength];
  if (from === to) return kind === 'break' ? undefined : [from, from + dayLength];
  return [from, to > from ? to : to + dayLength];
}

/** Monday is 0; 1970 began on a Thursday. */
const weekday = (day: number) => (((day + 3) % 7) + 7) % 7;

const list = (codes: string) => codes.split(',').filter(Boolean).map(Number);

function isDayOff(shop: Schedule, day: number): boolean {
  const date = new Date(day * 86_400_000);
  const text = date.toISOString().slice(0, 10);
  const [from, to] = [shop.holiday_start_static, shop.holiday_end_static];
  if (from && to && text >= from.slice(0, 10) && text <= to.slice(0, 10)) return true;
  const weeks = list(shop.weekly_holiday_weeks);
  const week = Math.ceil(date.getUTCDate() / 7);
  return list(shop.weekly_holiday).includes(weekday(day)) && (!weeks.length || weeks.includes(week));
}

/** Whether this minute lies in today's span, or in yesterday's that runs past midnight. */
function isInside(shop: Schedule, kind: Kind, { day, minute }: Clock): boolean {
  return [0, 1].some((ago) => {
    const hours = isDayOff(shop, day - ago) ? undefined : span(shop, kind, day - ago);
    const at = minute + ago * dayLength;
    return !!hours && at >= hours[0] && at < hours[1];
  });
}

export type SalesState = 'open' | 'break' | 'closed' | 'holiday';

function stateAt(shop: Schedule, at: Clock, kind: 'sales' | 'delivery'): SalesState {
  if (!isInside(shop, kind, at)) return isDayOff(shop, at.day) ? 'holiday' : 'closed';
  return isInside(shop, 'break', at) ? 'break' : 'open';
}

/** Whether the shop sells at this moment; `delivery` asks for the hours of its order types instead of its doors. */
export function salesState(shop: Schedule, now: Date, kind: 'sales' | 'delivery' = 'sales'): SalesState {
  return shop.holiday ? 'holiday' : stateAt(shop, clock(now, shop.timezone), kind);
}

/** The next moment, within eight days, at which orders are taken; none while the shop has closed by hand. */
export function nextOpening(shop: Schedule, now: Date): Date | undefined {
  if (shop.holiday || shop.disabled_delivery) return undefined;
  const start = clock(now, shop.timezone);
  if (stateAt(shop, start, 'delivery') === 'open') return now;
  for (let day = start.day; day < start.day + 8; day++) {
    // The shop can only open when its hours begin or a break ends.
    const turns = [span(shop, 'delivery', day)?.[0], span(shop, 'break', day)?.[1]];
    for (const minute of turns.filter((turn) => turn !== undefined).sort((a, b) => a - b)) {
      const wait = (day - start.day) * dayLength + minute - start.minute;
      const at = { day: day + Math.floor(minute / dayLength), minute: minute % dayLength };
      if (wait > 0 && stateAt(shop, at, 'delivery') === 'open') {
        return new Date(Math.floor(now.getTime() / 60_000) * 60_000 + wait * 60_000);
      }
    }
  }
  return undefined;
}

/** The hours of the coming days at which orders are taken, as `{ 20260501: [10, 11, 12] }`. */
export function openHours(shop: Schedule, now: Date, days: number): Record<string, number[]> {
  if (shop.holiday || shop.disabled_delivery) return {};
  const start = clock(now, shop.timezone);
  const isOpen = (day: number, hour: number) =>
    (day > start.day || hour * 60 + 59 >= start.minute) &&
    stateAt(shop, { day, minute: hour * 60 }, 'delivery') === 'open';
  const table: Record<string, number[]> = {};
  for (let day = start.day; day <= start.day + days; day++) {
    const hours = Array.from({ length: 24 }, (_, hour) => hour).filter((hour) => isOpen(day, hour));
    if (hours.length) table[new Date(day * 86_400_000).toISOString().slice(0, 10).replaceAll('-', '')] = hours;
  }
  return table;
}

export const allDay = (shop: Schedule): boolean =>
  minutes(shop.sales_time_start_static) === minutes(shop.sales_time_end_static);

/** Whether a clock there shows a time within these hours, which may run past midnight. Equal or missing ends are all day. */
export function isWithin(start: string | null, end: string | null, now: Date, timezone: string): boolean {
  const [from, to] = [minutes(start), minutes(end)];
  if (from === undefined || to === undefined || from === to) return true;
  const { minute } = clock(now, timezone);
  return from < to ? minute >= from && minute < to : minute >= from || minute < to;
}
