import dayjs from 'dayjs';

/** Local time as the backend stores it, or null for an empty value. */
export function formatDate(value: string | number | Date | null | undefined): string | null {
  return value ? dayjs(value).format('YYYY-MM-DD HH:mm:ss') : null;
}

/** `sales_time_start` from `sales_time_start_static`, and so on. */
export function takeStaticTimes(record: Record<string, unknown>, fields: readonly string[]): void {
  for (const field of fields) record[field] = formatDate(record[`${field}_static`] as string | null);
}
