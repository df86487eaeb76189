import { Injectable, Pipe, PipeTransform } from '@angular/core';

import { formatDate, readDate } from '@/core/format/date';

/** The short form with a clock time, as each language orders it. */
const short: Record<string, string> = {
  en: 'MMM D HH:mm',
  ko: 'M월 D일 HH:mm',
  vi: 'D MMM HH:mm',
  th: 'D MMM HH:mm',
  ja: 'M月D日 HH:mm',
  zh: 'M月D日 HH:mm',
  'zh-cn': 'M月D日 HH:mm',
};

/** A date as text; `LLLS` picks the short form of the locale. No date at all means now. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'dateToDay' })
export class DateToDayPipe implements PipeTransform {
  transform(
    value: string | number | Date | null | undefined = new Date(),
    fallback = '',
    format = 'YYYY-MM-DD',
    locale = 'en',
  ): string {
    const date = readDate(value);
    if (!date) return fallback || String(value ?? '');
    return formatDate(date, format === 'LLLS' ? (short[locale] ?? 'LLL') : format, locale);
  }
}

@Pipe({ name: 'isoDate' })
export class IsoDatePipe implements PipeTransform {
  transform(value: string | null | undefined): string {
    const date = readDate(value);
    return date ? formatDate(date, 'yyyy-MM-dd HH:mm:ss') : (value ?? '');
  }
}
