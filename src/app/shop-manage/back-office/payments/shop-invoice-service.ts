import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { localTime } from '@/core/market/shop-times';
import { Id, Paged } from '@/core/records/common';
import { OrderInvoice } from '@/core/records/order';

/** What the operator pays out to a shop for the card payments that it has collected. */
export class ShopInvoice {
  id?: Id;
  status?: string;
  shop?: { name?: string } | null;
  category?: string;
  order_invoices_count?: number;
  remittance_date?: string | null;
  remittance_amount?: number;
  currency?: string;
  /** A transfer that fails costs the shop nothing. */
  is_waive?: boolean;
  bank_name?: string;
  bank_account_name?: string;
  bank_account_number?: string;
  remitted_amount?: number | null;
  remitted_date?: string | null;
  created_at?: string;
  order_invoices?: OrderInvoice[] = [];
  histories?: unknown[] = [];
}

@Injectable({ providedIn: 'root' })
export class ShopInvoiceService {
  private readonly http = inject(HttpClient);

  formatDate = localTime;

  transForm(invoice: ShopInvoice): ShopInvoice {
    invoice.remittance_date = this.formatDate(invoice.remittance_date);
    return invoice;
  }

  getAllMass = (params: Params) => this.http.get<Paged<ShopInvoice>>(api`/shop-invoices-mass`, { params });
  getShopOrderInvoices = (shopId: Id, params: Params) =>
    this.http.get<OrderInvoice[]>(api`/shop-invoices/shops/${shopId}/order-invoices`, { params });
  changeStatus = (id: Id, status: string) =>
    this.http.put<ShopInvoice>(api`/shop-invoices/${id}/change-status/${status}`, {});
  getAll = () => this.http.get<ShopInvoice[]>(api`/shop-invoices`);
  getById = (id: Id) => this.http.get<ShopInvoice>(api`/shop-invoices/${id}`);
  add = (invoice: ShopInvoice) => this.http.post<ShopInvoice>(api`/shop-invoices`, invoice);
  update = (id: Id, invoice: ShopInvoice) => this.http.put<ShopInvoice>(api`/shop-invoices/${id}`, invoice);
  delete = (id: Id) => this.http.delete(api`/shop-invoices/${id}`);
}
