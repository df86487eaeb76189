import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, answered, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { CodeGroupOption } from '@/core/records/code-group';
import { Coupon } from '@/core/records/coupon';
import { withLists } from '@/core/records/lists';
import { Shop } from '@/core/records/shop';

export interface ShopCoupon extends Coupon {
  /** The customer has it already. */
  downloaded?: boolean;
  disabled?: boolean;
}

/** A voucher with what its editor offers. */
export interface CouponEdit {
  coupon: Coupon;
  /** The kind of a new one. */
  type?: string;
  myshops: Partial<Shop>[];
  currency_options: CodeGroupOption[];
  type_options: CodeGroupOption[];
  /** By currency. */
  price_options: Partial<Record<string, number[]>>;
}

@Injectable({ providedIn: 'root' })
export class CouponService {
  private readonly http = inject(HttpClient);

  getShopCoupons = (shopId: Id) =>
    this.http.get<{ shop_coupons: ShopCoupon[] }>(api`/coupons/shops/${shopId}/shop_coupons`);
  downloadShopCoupon = (id: Id) => this.http.post(api`/coupons/${id}/download`, {});
  addCouponByCode = (code: string, origin: { campaign: string; media_source: string }) =>
    this.http.post(api`/coupon-by-code/${code}`, origin);

  getAllMass = (params: Params) => this.http.get<Paged<Coupon>>(api`/coupons-mass`, { params });
  getSendShopCoupons = (shopId: Id, userId: Id, params: Params) =>
    this.http.get<Paged<Coupon>>(api`/coupons/send/shops/${shopId}/users/${userId}`, { params });
  sendFromShopToUser = (coupon: Coupon, userId: Id) =>
    this.http.post<Coupon>(api`/coupons/${coupon.id!}/from-shop-to-users/${userId}`, coupon);

  getAll = () => this.http.get<Coupon[]>(api`/coupons`);
  getById = (id: Id) => this.http.get<Coupon>(api`/coupons/${id}`);
  create = (params: Params) =>
    this.http
      .get<CouponEdit>(api`/coupons/create`, { params })
      .pipe(withLists('myshops', 'currency_options', 'type_options'));
  edit = (id: Id, params: Params = {}) =>
    this.http
      .get<CouponEdit>(api`/coupons/${id}/edit`, { params })
      .pipe(withLists('myshops', 'currency_options', 'type_options'));
  add = (coupon: object) => this.http.post<Coupon>(api`/coupons`, coupon, answered());
  update = (id: Id, coupon: object) => this.http.put<Coupon>(api`/coupons/${id}`, coupon, answered());
  delete = (id: Id) => this.http.delete(api`/coupons/${id}`);
}
