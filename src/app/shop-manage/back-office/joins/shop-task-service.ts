import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, answered, api } from '@/core/http/api';
import { CodeGroupOption } from '@/core/records/code-group';
import { Id } from '@/core/records/common';
import { CountryChoice } from '@/location/city-choice';

import { ShopTask } from './shop-task-build-form';

/** Somebody's entry request, or what a new one begins with. */
export interface ShopTaskOnboard {
  /** Empty while there is none. */
  id: Id;
  form: ShopTask;
  options: {
    shop_task_inflow_options: CodeGroupOption[];
    shop_task_status_options: CodeGroupOption[];
    service_area_options: CountryChoice[];
  };
}

/** The requests of people who want to join with a shop. */
@Injectable({ providedIn: 'root' })
export class ShopTaskService {
  private readonly http = inject(HttpClient);

  getAll = (params: Params) => this.http.get<unknown>(api`/shop-tasks`, { params });
  getById = (id: Id, params: Params) => this.http.get<unknown>(api`/shop-tasks/${id}`, { params });
  getByShopId = (shopId: Id, params: Params) => this.http.get<unknown>(api`/shop-tasks/shops/${shopId}`, { params });
  create = (params: Params) => this.http.get<unknown>(api`/shop-tasks/create`, { params });
  createEditOnboard = (params: Params) =>
    this.http.get<ShopTaskOnboard>(api`/shop-tasks/create/edit/onboard`, { params });
  edit = (id: Id, params: Params) => this.http.get<unknown>(api`/shop-tasks/${id}/edit`, { params });
  createShop = (id: Id, params: Params) => this.http.get<unknown>(api`/shop-tasks/${id}/create-shop`, { params });
  storeShop = (id: Id, body: object) => this.http.post<unknown>(api`/shop-tasks/${id}/store-shop`, body);
  store = (body: { shop_task_form: object }) =>
    this.http.post<{ shop_task: { id: Id } }>(api`/shop-tasks`, body, answered());
  update = (id: Id, body: { shop_task_form: object }) => this.http.put<unknown>(api`/shop-tasks/${id}`, body);
  destroy = (id: Id) => this.http.delete<unknown>(api`/shop-tasks/${id}`);
}
