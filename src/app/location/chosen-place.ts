import { Injectable, inject } from '@angular/core';

import { LocationEventService } from '@/core/events/location-event-service';
import { notDone } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { OrderShip } from '@/core/records/user';

/**
 * Hands a chosen address on. Its type says what it is for: "lalamove" gives a courier a new destination. Any other goes
 * to the forms that wait for an address, and with `save` becomes the delivery address.
 */
@Injectable({ providedIn: 'root' })
export class ChosenPlace {
  private readonly locationEventService = inject(LocationEventService);
  private readonly toastService = inject(ToastService);

  /** For the map: back past the address search from which it was opened; false when that can't be done. */
  leaveSearch = (): boolean => false;

  async publish(type: string, place: OrderShip, save: boolean): Promise<void> {
    if (type !== 'lalamove') return this.locationEventService.publishAddressSelected(place, save);
    const isHeard = this.locationEventService.publishAddressLalamoveSelected(place);
    if (!isHeard) void this.toastService.warningMiddleToast(notDone);
  }
}
