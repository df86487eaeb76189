import { formatDate, readDate } from '@/core/format/date';

/**
 * A moment as the local date and time with its offset, the form that date inputs and the backend take.
 *
 *   localIso('2024-05-01T02:30:00Z') // "2024-05-01T09:30:00+07:00" in Da Nang
 */
export function localIso(date: string | number | Date | null | undefined): string | undefined {
  const moment = date ? readDate(date) : undefined;
  if (!moment) return undefined;
  const ahead = -moment.getTimezoneOffset();
  const [hours, minutes] = [Math.floor(Math.abs(ahead) / 60), Math.abs(ahead) % 60].map((part) =>
    String(part).padStart(2, '0'),
  );
  const offset = ahead ? `${ahead < 0 ? '-' : '+'}${hours}:${minutes}` : 'Z';
  return formatDate(moment, 'yyyy-MM-ddTHH:mm:ss') + offset;
}
