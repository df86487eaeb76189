import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '../http/api';
import { Id, Paged } from '../records/common';
import { Coupon } from '../records/coupon';
import { ShopCustomer } from '../records/shop-customer';

/** What shops keep about their customers. */
@Injectable({ providedIn: 'root' })
export class ShopCustomerService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) => this.http.get<Paged<ShopCustomer>>(api`/shop-customers-mass`, { params });
  getAll = (params: Params) => this.http.get<Paged<ShopCustomer>>(api`/shop-customers`, { params });
  /** Without an `id` when the shop keeps nothing about them. */
  getShopCustomer = (shopId: Id, userId: Id) =>
    this.http.get<ShopCustomer>(api`/shop-customers/shops/${shopId}/users/${userId}`);
  getById = (id: Id) => this.http.get<ShopCustomer>(api`/shop-customers/${id}`);
  add = (customer: ShopCustomer) => this.http.post<ShopCustomer>(api`/shop-customers`, customer);
  update = (customer: ShopCustomer) => this.http.put<ShopCustomer>(api`/shop-customers/${customer.id!}`, customer);
  delete = (id: Id) => this.http.delete(api`/shop-customers/${id}`);
  getCustomerCoupons = (id: Id) => this.http.get<Coupon[]>(api`/shop-customers/${id}/coupons`);
}
