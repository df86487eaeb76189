import { readDate } from './date';

const minute = 60_000;

/**
 * A moment as date and time with their offset, the form that date inputs and the backend take: by the phone's clock, or
 * by that of another zone.
 *
 *   localIso('2024-05-01T02:30:00Z') // "2024-05-01T09:30:00+07:00" in Da Nang
 *   localIso('2024-05-01T02:30:00Z', 'Asia/Seoul') // "2024-05-01T11:30:00+09:00"
 */
export function localIso(date: string | number | Date | null | undefined, zone?: string): string | undefined {
  const moment = date ? readDate(date) : undefined;
  if (!moment) return undefined;
  const ahead = minutesAhead(moment, zone);
  const [hours, minutes] = [Math.floor(Math.abs(ahead) / 60), Math.abs(ahead) % 60].map((part) =>
    String(part).padStart(2, '0'),
  );
  const offset = ahead ? `${ahead < 0 ? '-' : '+'}${hours}:${minutes}` : 'Z';
  return new Date(moment.getTime() + ahead * minute).toISOString().slice(0, 19) + offset;
}

/** The moment, in milliseconds, at which clocks in that zone show a text such as "2024-05-01 11:30". */
export function momentAt(clock: string, zone?: string): number | undefined {
  if (!zone) return readDate(clock)?.getTime();
  const shown = readDate(`${clock.slice(0, 16)}Z`)?.getTime();
  if (!shown) return undefined;
  // Around a clock change the offset at the result counts, so it is looked up twice.
  const near = new Date(shown - minutesAhead(new Date(shown), zone) * minute);
  return shown - minutesAhead(near, zone) * minute;
}

/** How far the zone's clocks are ahead of UTC. Without a zone that the phone knows, its own clock counts. */
function minutesAhead(moment: Date, zone?: string): number {
  try {
    if (zone) {
      const text = new Intl.DateTimeFormat('en', { timeZone: zone, timeZoneName: 'longOffset' }).format(moment);
      const [, sign, hours, minutes] = /GMT([+-])(\d\d):(\d\d)/.exec(text) ?? ['', '+', '0', '0'];
      return +`${sign}1` * (+hours * 60 + +minutes);
    }
  } catch {
    // An unknown zone: the phone's own, then.
  }
  return -moment.getTimezoneOffset();
}
