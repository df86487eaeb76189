import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { ShopTabGroup } from '@/shop/tabs/records';

interface GroupReply {
  shop_tab_group: ShopTabGroup;
}

interface GroupProducts extends GroupReply {
  page_data: Paged<Product> & { row_count: number };
}

/** Named sets of goods on the tabs of a shop. */
@Injectable({ providedIn: 'root' })
export class ShopTabGroupService {
  private readonly http = inject(HttpClient);

  getAll = (params: Params) => this.http.get<ShopTabGroup[]>(api`/shop-tab-groups`, { params });
  getProducts = (id: Id, params: Params) =>
    this.http.get<GroupProducts>(api`/shop-tab-groups/${id}/products`, { params });
  getById = (id: Id, params: Params) => this.http.get<GroupReply>(api`/shop-tab-groups/${id}`, { params });
  create = (params: Params) => this.http.get<GroupReply>(api`/shop-tab-groups/create`, { params });
  edit = (id: Id, params: Params) => this.http.get<GroupReply>(api`/shop-tab-groups/${id}/edit`, { params });
  store = (body: object) => this.http.post<GroupReply>(api`/shop-tab-groups`, body);
  update = (id: Id, body: object) => this.http.put<GroupReply>(api`/shop-tab-groups/${id}`, body);
  destroy = (id: Id) => this.http.delete(api`/shop-tab-groups/${id}`);
}
