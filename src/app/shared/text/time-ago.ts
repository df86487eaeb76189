import { Pipe, PipeTransform } from '@angular/core';

import { formatDate } from '@/core/format/date';
import { serverNow } from '@/core/server-now';

const day = 86400;

/** The clock time of a moment within the last day, with its date when it is older. */
@Pipe({ name: 'timeAgo' })
export class TimeAgoPipe implements PipeTransform {
  /** Takes seconds or milliseconds. */
  transform(timestamp: unknown, format?: string): string {
    if (typeof timestamp !== 'number' || !timestamp) return '';
    const time = timestamp < 1e12 ? timestamp * 1000 : timestamp;
    const age = Math.round((serverNow() - time) / 1000);
    return formatDate(new Date(time), format || (age < day ? 'HH:mm' : 'MM-dd HH:mm'));
  }
}
