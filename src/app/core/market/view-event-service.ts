import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';

/** Each viewed or liked list, whole, after every change. Who subscribes later doesn't hear earlier events. */
@Injectable({ providedIn: 'root' })
export class ViewEventService {
  private readonly viewShops = new Subject<Shop[]>();
  private readonly viewProducts = new Subject<Product[]>();
  private readonly storeShops = new Subject<Shop[]>();
  private readonly storeProducts = new Subject<Product[]>();

  publishLatestViewShopsAdded = (shops: Shop[]) => this.viewShops.next(shops);
  publishLatestViewProductsAdded = (products: Product[]) => this.viewProducts.next(products);
  publishStoreShopsAdded = (shops: Shop[]) => this.storeShops.next(shops);
  publishStoreProductsAdded = (products: Product[]) => this.storeProducts.next(products);

  getLatestViewShopsObservable = (): Observable<Shop[]> => this.viewShops.asObservable();
  getLatestViewProductsObservable = (): Observable<Product[]> => this.viewProducts.asObservable();
  getStoreShopsObservable = (): Observable<Shop[]> => this.storeShops.asObservable();
  getStoreProductsObservable = (): Observable<Product[]> => this.storeProducts.asObservable();
}
