import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { switchMap } from 'rxjs';

import { Params, answered, api, form, quietly } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import { ownTime } from '@/core/transactions/own-time';

import { PlaceOrderRequest } from '../page/checkout-info';
import { OrderOnePayTransaction } from './payment-info';

/** The backend has taken an order, with the first message of its conversation. */
export interface AcceptedOrder {
  order: Order;
  order_message: string;
}

/** What the gateway adds to the address to which it returns. */
export interface GatewayAnswer {
  vpc_TxnResponseCode?: string;
  vpc_Message?: string;
  /** The number of this visit to the gateway, whose own address holds it, too. */
  vpc_MerchTxnRef?: string;
}

export interface AuthResult {
  auth_refund_result: { success: boolean; data?: GatewayAnswer };
}

/** Card payments. The backend calls the gateway "one_pay" when a payment starts, and "one-pay" for its result. */
@Injectable({ providedIn: 'root' })
export class PaymentService {
  private readonly http = inject(HttpClient);
  private readonly orderService = inject(OrderService);
  private readonly inOwnTime = ownTime();

  getPaymentData = (pg: 'one_pay', order: PlaceOrderRequest, transaction: OrderOnePayTransaction) =>
    this.inOwnTime(order, (order_invoice) =>
      this.http.post<{ domain?: string; order_invoice_id: Id }>(api`/payments/${pg}/data`, {
        order_invoice,
        order_transaction: transaction,
      }),
    );
  getAuthData = (pg: 'one_pay', body: { domain: string; card_list: string }) =>
    this.http.post<{ domain?: string }>(api`/payments/${pg}/auth-data`, body);

  saveResult = (pg: 'one-pay' | 'vnpt', queryParams: object, order: PlaceOrderRequest | null, how = answered()) =>
    this.inOwnTime(order, (sent) =>
      this.http
        .post<AcceptedOrder>(api`/payments/${pg}`, { query_params: queryParams, order: sent }, how)
        .pipe(switchMap(this.orderService.inFull)),
    );
  saveAuthResult = (pg: 'one-pay', queryParams: object) =>
    this.http.post<AuthResult>(api`/payments/${pg}/auth-result`, { query_params: queryParams });

  /** Has no order while the invoice isn't paid. */
  checkPayment = (invoiceId: Id, params: Params = {}) =>
    this.http
      .post<Partial<AcceptedOrder>>(api`/payments/order-invoices/${invoiceId}/check`, form(params), quietly())
      .pipe(switchMap(this.orderService.inFull));

  vnptAssets = (params: Params) => this.http.get<unknown>(api`/payments/vnpt/assets`, { params });
  vnptProcess = (body: object) => this.http.post<unknown>(api`/payments/vnpt/process`, body);
}
