import { Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { LocationEventService } from '@/core/events/location-event-service';
import { OrderShip } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { PagedList } from '@/shared/once/paged-list';

import { FirstPlace } from './first-place';

export interface AroundPlace {
  /** Undefined until storage has answered. */
  readonly place: Signal<OrderShip | null | undefined>;
  readonly hasPlace: Signal<boolean>;
  /** Whether a skeleton must show: the address is still being found, or the list is loading. */
  waitsFor(list: PagedList<unknown>): boolean;
}

/**
 * For a page about what there is around the delivery address. `moved` runs once that is known, and again with each
 * change. Call it where the page is built.
 *
 *   protected readonly around = aroundPlace(() => void this.list.restart());
 *
 *   @if (around.waitsFor(list)) { … } @else if (!around.hasPlace()) { … }
 */
export function aroundPlace(moved: () => void): AroundPlace {
  const { getAddressChangedObservable, isLocating } = inject(LocationEventService);
  const place = signal<OrderShip | null | undefined>(undefined);
  const hasPlace = computed(() => !!place()?.lat && !!place()?.lng);
  const moveTo = (now: OrderShip | null) => {
    place.set(now);
    moved();
  };
  inject(FirstPlace).findAtOnce();
  getAddressChangedObservable().pipe(takeUntilDestroyed()).subscribe(moveTo);
  void inject(UserService).getOrderShip().then(moveTo);
  return {
    place: place.asReadonly(),
    hasPlace,
    waitsFor: (list) => place() === undefined || (hasPlace() ? list.waiting() : isLocating()),
  };
}
