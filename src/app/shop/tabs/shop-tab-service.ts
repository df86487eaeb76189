import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';

import { ShopTab } from './records';

interface TabReply {
  shop_tab: ShopTab;
}

/** The tabs by which some shops show their goods. */
@Injectable({ providedIn: 'root' })
export class ShopTabService {
  private readonly http = inject(HttpClient);

  getAll = (params: Params) => this.http.get<ShopTab[]>(api`/shop-tabs`, { params });
  getById = (id: Id, params: Params = {}) => this.http.get<TabReply>(api`/shop-tabs/${id}`, { params });
  create = (params: Params) => this.http.get<TabReply>(api`/shop-tabs/create`, { params });
  edit = (id: Id, params: Params) => this.http.get<TabReply>(api`/shop-tabs/${id}/edit`, { params });
  edits = (id: Id, params: Params) => this.http.get<ShopTab[]>(api`/shop-tabs/${id}/edits`, { params });
  save = (id: Id, body: object) => this.http.post<TabReply>(api`/shop-tabs/${id}/save`, body);
  store = (body: object) => this.http.post<TabReply>(api`/shop-tabs`, body);
  update = (id: Id, body: object) => this.http.put<TabReply>(api`/shop-tabs/${id}`, body);
  destroy = (id: Id) => this.http.delete(api`/shop-tabs/${id}`);
}
