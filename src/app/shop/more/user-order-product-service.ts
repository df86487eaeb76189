import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';

interface OrderedProducts {
  page_data: Paged<Product> & { row_count: number };
}

/** What the signed-in customer has ordered, dish by dish. */
@Injectable({ providedIn: 'root' })
export class UserOrderProductService {
  private readonly http = inject(HttpClient);

  getAll = (params: Params) => this.http.get<Paged<Product>>(api`/user-order-products`, { params });
  userShopOrderProducts = (shopId: Id, params: Params) =>
    this.http.get<OrderedProducts>(api`/user-order-products/shops/${shopId}/order/products`, { params });
  deleteUserShopOrderProducts = (shopId: Id, params: Params = {}) =>
    this.http.delete(api`/user-order-products/shops/${shopId}/order/products`, { params });
}
