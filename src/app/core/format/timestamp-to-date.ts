import { Injectable, Pipe, PipeTransform } from '@angular/core';

import { formatDate, readDate } from './date';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'timestampToDate' })
export class TimestampToDatePipe implements PipeTransform {
  transform<T>(value: T): T | string {
    const date = readDate(value);
    if (date) return formatDate(date, 'YYYY-MM-DD HH:mm:ss');
    return typeof value === 'number' ? '' : value;
  }
}
