import { Pipe, PipeTransform } from '@angular/core';

import { localIso } from './local-iso';

/**
 * Bookings are by the shop's clock, like its hours, wherever the phone is. Answers what that clock shows, for
 * `readDate` and the pipes that write dates; a text without an offset is by it already.
 *
 *   shopTime('2024-05-01T02:30:00Z', shop.timezone) // "2024-05-01T09:30:00" in Da Nang, on a phone in Seoul, too
 */
export function shopTime(date: string | number | null | undefined, zone?: string): string {
  const isMoment = typeof date === 'number' || /:\d\d(\.\d+)?(Z|[+-]\d\d:?\d\d)$/.test(date ?? '');
  return (isMoment && localIso(date, zone)?.slice(0, 19)) || `${date ?? ''}`;
}

@Pipe({ name: 'shopTime' })
export class ShopTimePipe implements PipeTransform {
  transform = shopTime;
}
