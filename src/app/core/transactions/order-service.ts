import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, map, of, switchMap } from 'rxjs';

import { Params, answered, api, form, quietly } from '../http/api';
import { Cart } from '../records/cart';
import { Id, Locale, Paged } from '../records/common';
import { Coupon } from '../records/coupon';
import { DeliveryOrder, Order, OrderItem, OrderType } from '../records/order';
import { OrderStatus } from '../records/order-status';
import { Shop } from '../records/shop';
import { OrderShip } from '../records/user';
import { ownTime } from './own-time';
import { UserCache } from './user-cache';

type WithId = { id?: Id };

export interface CartCheck {
  cart: Cart;
  shop: Partial<Shop>;
  promotions?: unknown[];
  shop_coupons: Coupon[];
  is_block: boolean;
  is_third_part_delivery: boolean;
}

export interface StatusChange {
  order_message: string;
  delivery_start_timestamp?: number | null;
  reply_time?: number | null;
  delivery_time?: string | number | null;
  updated_at?: string;
}

/** Who brings an order from now on; an agency also gets a job. */
export type Assigned = Partial<Order> & { order_message: string; delivery_order?: DeliveryOrder };

/** One request per operation; what to show and what to write live is the callers' business. */
@Injectable({ providedIn: 'root' })
export class OrderService {
  private readonly cache = inject(UserCache);
  private readonly http = inject(HttpClient);
  private readonly inOwnTime = ownTime();

  setUserProcessOrdersCache = (orders: unknown[]) => this.cache.set('user_process_orders', orders);
  getUserProcessOrdersCache = <T>() => this.cache.get<T>('user_process_orders');
  setUserCompleteOrdersCache = (orders: unknown[]) => this.cache.set('user_complete_orders', orders);
  getUserCompleteOrdersCache = <T>() => this.cache.get<T>('user_complete_orders');
  setShopOwnerOrdersCache = (orders: unknown[]) => this.cache.set('shop_owner_orders', orders);
  getShopOwnerOrdersCache = <T>() => this.cache.get<T>('shop_owner_orders');
  setShopWorkerOrdersCache = (orders: unknown[]) => this.cache.set('shop_worker_orders', orders);
  getShopWorkerOrdersCache = <T>() => this.cache.get<T>('shop_worker_orders');
  clear = () => this.cache.clear();

  getAll = (params: Params) => this.http.get<Paged<Order>>(api`/orders`, { params });
  getById = (id: Id, how = {}) => this.http.get<Order>(api`/orders/${id}`, how);
  /** Without an `id` when there is no such order. */
  getByIdSimple = (id: Id, how = {}) => this.http.get<Partial<Order>>(api`/orders/${id}/simple`, how);
  getByIdLocation = (id: Id) => this.http.get<Order>(api`/orders/${id}/location`);
  getOrderItems = (id: Id) => this.http.get<OrderItem[]>(api`/orders/${id}/items`);
  getOrderLocaleItems = (id: Id) =>
    this.http.get<{ order: { locale_items: OrderItem[] } }>(api`/orders/${id}/locale-items`);
  getLastOrderInvoice = (id: Id) =>
    this.http.get<{ order: { last_order_invoice: unknown } }>(api`/orders/${id}/last-order-invoice`);
  getByIdLocaleMessage = (id: Id, locale: Locale, how = {}) =>
    this.http.get<string>(api`/orders/${id}/locale-message/${locale}`, how);

  checkCart = (cart: Cart) => this.http.post<CartCheck>(api`/orders/check-cart`, cart);
  checkoutInfo<T>(type: OrderType, cart: Cart, order_ship: OrderShip, payment_method?: string, how = {}) {
    return this.http.post<T>(api`/orders/checkout-info`, { cart, order_ship, payment_method, type }, how);
  }
  /** Loads the whole order if the answer lacks its lines, since it goes into the live database as it is. */
  inFull = <T extends { order?: Order }>(answer: T): Observable<T> => {
    const { id, items } = answer.order ?? ({} as Partial<Order>);
    return !id || items?.length ? of(answer) : this.getById(id).pipe(map((order) => ({ ...answer, order })));
  };
  placeOrderV2 = (order: object) =>
    this.inOwnTime(order, (sent) =>
      this.http
        .post<{ order: Order; order_message: string }>(api`/orders/place-order-v2`, sent, answered())
        .pipe(switchMap(this.inFull)),
    );
  placeOrderNotificationV2 = (order: WithId, how = {}) =>
    this.http.post(api`/orders/place-order-notification-v2/${order.id!}`, {}, how);

  orderChangeStatusV2 = (order: WithId, status: OrderStatus, body: { status_message?: string }, how = answered()) =>
    this.http.put<StatusChange>(api`/orders/${order.id!}/change-status/${status}`, body, how);
  changeStatusNotification = (order: WithId) =>
    this.http.put(api`/orders/${order.id!}/change-status-notification`, {}, quietly());
  orderFinish = (order: WithId, record: object) => this.http.put(api`/orders/${order.id!}/order-finish`, record);

  updateDelivery = (order: WithId, params: Params, how = answered()) =>
    this.http.put<Assigned>(api`/orders/${order.id!}/delivery`, form(params), how);
  updateDeliveryNotification = (order: WithId, params: Params) =>
    this.http.post(api`/orders/${order.id!}/delivery-notification`, form(params), quietly());
  updateReplyTime = (order: WithId) => this.http.put<{ reply_time: number }>(api`/orders/${order.id!}/reply-time`, {});
  updateArrivedCount = (order: WithId, params: Params = {}) =>
    this.http.put<{ arrived_count: number }>(api`/orders/${order.id!}/arrived-count`, form(params), answered());
  updateReservationDate = (order: WithId, params: { reservation_date: number }) =>
    this.inOwnTime(params, (sent) =>
      this.http.put<{ reservation_date: string }>(api`/orders/${order.id!}/reservation-date`, form(sent), answered()),
    );

  changePrice = (id: Id, body: object) =>
    this.http.put<{ order: Partial<Order> }>(api`/orders/${id}/change-price`, body, answered());
  changeShippingTime = (id: Id, body: object) =>
    this.http.put<{ order: Partial<Order> }>(api`/orders/${id}/change-shipping-time`, body, answered());
  changeShopDeliveryType = (id: Id, body: object) =>
    this.http.put<{ order: Partial<Order> }>(api`/orders/${id}/change-shop-delivery-type`, body, answered());
  printer = (id: Id, settings: object) =>
    this.http.post<{ base64_image?: string; printer_data?: unknown }>(api`/orders/${id}/printer`, settings);
  sendRetryNotification = (order: WithId, record: object, channel = 'sms') =>
    this.http.post(api`/orders/${order.id!}/send-retry-notification/${channel}`, record);

  add = (order: object) => this.http.post<Order>(api`/orders`, order);
  update = (order: WithId) => this.http.put<Order>(api`/orders/${order.id!}`, order);
  delete = (id: Id) => this.http.delete(api`/orders/${id}`);
  checkout = (body: object) => this.http.post<unknown>(api`/orders/checkout`, body);
  change = (order: Pick<Order, 'id' | 'worker_id'>, what: string) =>
    this.http.put(api`/orders/${order.id!}/change/${what}`, { worker_id: order.worker_id });
  updateWorker = (order: WithId, body: object = {}) => this.http.put(api`/orders/${order.id!}/worker`, body);
  updateWorkerNotification = (order: WithId, body: object = {}) =>
    this.http.post(api`/orders/${order.id!}/worker-notification`, body);
  updateCookingMinute = (order: WithId, body: object = {}) =>
    this.http.put(api`/orders/${order.id!}/cooking-minute`, body);

  trans = (table: Record<string, string>, key: string) => table[key] || key;
}
