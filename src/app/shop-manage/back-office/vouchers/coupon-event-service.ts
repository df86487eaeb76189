import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { Coupon } from '@/core/records/coupon';

/** Tells open lists what became of a voucher. */
@Injectable({ providedIn: 'root' })
export class CouponEventService {
  private readonly added = new Subject<Coupon>();
  private readonly updated = new Subject<Coupon>();
  private readonly deleted = new Subject<Coupon>();

  publishCouponAdded = (coupon: Coupon) => this.added.next(coupon);
  publishCouponUpdated = (coupon: Coupon) => this.updated.next(coupon);
  publishCouponDeleted = (coupon: Coupon) => this.deleted.next(coupon);

  getCouponAddedObservable = (): Observable<Coupon> => this.added.asObservable();
  getCouponUpdatedObservable = (): Observable<Coupon> => this.updated.asObservable();
  getCouponDeletedObservable = (): Observable<Coupon> => this.deleted.asObservable();
}
