import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, answered, api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { ShopArea } from '@/core/records/shop-area';

/** The areas in which a shop sells. */
@Injectable({ providedIn: 'root' })
export class ShopAreaService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params = {}) => this.http.get<ShopArea[]>(api`/shop-areas-mass`, { params });
  getById = (id: Id) => this.http.get<ShopArea>(api`/shop-areas/${id}`);
  getShopAreasByShopId = (shopId: Id, params: Params = {}, how = {}) =>
    this.http.get<ShopArea[]>(api`/shop-areas/shops/${shopId}`, { params, ...how });
  add = (area: ShopArea) => this.http.post<ShopArea>(api`/shop-areas`, area, answered());
  update = (id: Id, area: ShopArea) => this.http.put<ShopArea>(api`/shop-areas/${id}`, area, answered());
  delete = (id: Id) => this.http.delete(api`/shop-areas/${id}`);
}
