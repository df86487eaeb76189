import { Injectable, inject } from '@angular/core';

import { LocationEventService } from '@/core/events/location-event-service';
import { OrderShip } from '@/core/records/user';

/**
 * Hands a chosen address to whoever asked for it, by what it is for: "lalamove" is the new destination of
 * a courier, any other type goes to the forms that wait, and with `save` becomes the delivery address.
 */
@Injectable({ providedIn: 'root' })
export class ChosenPlace {
  private readonly locationEventService = inject(LocationEventService);

  /** For the map: back past the address search from which it was opened; false when that can't be done. */
  leaveSearch = (): boolean => false;

  async publish(type: string, place: OrderShip, save: boolean): Promise<void> {
    if (type === 'lalamove') this.locationEventService.publishAddressLalamoveSelected(place);
    else await this.locationEventService.publishAddressSelected(place, save);
  }
}
