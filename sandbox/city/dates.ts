/** "2026-05-01 18:30:00" in Da Nang's time, as the backend writes moments. */
export const stamp = (at: Date): string =>
  new Date(at.getTime() + 7 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ');

/** A moment out of a request, unless no calendar has it. */
export function askedMoment(value: string | undefined): Date | undefined {
  const at = new Date(value ?? NaN);
  return Math.abs(at.getUTCFullYear() - 2000) < 1000 ? at : undefined;
}

/** The moment that such a text means. */
export const momentOf = (text: string): Date => new Date(`${text.replace(' ', 'T')}+07:00`);

/** The end of the day, in Da Nang, on which this moment lies. */
export const endOfDay = (at: Date): string => `${stamp(at).slice(0, 10)} 23:59:59`;

export const daysFrom = (now: Date, days: number): Date => new Date(now.getTime() + days * 86_400_000);

/** A clock time as the backend writes it: the date before it means nothing. */
export const onTheClock = (time: string): string => `2019-01-01 ${time}:00`;
