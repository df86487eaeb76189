import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { Shop } from '../records/shop';

/** Lists hand over only the fields that they hold. */
type SomeShop = Partial<Shop>;

@Injectable({ providedIn: 'root' })
export class ShopEventService {
  private readonly shopSaleChanged = new Subject<SomeShop>();
  private readonly shopSelected = new Subject<SomeShop>();
  private readonly shopAdded = new Subject<SomeShop>();
  private readonly shopUpdated = new Subject<SomeShop>();
  private readonly shopReload = new Subject<void>();

  publishShopSaleChanged = (shop: SomeShop) => this.shopSaleChanged.next(shop);
  /** Only after the navigation to the shop has ended: its page hears nothing before. */
  publishShopSelected = (shop: SomeShop) => this.shopSelected.next(shop);
  publishShopAdded = (shop: SomeShop) => this.shopAdded.next(shop);
  publishShopUpdated = (shop: SomeShop) => this.shopUpdated.next(shop);
  publishReloadChanged = () => this.shopReload.next();

  getShopSaleChangedObservable = (): Observable<SomeShop> => this.shopSaleChanged.asObservable();
  getShopSelectedObservable = (): Observable<SomeShop> => this.shopSelected.asObservable();
  getShopAddedObservable = (): Observable<SomeShop> => this.shopAdded.asObservable();
  getShopUpdatedObservable = (): Observable<SomeShop> => this.shopUpdated.asObservable();
  getShopReloadObservable = (): Observable<void> => this.shopReload.asObservable();
}
