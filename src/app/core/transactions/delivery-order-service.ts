import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, answered, api, form } from '../http/api';
import { Id, Locale } from '../records/common';
import { DeliveryOrder, DeliveryOrderStatus, Order } from '../records/order';
import { User } from '../records/user';
import { UserCache } from './user-cache';

/** Which of its deliverers an agency sends. */
export interface Sent {
  worker_id: Id | null;
  worker: User | null;
  updated_at: string;
  order: Partial<Order>;
  order_message: string;
}

/** Jobs that shops hand to delivery agencies. */
@Injectable({ providedIn: 'root' })
export class DeliveryOrderService {
  private readonly cache = inject(UserCache);
  private readonly http = inject(HttpClient);

  setAgencyDeliveryOrdersCache = (jobs: unknown[]) => this.cache.set('agency_delivery_orders', jobs);
  getAgencyDeliveryOrdersCache = <T>() => this.cache.get<T>('agency_delivery_orders');

  /** Without an `id` when there is no such job. */
  getById = (id: Id, how = {}) => this.http.get<Partial<DeliveryOrder>>(api`/delivery-orders/${id}`, how);
  getByIdLocaleMessage = (id: Id, locale: Locale) =>
    this.http.get<string>(api`/delivery-orders/${id}/locale-message/${locale}`);
  updateDelivery = (job: { id?: Id }, params: Params, how = answered()) =>
    this.http.put<Sent>(api`/delivery-orders/${job.id!}/delivery`, form(params), how);
  changeStatus = (id: Id, status: DeliveryOrderStatus, how = answered()) =>
    this.http.put<{ delivery_order: Partial<DeliveryOrder>; message: string }>(
      api`/delivery-orders/${id}/change-status/${status}`,
      form(),
      how,
    );
  updateDeliveryNotification = (job: { id?: Id }, params: Params) =>
    this.http.post(api`/delivery-orders/${job.id!}/delivery-notification`, form(params));
}
