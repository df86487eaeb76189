import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '../http/api';
import { User } from '../records/user';

/** What the operator's managers work through. */
@Injectable({ providedIn: 'root' })
export class ShopManageService {
  private readonly http = inject(HttpClient);

  getDashboard = <Dashboard>(params: Params) => this.http.get<Dashboard>(api`/shop-manage/dashboard`, { params });
  getShopManagers = () => this.http.get<Partial<User>[]>(api`/shop-manage/shop-managers`);
}
