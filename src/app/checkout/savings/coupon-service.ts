import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Coupon } from '@/core/records/coupon';

export interface ShopCoupon extends Coupon {
  /** The customer has it already. */
  downloaded?: boolean;
  disabled?: boolean;
}

@Injectable({ providedIn: 'root' })
export class CouponService {
  private readonly http = inject(HttpClient);

  getShopCoupons = (shopId: Id) =>
    this.http.get<{ shop_coupons: ShopCoupon[] }>(api`/coupons/shops/${shopId}/shop_coupons`);
  downloadShopCoupon = (id: Id) => this.http.post(api`/coupons/${id}/download`, {});
  addCouponByCode = (code: string, origin: { campaign: string; media_source: string }) =>
    this.http.post(api`/coupon-by-code/${code}`, origin);
}
