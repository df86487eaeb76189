import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { ShopCustomer } from '@/core/records/shop-customer';

/** Tells open lists what became of a customer's record. */
@Injectable({ providedIn: 'root' })
export class ShopCustomerEvent {
  private readonly added = new Subject<ShopCustomer>();
  private readonly updated = new Subject<ShopCustomer>();
  private readonly deleted = new Subject<ShopCustomer>();

  publishShopCustomerAdded = (customer: ShopCustomer) => this.added.next(customer);
  publishShopCustomerUpdated = (customer: ShopCustomer) => this.updated.next(customer);
  publishShopCustomerDeleted = (customer: ShopCustomer) => this.deleted.next(customer);

  getShopCustomerAddedObservable = (): Observable<ShopCustomer> => this.added.asObservable();
  getShopCustomerUpdatedObservable = (): Observable<ShopCustomer> => this.updated.asObservable();
  getShopCustomerDeleteedObservable = (): Observable<ShopCustomer> => this.deleted.asObservable();
}
