import { Injectable, inject, signal } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { OrderShip, isSamePlace } from '../records/user';
import { UserService } from '../user/user-service';

/**
 * The address bus. "Selected" is what somebody has chosen, maybe for a form that waits for it; "changed" tells that
 * things are delivered elsewhere from now on.
 */
@Injectable({ providedIn: 'root' })
export class LocationEventService {
  private readonly userService = inject(UserService);

  private readonly addressSelected = new Subject<OrderShip>();
  private readonly addressChanged = new Subject<OrderShip>();
  private readonly addressLalamoveSelected = new Subject<OrderShip>();

  /** The app may still find out by itself where the customer is. */
  readonly isLocating = signal(true);

  /** Without `save` the delivery address stays: the place was chosen for something else. */
  async publishAddressSelected(place: OrderShip, save = true, saveLatest = true): Promise<void> {
    this.addressSelected.next(place);
    if (save) await this.deliverTo(place, saveLatest);
  }

  /** The phone's position becomes the delivery address, but doesn't count as chosen. */
  publishAddressFound = (place: OrderShip): Promise<void> => this.deliverTo(place, false);

  /** Returns whether anybody has heard it: the phone may have ended the courier's page meanwhile. */
  publishAddressLalamoveSelected(place: OrderShip): boolean {
    this.addressLalamoveSelected.next(place);
    return this.addressLalamoveSelected.observed;
  }

  getAddressSelectedObservable = (): Observable<OrderShip> => this.addressSelected.asObservable();
  getAddressChangedObservable = (): Observable<OrderShip> => this.addressChanged.asObservable();
  getAddressLalamoveSelectedObservable = (): Observable<OrderShip> => this.addressLalamoveSelected.asObservable();

  private async deliverTo(place: OrderShip, saveLatest: boolean): Promise<void> {
    // The checkout may write only one of the two: both must match for "no change".
    const [current, cached, typedDoor] = await Promise.all([
      this.userService.getOrderShip(),
      this.userService.getOrderShipCache(),
      this.userService.getTypedDoor(),
    ]);
    // Choosing the same place again brings back its own detail.
    if (typedDoor === null && isSamePlace(current, place) && isSamePlace(cached, place)) return;
    await this.userService.removeTypedDoor();
    await this.userService.saveOrderShip(place);
    void this.userService.saveOrderShipCache(place);
    if (saveLatest) void this.userService.saveOrderShipAndSaveLatest(place);
    this.addressChanged.next(place);
  }
}
