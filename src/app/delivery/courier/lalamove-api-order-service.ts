import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { CourierOrder, CourierOrderForm, CourierQuotationResult, CourierStop } from '@/core/records/courier';
import { OrderShip } from '@/core/records/user';

interface QuotationRequest {
  order_id: Id;
  /** Another destination than the order's. */
  change_order_ship?: OrderShip | null;
  special_requests?: string[] | null;
  service_type?: string;
}

interface NewCourierOrder {
  order_id: Id;
  lalamove_api_order_form: CourierOrderForm;
  sender_stop?: CourierStop;
  special_requests?: string[] | null;
}

interface Changed {
  progress_lalamove_api_order: CourierOrder;
}

/** Rides of the courier whom shops call for an order; the backend speaks with it. Ids are those of the rides. */
@Injectable({ providedIn: 'root' })
export class LalamoveApiOrderService {
  private readonly http = inject(HttpClient);

  createOrderQuotation = (body: QuotationRequest) =>
    this.http.post<CourierQuotationResult>(api`/lalamove-api-orders/order-quotation/create`, body);

  addPriorityFee = (id: Id, body: { add_priority_fee_form: { priorityFee: string } }) =>
    this.http.post<Changed>(api`/lalamove-api-orders/${id}/priority-fee`, body);

  changeDriver = (id: Id, body: { change_driver_form: { reason: string } }) =>
    this.http.put<Changed>(api`/lalamove-api-orders/${id}/change-driver`, body);

  store = (body: NewCourierOrder) => this.http.post<Changed>(api`/lalamove-api-orders`, body);

  update = (id: Id, body: { stop_forms: unknown[] }) => this.http.put<Changed>(api`/lalamove-api-orders/${id}`, body);

  destroy = (id: Id) => this.http.delete(api`/lalamove-api-orders/${id}`);
}
