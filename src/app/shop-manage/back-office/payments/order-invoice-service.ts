import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id, Paged } from '@/core/records/common';
import { OrderInvoice } from '@/core/records/order';

/** What customers paid by card. */
@Injectable({ providedIn: 'root' })
export class OrderInvoiceService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) => this.http.get<Paged<OrderInvoice>>(api`/order-invoices-mass`, { params });
  getAll = (params: Params) => this.http.get<OrderInvoice[]>(api`/order-invoices`, { params });
  getById = (id: Id) => this.http.get<OrderInvoice>(api`/order-invoices/${id}`);
  add = (invoice: OrderInvoice) => this.http.post<OrderInvoice>(api`/order-invoices`, invoice);
  update = (invoice: OrderInvoice) => this.http.put<OrderInvoice>(api`/order-invoices/${invoice.id!}`, invoice);
  delete = (id: Id) => this.http.delete(api`/order-invoices/${id}`);
}
