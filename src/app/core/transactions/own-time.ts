import { inject } from '@angular/core';
import { Observable, from, switchMap } from 'rxjs';

import { localIso } from '../format/local-iso';
import { SettingStorage } from '../storage/setting-storage';

/**
 * The backend reads the time of a booking by the clock of the time zone that the request names in its headers. This
 * writes it so, and an empty text where there is none.
 *
 *   private readonly inOwnTime = ownTime();
 *   place = (order: object) => this.inOwnTime(order, (sent) => this.http.post(api`/orders`, sent));
 */
export function ownTime() {
  const settings = inject(SettingStorage);
  return <T extends object | null, Answer>(order: T, send: (order: T) => Observable<Answer>): Observable<Answer> =>
    from(settings.getTimezone()).pipe(
      switchMap((zone) => {
        if (!order || !('reservation_date' in order)) return send(order);
        const date = localIso(order.reservation_date as number | null, zone);
        return send({ ...order, reservation_date: date?.slice(0, 16).replace('T', ' ') ?? '' });
      }),
    );
}
