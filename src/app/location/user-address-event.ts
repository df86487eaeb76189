import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, Subject } from 'rxjs';

import { sameId } from '@/core/records/same-id';
import { UserAddress } from '@/core/records/user-address';
import type { PagedList } from '@/shared/once/paged-list';

/** Keeps the open lists of saved addresses in step with what was saved or deleted elsewhere. */
@Injectable({ providedIn: 'root' })
export class UserAddressEvent {
  private readonly added = new Subject<UserAddress>();
  private readonly updated = new Subject<UserAddress>();
  private readonly deleted = new Subject<UserAddress>();

  publishUserAddressAdded = (address: UserAddress) => this.added.next(address);
  publishUserAddressUpdated = (address: UserAddress) => this.updated.next(address);
  publishUserAddressDeleted = (address: UserAddress) => this.deleted.next(address);

  getUserAddressAddedObservable = (): Observable<UserAddress> => this.added.asObservable();
  getUserAddressUpdatedObservable = (): Observable<UserAddress> => this.updated.asObservable();
  getUserAddressDeleteedObservable = (): Observable<UserAddress> => this.deleted.asObservable();
}

/** Lets a list show what happens to saved addresses elsewhere. Call it where a component is built. */
export function followSavedAddresses({ rows, total, remove }: PagedList<UserAddress>): void {
  const events = inject(UserAddressEvent);
  const each = (told: Observable<UserAddress>, change: (address: UserAddress) => void) =>
    told.pipe(takeUntilDestroyed()).subscribe(change);
  each(events.getUserAddressAddedObservable(), (address) => {
    rows.update((held) => [address, ...held]);
    total.update((count) => count + 1);
  });
  each(events.getUserAddressUpdatedObservable(), (address) =>
    rows.update((held) => held.map((one) => (sameId(one.id, address.id) ? address : one))),
  );
  each(events.getUserAddressDeleteedObservable(), (address) => remove(({ id }) => sameId(id, address.id)));
}
