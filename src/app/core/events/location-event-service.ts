import { Injectable, inject, signal } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { OrderShip } from '../records/user';
import { UserService } from '../user/user-service';

const parts = ['lat', 'lng', 'address', 'short_address', 'address_detail'] as const;

/** Coordinates come as numbers or as text; a part that is missing equals an empty one. */
const isSamePlace = (a: OrderShip | null, b: OrderShip) =>
  !!a && parts.every((part) => String(a[part] ?? '') === String(b[part] ?? ''));

/** The address bus. Choosing a delivery address also stores it, and tells whether it changed. */
@Injectable({ providedIn: 'root' })
export class LocationEventService {
  private readonly userService = inject(UserService);

  private readonly addressSelected = new Subject<OrderShip>();
  private readonly addressChanged = new Subject<OrderShip>();
  private readonly addressLalamoveSelected = new Subject<OrderShip>();

  /** Whether the start may still find out by itself where the customer is. */
  readonly isLocating = signal(true);

  /** Without `save` the place was chosen for something else than the next delivery. */
  async publishAddressSelected(place: OrderShip, save = true, saveLatest = true): Promise<void> {
    this.addressSelected.next(place);
    if (!save) return;
    // Checkout writes either of the two alone, so both have to agree before a choice counts as no change.
    const [current, cached] = await Promise.all([
      this.userService.getOrderShip(),
      this.userService.getOrderShipCache(),
    ]);
    if (isSamePlace(current, place) && isSamePlace(cached, place)) return;
    await this.userService.saveOrderShip(place);
    void this.userService.saveOrderShipCache(place);
    if (saveLatest) void this.userService.saveOrderShipAndSaveLatest(place);
    this.addressChanged.next(place);
  }

  publishAddressLalamoveSelected = (place: OrderShip) => this.addressLalamoveSelected.next(place);

  getAddressSelectedObservable = (): Observable<OrderShip> => this.addressSelected.asObservable();
  getAddressChangedObservable = (): Observable<OrderShip> => this.addressChanged.asObservable();
  getAddressLalamoveSelectedObservable = (): Observable<OrderShip> => this.addressLalamoveSelected.asObservable();
}
