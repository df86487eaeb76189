import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { ShopListItem } from '@/core/records/shop-list-item';

/** Tells the slider of shops which one is the current one on the map. */
@Injectable({ providedIn: 'root' })
export class BannerEventService {
  private readonly shopBanner = new Subject<ShopListItem>();

  publishShopBannerUpdate = (shop: ShopListItem) => this.shopBanner.next(shop);
  getShopBannerObservable = (): Observable<ShopListItem> => this.shopBanner.asObservable();
}
