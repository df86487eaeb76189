import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import { Params, answered, api } from '@/core/http/api';
import { AppOrder } from '@/core/records/app-order';
import { Id, Paged } from '@/core/records/common';

/** The purchases of advertising products. */
@Injectable({ providedIn: 'root' })
export class AppOrderService {
  private readonly http = inject(HttpClient);

  /** Something was bought: the list loads again on return. */
  init?: boolean;

  getAllMass = (params: Params) =>
    this.http
      .get<Paged<AppOrder>>(api`/app-orders-mass`, { params })
      .pipe(map(({ data, total }) => ({ total, appOrders: data })));
  getAll = () => this.http.get<AppOrder[]>(api`/app-orders`);
  /** Without an `id` in the answer there is no such purchase. */
  getById = (id: Id) => this.http.get<AppOrder>(api`/app-orders/${id}`);
  update = (order: AppOrder) => this.http.put<AppOrder>(api`/app-orders/${order.id!}`, order);
  cancel = (order: AppOrder) => this.http.put<AppOrder>(api`/app-orders-cancel/${order.id!}`, order);
  delete = (id: Id) => this.http.delete(api`/app-orders/${id}`);
  add = (order: AppOrder) => this.http.post<AppOrder>(api`/app-orders`, order, answered());
}
