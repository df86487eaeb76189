import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { AppProduct } from '@/core/records/app-order';
import { Id, Paged } from '@/core/records/common';

/** The advertising that shops can buy. */
@Injectable({ providedIn: 'root' })
export class AppProductService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) => this.http.get<Paged<AppProduct>>(api`/app-products-mass`, { params });
  /** Those that one shop may buy. */
  getDisplayProducts = (params: { selected_shop_id: Id }) =>
    this.http.get<AppProduct[]>(api`/display-app-products`, { params });
  getAll = () => this.http.get<AppProduct[]>(api`/app-products`);
  getById = (id: Id) => this.http.get<AppProduct>(api`/app-products/${id}`);
  update = (product: AppProduct) => this.http.put<AppProduct>(api`/app-products/${product.id}`, product);
  delete = (id: Id) => this.http.delete(api`/app-products/${id}`);
  add = (product: Partial<AppProduct>) => this.http.post<AppProduct>(api`/app-products`, product);
}
