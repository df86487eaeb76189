import { formatDate, readDate } from '../format/date';

/** Local time as the backend stores it, or null for an empty value. */
export function localTime(value: string | number | Date | null | undefined): string | null {
  const date = value ? readDate(value) : undefined;
  return date ? formatDate(date, 'YYYY-MM-DD HH:mm:ss') : null;
}

/** `sales_time_start` from `sales_time_start_static`, and so on. */
export function takeStaticTimes(record: Record<string, unknown>, fields: readonly string[]): void {
  for (const field of fields) record[field] = localTime(record[`${field}_static`] as string | null);
}
