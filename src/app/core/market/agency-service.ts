import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api, quietly } from '../http/api';
import { Id } from '../records/common';
import { Agency } from '../records/order';
import { localTime, takeStaticTimes } from './shop-times';

/** An agency that could take an order, with its fee for it. */
export interface OrderAgency extends Agency {
  thumb_url: string;
  on_sale?: boolean;
  delivery_price?: number;
  currency: string;
  sales_time_start_static: string;
  sales_time_end_static: string;
}

@Injectable({ providedIn: 'root' })
export class AgencyService {
  private readonly http = inject(HttpClient);

  formatDate = localTime;

  transForm<T extends object>(form: T): T {
    takeStaticTimes(form as Record<string, unknown>, ['sales_time_start', 'sales_time_end']);
    return form;
  }

  getMyAgencyIds = (how?: ReturnType<typeof quietly>) => this.http.get<Id[]>(api`/agencies/my/ids`, how);
  getAll = (params: Params) => this.http.get<Agency[]>(api`/agencies`, { params });
  getOrderAgencies = (orderId: Id) => this.http.get<OrderAgency[]>(api`/agencies/orders/${orderId}`);

  getAllMass = (params: Params = {}) => this.http.get<unknown>(api`/agencies-mass`, { params });
  getAgencyWorkers = () => this.http.get<unknown>(api`/agencies/all/workers`);
  attachWorker = (worker: { agency_id: Id; user_id: Id }) =>
    this.http.post(api`/agencies/${worker.agency_id}/workers/${worker.user_id}`, worker);
  detachWorker = (worker: { agency_id: Id; user_id: Id }) =>
    this.http.delete(api`/agencies/${worker.agency_id}/workers/${worker.user_id}`);
  getById = (id: Id) => this.http.get<Agency>(api`/agencies/${id}`);
  add = (agency: object) => this.http.post<Agency>(api`/agencies`, agency);
  update = (agency: { id?: Id }) => this.http.put<Agency>(api`/agencies/${agency.id!}`, agency);
  delete = (id: Id) => this.http.delete(api`/agencies/${id}`);
}
