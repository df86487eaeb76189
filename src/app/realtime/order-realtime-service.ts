import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { ChatRealtimeService } from './chat-realtime-service';
import { MessageRealtimeService } from './message-realtime-service';
import { ChatMessage, ChatUser, RealtimeOrder, RoomReference } from './records';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './rs';
import { Updates, copyFields, serverTime } from './updates';
import { WorkerRealtimeService } from './worker-realtime-service';

type OrderField = keyof RealtimeOrder;

const statusFields = ['status', 'reply_time', 'delivery_time', 'delivery_start_timestamp', 'updated_at'] as const;

/** Completed or cancelled; the copies of earlier days hold some states as text. */
export const hasEnded = ({ status }: { status?: Id }) => sameId(status, 0) || sameId(status, 6);

/** Buyer and shop owner, and the deliverer once there is one. */
function membersOf(order: RealtimeOrder): ChatUser[] {
  const members = [order.ship.buyer!, order.shop.owner];
  return order.worker_id && order.worker ? [...members, order.worker] : members;
}

/** The live copies of an order: one master, and one in the list of each person who has to act on it. */
@Injectable({ providedIn: 'root' })
export class OrderRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);
  private readonly workers = inject(WorkerRealtimeService);

  /** Room, members, first message, copies and room lists come into being together, or not at all. */
  async createOrder(order: RealtimeOrder, text: string): Promise<void> {
    const members: ChatUser[] = [order.ship.buyer!, order.shop.owner];
    const { update, room } = await this.message(order, text, members, {
      trx: 'orders',
      trx_status: order.status,
      trx_id: order.id,
    });
    this.createOrderQuery(order, text, update);
    this.activities.addChatActivitiesQuery(order.room_id!, members, text, room, { shop_name: order.shop.name }, update);
    await this.database.update(update);
  }

  async updateOrderStatus(order: RealtimeOrder, text: string): Promise<void> {
    const members = membersOf(order);
    const trx = { trx: 'orders', trx_status: order.status, trx_id: order.id } as const;
    const { update, message } = await this.message(order, text, members, trx);
    this.updateOrderWithWorkerQuery(order, statusFields, update);
    if (order.status === 6) this.addUserCompleteOrder(order, update);
    await this.database.update(update);
    await this.updateActivities(order, members, message);
    if (!hasEnded(order)) return;

    await this.deleteShopUserOrder(order);
    if (order.worker_id) {
      await this.database.remove(`${this.rs.getWorkerOrdersHome(order.worker_id)}/${order.id}`);
      await this.workers.deleteShopWorkerOrderInfo(order.shop_id!, order.worker_id);
      await this.chat.outChatUser(order.room_id!, { id: order.worker_id }, true);
    }
  }

  async updateOrderWithMessage(order: RealtimeOrder, fields: readonly OrderField[], text: string): Promise<void> {
    const members = membersOf(order);
    const { update, message } = await this.message(order, text, members, { type: 'noti' });
    this.updateOrderWithWorkerQuery(order, fields, update);
    await this.database.update(update);
    await this.updateActivities(order, members, message);
  }

  updateOrder(order: RealtimeOrder, fields: readonly OrderField[]): Promise<void> {
    return this.database.update(this.updateOrderWithWorkerQuery(order, fields));
  }

  createOrderQuery(order: RealtimeOrder, text: string, update: Updates = {}): Updates {
    order.timestamp = serverTime;
    order.chatActivity = this.activities.getOrderChatActivity(text);
    for (const copy of [this.master(order), this.shops(order), this.customers(order)]) update[copy] = order;
    return update;
  }

  updateOrderQuery(order: RealtimeOrder, fields: readonly OrderField[], update: Updates = {}): Updates {
    copyFields(this.master(order), order, fields, update);
    if (!hasEnded(order)) {
      copyFields(this.customers(order), order, fields, update);
      copyFields(this.shops(order), order, fields, update);
    }
    return update;
  }

  updateOrderWithWorkerQuery(order: RealtimeOrder, fields: readonly OrderField[], update: Updates = {}): Updates {
    this.updateOrderQuery(order, fields, update);
    if (!hasEnded(order) && order.worker_id) {
      copyFields(`${this.rs.getWorkerOrdersHome(order.worker_id)}/${order.id}`, order, fields, update);
    }
    return update;
  }

  addUserCompleteOrder(order: RealtimeOrder, update: Updates = {}): Updates {
    update[`${this.rs.getUserCompleteOrdersHome(order.user_id!)}/${order.id}`] = order;
    return update;
  }

  async updateActivities(order: RealtimeOrder, members: ChatUser[], message: ChatMessage): Promise<void> {
    await this.activities.updateChatActivities(order.room_id!, members, message.message);
    await this.activities.updateOrderActivities(order, message.message);
  }

  async deleteShopUserOrder(order: RealtimeOrder | Order): Promise<void> {
    await this.database.remove(this.customers(order));
    await this.database.remove(this.shops(order));
  }

  deleteOrderUsersComplete(order: RealtimeOrder | Order): Promise<void> {
    return this.database.remove(`${this.rs.getUserCompleteOrdersHome(order.user_id!)}/${order.id}`);
  }

  async updateSavedPoint(orderId: Id): Promise<void> {
    const me = await this.userService.getCurrentUser();
    if (!me?.id) return;
    await this.database.update({
      [`${this.rs.getUserCompleteOrdersHome(me.id)}/${orderId}/saved_point`]: true,
      [`${this.rs.getOrdersHome()}/${orderId}/saved_point`]: true,
    });
  }

  getOrder(orderId: Id): Observable<RealtimeOrder | null> {
    return this.database.value(`${this.rs.getOrdersHome()}/${orderId}`);
  }

  getOrderOnce(orderId: Id): Promise<RealtimeOrder | null> {
    return this.database.readValue(`${this.rs.getOrdersHome()}/${orderId}`);
  }

  getShopOrders(shopId: Id): Observable<RealtimeOrder[]> {
    return this.database.list(this.rs.getShopOrdersHome(shopId), { last: 60 });
  }

  getUserProcessOrders(userId: Id): Observable<RealtimeOrder[]> {
    return this.database.list(this.rs.getUserProcessOrdersHome(userId), { last: 20 });
  }

  getUserCompleteOrders(userId: Id): Observable<RealtimeOrder[]> {
    return this.database.list(this.rs.getUserCompleteOrdersHome(userId), { last: 20 });
  }

  getShopWorkerOrders(workerId: Id): Observable<RealtimeOrder[]> {
    return this.database.list(this.rs.getWorkerOrdersHome(workerId), { last: 60 });
  }

  /** A message of the current user in the order's room, with all that it writes there. */
  private async message(order: RealtimeOrder, text: string, members: ChatUser[], extra: Partial<ChatMessage>) {
    const [me, message] = await Promise.all([
      this.userService.getCurrentUser(),
      this.messages.getChatMessage(order.room_id!, text, null, null, extra.type, extra),
    ]);
    const room: RoomReference = { type: 'orders', type_id: order.id };
    const update = this.chat.addChatQuery(order.room_id!, room, members, message, othersThan(me?.id, members));
    return { message, room, update };
  }

  private master = (order: { id?: Id }) => `${this.rs.getOrdersHome()}/${order.id}`;
  private shops = (order: { id?: Id; shop_id?: Id }) => `${this.rs.getShopOrdersHome(order.shop_id!)}/${order.id}`;
  private customers = (order: { id?: Id; user_id?: Id }) =>
    `${this.rs.getUserProcessOrdersHome(order.user_id!)}/${order.id}`;
}
