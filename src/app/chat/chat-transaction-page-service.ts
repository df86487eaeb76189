import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api, quietly } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { ShopCustomer } from '@/core/records/shop-customer';

/** The order with the texts that the backend has written for its status messages. */
export interface OrderDetails extends Partial<Order> {
  place_order_message?: string;
  delivery_start_message?: string;
  bank_account?: string;
}

export interface ChatTransactionPage {
  order: OrderDetails | null;
  shop_customer: ShopCustomer | null;
}

/** What a room needs of its order and customer that the live database doesn't have. */
@Injectable({ providedIn: 'root' })
export class ChatTransactionPageService {
  private readonly http = inject(HttpClient);

  getIndex = (type: string, typeId: Id, params: Params = {}) =>
    this.http.get<ChatTransactionPage>(api`/chat-transaction-page/${type}/${typeId}/index`, { params, ...quietly() });
}
