import { WheelValues } from './open-reservation-modal';

const hour = 3_600_000;
const halfHour = hour / 2;

export const numbersIn = (values: WheelValues): number[] =>
  String(values)
    .split(',')
    .map(parseFloat)
    .filter((value) => !Number.isNaN(value));

/** The hours that can be picked on the day of this date; undefined where any can. */
export function hoursOf(date: string, hoursByDate?: Record<string, WheelValues>): number[] | undefined {
  if (!hoursByDate) return undefined;
  const hours = hoursByDate[date.slice(0, 10).replaceAll('-', '')];
  return hours === undefined ? [] : numbersIn(hours);
}

/** Turned to a day with other hours, the wheel shows one of them, but still tells of the one before. */
export function atOfferedHour(date: string, hoursByDate?: Record<string, WheelValues>): string {
  const hour = Number(date.slice(11, 13));
  const [nearest = hour] = (hoursOf(date, hoursByDate) ?? []).sort((a, b) => Math.abs(a - hour) - Math.abs(b - hour));
  return `${date.slice(0, 11)}${String(nearest).padStart(2, '0')}${date.slice(13)}`;
}

// Texts without a zone, like "2024-05-01T14:00", are read as UTC, only to calculate with them.
const read = (clock: string) => Date.parse(`${clock}Z`);
const write = (time: number) => new Date(time).toISOString().slice(0, 16);

export const hoursLater = (clock: string, hours: number): string => write(read(clock) + hours * hour);

/** Where the wheel starts: at the half hour nearest to the wanted time that can be picked and is still to come. */
export function nearestTime(wanted: string, now: string, hoursByDate?: Record<string, WheelValues>): string {
  const next = Math.ceil(read(wanted) / halfHour) * halfHour;
  const offered = Object.entries(hoursByDate ?? {})
    .flatMap(([date, hours]) => {
      const day = read(`${date.slice(0, 4)}-${date.slice(4, 6)}-${date.slice(6)}T00:00`);
      return numbersIn(hours).flatMap((one) => [day + one * hour, day + one * hour + halfHour]);
    })
    .filter((time) => time >= read(now));
  return write(
    offered.reduce((best, time) => (Math.abs(time - next) < Math.abs(best - next) ? time : best), offered[0] ?? next),
  );
}
