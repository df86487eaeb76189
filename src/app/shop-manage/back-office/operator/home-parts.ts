import { WritableSignal, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, map, merge } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { pause } from '@/core/pause';
import { Paged } from '@/core/records/common';
import { PagedList, pagedList } from '@/shared/once/paged-list';

import { HomeSegment } from '../dashboard/home-segments';
import { ManagedShop } from '../dashboard/manage-shop-item';
import { OfficeList, OfficeQuery, officeList } from '../office-list';
import { TodoEventService } from './manage-todo-service';
import { WaitingList } from './waiting-card';

/** Where the operator's people begin: what waits for them, all shops, and the way to the rest. */
export interface Home {
  readonly segment: WritableSignal<HomeSegment>;
  readonly shops: OfficeList<ManagedShop>;
  /** A single row with the lists of all that waits; the lists may be empty. */
  readonly work: PagedList<WaitingList[]>;
  pull(event: Event): Promise<void>;
}

interface HomeOptions {
  shops(query: OfficeQuery): Observable<Paged<ManagedShop>>;
  work(): Observable<WaitingList[]>;
  /** What other pages tell, beside to-dos, after which the work is loaded again. */
  changes?: Observable<unknown>[];
  /** Whether a pull asks for the work, too, or only for the shops. */
  pullsWork?: boolean;
}

/** Call it where the page is built. */
export function operatorHome({ changes = [], pullsWork = false, ...requests }: HomeOptions): Home {
  const events = inject(ShopEventService);
  const todos = inject(TodoEventService);
  const sounds = inject(SoundService);
  const shops = officeList((query) => requests.shops(query));
  const work = pagedList(() => requests.work().pipe(map((lists) => ({ data: [lists], total: 1 }))));
  void work.refresh();

  merge(events.getShopAddedObservable(), events.getShopUpdatedObservable())
    .pipe(takeUntilDestroyed())
    .subscribe(() => void shops.refresh());
  merge(todos.getManageTodoAddedObservable(), todos.getManageTodoUpdatedObservable(), ...changes)
    .pipe(takeUntilDestroyed())
    .subscribe(() => void work.refresh());

  return {
    segment: signal('dashboard'),
    shops,
    work,
    // The pull control leaves after a second: each list shows by itself that it loads.
    async pull({ target }) {
      void sounds.playPull();
      await pause(300);
      void shops.refresh();
      if (pullsWork) void work.refresh();
      await pause(700);
      void sounds.playPullFinish();
      await (target as HTMLIonRefresherElement).complete();
    },
  };
}
