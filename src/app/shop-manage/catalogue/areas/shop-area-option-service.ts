import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { ShopAreaOption } from '@/core/records/shop-area';

/** The operator's ready-made areas. */
@Injectable({ providedIn: 'root' })
export class ShopAreaOptionService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params = {}) => this.http.get<ShopAreaOption[]>(api`/shop-area-options-mass`, { params });
  getAll = (params: Params = {}) => this.http.get<ShopAreaOption[]>(api`/shop-area-options`, { params });
  getById = (id: Id) => this.http.get<ShopAreaOption>(api`/shop-area-options/${id}`);
  add = (option: ShopAreaOption) => this.http.post<ShopAreaOption>(api`/shop-area-options`, option);
  update = (id: Id, option: ShopAreaOption) => this.http.put<ShopAreaOption>(api`/shop-area-options/${id}`, option);
  /** Updates the areas of all shops that use this ready-made one. */
  updateShopArea = (id: Id) => this.http.put(api`/shop-area-options/${id}/shop-areas`, {});
  delete = (id: Id) => this.http.delete(api`/shop-area-options/${id}`);
}
