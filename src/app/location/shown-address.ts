import { Signal, computed, inject } from '@angular/core';

import { LocationEventService } from '@/core/events/location-event-service';
import { OrderShip } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';

/** Heads a list of what is near. The place is undefined until the device has told; nobody chooses while it is found. */
export function shownAddress(place: Signal<OrderShip | null | undefined>): Signal<string> {
  const { isLocating } = inject(LocationEventService);
  const userService = inject(UserService);
  const isAwaited = () => place() === undefined || (!place() && isLocating());
  return computed(() => (isAwaited() ? '…' : userService.getOrderShipDisplay(place())));
}
