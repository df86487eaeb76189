import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '../http/api';
import { Id } from '../records/common';

/** What shops keep about their customers. */
@Injectable({ providedIn: 'root' })
export class ShopCustomerService {
  private readonly http = inject(HttpClient);

  /** Without an `id` when the shop keeps nothing about them. */
  getShopCustomer = (shopId: Id, userId: Id) =>
    this.http.get<{ id?: Id }>(api`/shop-customers/shops/${shopId}/users/${userId}`);
}
