const iso =
  /^(\d{4})-(0?[1-9]|1[0-2])-(0?[1-9]|[12]\d|3[01])(?:[T ](\d{1,2}):(\d{2})(?::(\d{2})(?:\.\d+)?)?(Z|[+-]\d{2}:?\d{2})?)?$/;

/**
 * Reads what the backend sends: milliseconds, or an ISO 8601 text with a blank or "T" before the time.
 * A text without an offset is local time, also one that is a day alone.
 */
export function readDate(value: unknown): Date | undefined {
  if (value instanceof Date || typeof value === 'number') {
    const date = new Date(value);
    return Number.isNaN(date.getTime()) ? undefined : date;
  }
  const parts = typeof value === 'string' && iso.exec(value.trim());
  if (!parts) return undefined;
  const [, year, month, day, hour = '0', minute = '0', second = '0', offset] = parts;
  if (!offset) return new Date(+year, +month - 1, +day, +hour, +minute, +second);
  const ahead = offset === 'Z' ? 0 : +`${offset[0]}1` * (+offset.slice(1, 3) * 60 + +offset.slice(-2));
  return new Date(Date.UTC(+year, +month - 1, +day, +hour, +minute - ahead, +second));
}

/** Rounds up to the next step of a wheel for times. */
export function nextStep(date: Date, minutes: number): Date {
  const next = new Date(date);
  next.setMinutes(Math.ceil(date.getMinutes() / minutes) * minutes, 0, 0);
  return next;
}

const two = (number: number) => String(number).padStart(2, '0');

const tokens: Record<string, (date: Date, locale: string) => string | number> = {
  YYYY: (date) => date.getFullYear(),
  yyyy: (date) => date.getFullYear(),
  // Written with a day: some languages write a month on its own differently.
  MMM: (date, locale) =>
    inWords(date, locale, { month: 'short', day: 'numeric' }).find(({ type }) => type === 'month')!.value,
  MM: (date) => two(date.getMonth() + 1),
  M: (date) => date.getMonth() + 1,
  DD: (date) => two(date.getDate()),
  dd: (date) => two(date.getDate()),
  D: (date) => date.getDate(),
  d: (date) => date.getDate(),
  HH: (date) => two(date.getHours()),
  H: (date) => date.getHours(),
  hh: (date) => two(date.getHours() % 12 || 12),
  h: (date) => date.getHours() % 12 || 12,
  mm: (date) => two(date.getMinutes()),
  m: (date) => date.getMinutes(),
  ss: (date) => two(date.getSeconds()),
  s: (date) => date.getSeconds(),
  A: (date) => (date.getHours() < 12 ? 'AM' : 'PM'),
  LLL: (date, locale) =>
    inWords(date, locale, { year: 'numeric', month: 'long', day: 'numeric', hour: 'numeric', minute: '2-digit' })
      .map(({ value }) => value)
      .join(''),
};

const anyToken = new RegExp(Object.keys(tokens).join('|'), 'g');

/**
 * Writes a date in either notation that the screens use, `YYYY-MM-DD hh:mm A` or `yyyy-MM-dd HH:mm`.
 * `MMM`, the short month, and `LLL`, the long date and time, follow the locale. An invalid date gives an empty text.
 */
export function formatDate(date: Date, format: string, locale = 'en'): string {
  if (Number.isNaN(date.getTime())) return '';
  return format.replace(anyToken, (token) => String(tokens[token](date, locale)));
}

/** The locale for dates in words, always in the Gregorian calendar: Thai would count by the Buddhist era. */
export const calendarOf = (locale: string | null | undefined): string => `${locale || 'en'}-u-ca-gregory`;

const inWords = (date: Date, locale: string, options: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat([calendarOf(locale), 'en'], options).formatToParts(date);
