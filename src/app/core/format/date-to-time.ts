import { Pipe, PipeTransform } from '@angular/core';

import { formatDate, readDate } from './date';

/** The clock time of a date. The hours of shops and products come with a fixed day, which says nothing. */
@Pipe({ name: 'dateToTime' })
export class DateToTimePipe implements PipeTransform {
  transform(value: string | number | Date | null | undefined, format = 'HH:mm'): string {
    const date = readDate(value);
    return date ? formatDate(date, format) : String(value ?? '');
  }
}
