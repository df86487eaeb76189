import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class BackbuttonEventService {
  private readonly shopPagePop = new Subject<void>();

  /** The shop page decides what a press of the back button means. */
  publishShopPagePop = () => this.shopPagePop.next();
  getShopPagePopObservable = (): Observable<void> => this.shopPagePop.asObservable();
}
