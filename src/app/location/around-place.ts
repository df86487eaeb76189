import { Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { LocationEventService } from '@/core/events/location-event-service';
import { OrderShip } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { PagedList } from '@/shared/once/paged-list';

import { FirstPlace } from './first-place';

export interface AroundPlace {
  /** Undefined until the device has told. */
  readonly place: Signal<OrderShip | null | undefined>;
  readonly hasPlace: Signal<boolean>;
  /** Nothing to show yet: either the place is still being found, or what there is around it. */
  waitsFor(list: PagedList<unknown>): boolean;
}

/**
 * For a page of what there is around the place where things are delivered. `moved` runs once that is known, and again
 * whenever somebody changes it. Call it where the page is built.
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
