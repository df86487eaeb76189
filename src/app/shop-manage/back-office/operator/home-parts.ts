import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, merge } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { Paged } from '@/core/records/common';

import { ManagedShop } from '../dashboard/manage-shop-item';
import { OfficeList, OfficeQuery, officeList } from '../office-list';

/** All shops, found by a text, and anew whenever one was added or changed. Call it where a page is built. */
export function allShops(request: (query: OfficeQuery) => Observable<Paged<ManagedShop>>): OfficeList<ManagedShop> {
  const events = inject(ShopEventService);
  const list = officeList(request);
  merge(events.getShopAddedObservable(), events.getShopUpdatedObservable())
    .pipe(takeUntilDestroyed())
    .subscribe(() => void list.refresh());
  return list;
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** A pull that starts the work and closes after a second: several lists load then, each with a sign of its own. */
export function shortPull(work: () => unknown): (event: Event) => Promise<void> {
  const sounds = inject(SoundService);
  return async ({ target }) => {
    void sounds.playPull();
    await pause(300);
    work();
    await pause(700);
    void sounds.playPullFinish();
    await (target as HTMLIonRefresherElement).complete();
  };
}
