import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { UserCoupon } from '@/core/records/coupon';

/** The copies of vouchers that customers hold. */
@Injectable({ providedIn: 'root' })
export class UserCouponService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) =>
    this.http
      .get<Paged<UserCoupon>>(api`/user-coupons-mass`, { params })
      .pipe(map(({ data, total }) => ({ userCoupons: data, total })));
  getAll = (params: Params) => this.http.get<UserCoupon[]>(api`/user-coupons`, { params });
  getById = (id: Id) => this.http.get<UserCoupon>(api`/user-coupons/${id}`);
  add = (coupon: UserCoupon) => this.http.post<UserCoupon>(api`/user-coupons`, coupon);
  update = (coupon: UserCoupon) => this.http.put<UserCoupon>(api`/user-coupons/${coupon.id!}`, coupon);
  delete = (id: Id) => this.http.delete(api`/user-coupons/${id}`);
}
