import { Injectable, inject } from '@angular/core';
import { Observable, firstValueFrom, map } from 'rxjs';

import { Id } from '@/core/records/common';
import { Order, shopNameIn } from '@/core/records/order';
import { OrderStatus, hasEnded, orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { ChatRealtimeService } from './chat-realtime-service';
import { MessageRealtimeService } from './message-realtime-service';
import { OrderCopies } from './order-copies';
import { RealtimeDatabase, isRefusal } from './realtime-database';
import { Rs } from './realtime-paths';
import { ChatMessage, ChatUser, RealtimeOrder, RoomReference } from './records';
import { Updates, copyFields, serverTime } from './updates';
import { wholeOrder } from './whole-records';
import { WorkerRealtimeService } from './worker-realtime-service';

type OrderField = keyof RealtimeOrder;

/** Whoever has moved an order tells everybody within a moment, unless they were cut off. */
async function inAMoment(isTold: () => Promise<boolean>): Promise<boolean> {
  for (let tries = 0; tries < 6; tries++) {
    if (await isTold()) return true;
    await new Promise((resolve) => setTimeout(resolve, 250));
  }
  return isTold();
}

const statusFields = ['status', 'reply_time', 'delivery_time', 'delivery_start_timestamp', 'updated_at'] as const;
const deliveryFields = ['delivery_type', 'worker_id', 'worker'] as const;
/** Who brings it, and how. */
export const assignment = [
  ...deliveryFields,
  'delivery_room_id',
  'agency_id',
  'grab_price',
  'delivery_order_id',
] as const;

/** The live copies of an order: one master, and one in the list of each person who has to act on it. */
@Injectable({ providedIn: 'root' })
export class OrderRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);
  private readonly workers = inject(WorkerRealtimeService);

  /**
   * Room, members, first message, copies and room lists come into being together, or not at all, and once: the first
   * message bears the key of its room, and nobody may write another one's message.
   */
  async createOrder(order: RealtimeOrder, text: string): Promise<void> {
    const first = { ...trxOf(order), ...(order.room_id && { id: order.room_id }) };
    const { update, members, room } = await this.message(order, text, first);
    this.createOrderQuery(order, text, update);
    if (order.room_id) {
      const shopName = ({ locale }: ChatUser) => shopNameIn(order, locale);
      this.activities.addChatActivitiesQuery(order.room_id, members, text, room, shopName, update);
    }
    try {
      await this.database.update(update);
    } catch (error) {
      // Somebody was faster.
      if (!isRefusal(error) || !(await this.getOrderOnce(order.id!))) throw error;
    }
  }

  /**
   * An order's customer brings it here, and may be cut off on the way. Whoever has something to do with it before brings
   * it whole.
   */
  async bring(order: RealtimeOrder): Promise<{ live: RealtimeOrder; isNew: boolean }> {
    const live = await this.getOrderOnce(order.id!);
    if (live) return { live, isNew: false };
    const [whole, text] = await Promise.all([
      firstValueFrom(this.orderService.getById(order.id!)),
      firstValueFrom(this.orderService.getByIdLocaleMessage(order.id!, 'ko')),
    ]);
    await this.createOrder({ ...whole, status: orderStatus.received }, text);
    return { live: whole, isNew: true };
  }

  /**
   * Brings an order that was written as new, but is further on, to where the backend has it. Whoever has moved it there
   * gets a moment to say so.
   */
  async catchUp(order: RealtimeOrder): Promise<void> {
    let now: Partial<Order> = {};
    const isThere = async () => {
      const asked = firstValueFrom(this.orderService.getByIdSimple(order.id!));
      const [current, shown] = await Promise.all([asked, this.copies.status(order)]);
      now = current;
      return !now.id || sameId(now.status, shown);
    };
    while (!(await inAMoment(isThere))) {
      await this.move({ ...order, ...now, status: Number(now.status) as OrderStatus });
    }
  }

  private async move(order: RealtimeOrder): Promise<void> {
    const update = this.updateOrderWithWorkerQuery(order, [...statusFields, ...deliveryFields]);
    if (order.status === orderStatus.completed) this.addUserCompleteOrder(order, update);
    await this.copies.update(order, hasEnded(order) ? this.copies.endQuery(order, update) : update);
  }

  /**
   * Everybody sees the new status and its message at once; with 6 and 0 the order leaves the running lists in the
   * same moment. Answers false when it is further on by now.
   */
  async updateOrderStatus(step: RealtimeOrder, text: string, messageId?: string): Promise<boolean> {
    step.status = Number(step.status) as OrderStatus;
    if (!(await this.copies.reach(step))) return false;
    // Read only now: whoever is sent with the order from here on looks themselves how far it is.
    const { worker_id, worker, delivery_type } = (await this.getOrderOnce(step.id!)) ?? step;
    const order = { ...step, worker_id, worker, delivery_type };
    const isEnd = hasEnded(order);
    const id = messageId && { id: messageId };
    const { update, members, me } = await this.message(order, text, { ...trxOf(order), ...id });
    if (order.room_id) this.activities.updateChatActivitiesQuery(order.room_id, members, text, me, update);
    this.updateOrderWithWorkerQuery(order, statusFields, update);
    if (!isEnd) {
      // It stands already, and must not come again when this update is late.
      delete update[`${this.copies.master(order)}/status`];
      this.activities.updateOrderActivitiesQuery(order, text, me, update);
      return this.copies.update(order, update);
    }
    if (order.status === orderStatus.completed) this.addUserCompleteOrder(order, update);
    // An agency's deliverer may work for the shop as well; what the shop has given them stays theirs.
    if (order.worker_id && order.delivery_type !== 'agency') {
      await this.workers
        .deleteShopWorkerOrderInfoQuery(order.shop_id!, order.worker_id, update)
        .catch((error: unknown) => console.warn('what the deliverer carries', error));
    }
    await this.copies.end(order, update);
    return true;
  }

  async updateOrderWithMessage(order: RealtimeOrder, fields: readonly OrderField[], text: string): Promise<void> {
    const { update, members, me } = await this.message(order, text, { type: 'noti' });
    if (order.room_id) this.activities.updateChatActivitiesQuery(order.room_id, members, text, me, update);
    this.updateOrderWithWorkerQuery(order, fields, update);
    if (!hasEnded(order)) this.activities.updateOrderActivitiesQuery(order, text, me, update);
    await this.copies.update(order, update);
  }

  async updateOrder(order: RealtimeOrder, fields: readonly OrderField[]): Promise<void> {
    const { isNew } = await this.bring(order);
    await this.copies.update(order, this.updateOrderWithWorkerQuery(order, fields));
    if (isNew) await this.catchUp(order);
    if (order.worker_id && fields.includes('worker_id')) await this.bringWorkerUp(order);
  }

  /** Somebody is sent with an order as it was when they were chosen, and it may have moved on meanwhile. */
  private async bringWorkerUp({ id, status }: RealtimeOrder): Promise<void> {
    const now = await this.getOrderOnce(id!);
    if (!now || hasEnded(now) || sameId(now.status, status)) return;
    const update: Updates = {};
    for (const copy of this.copies.workers(now)) copyFields(copy, now, statusFields, update);
    await this.copies.update(now, update);
  }

  createOrderQuery(order: RealtimeOrder, text: string, update: Updates = {}): Updates {
    order.timestamp = serverTime;
    order.chatActivity = this.activities.getOrderChatActivity(text);
    const { master, shops, customers } = this.copies;
    for (const copy of [master, shops, customers]) update[copy(order)] = order;
    return update;
  }

  updateOrderQuery(order: RealtimeOrder, fields: readonly OrderField[], update: Updates = {}): Updates {
    const { master, shops, customers } = this.copies;
    const copies = hasEnded(order) ? [master] : [master, customers, shops];
    for (const copy of copies) copyFields(copy(order), order, fields, update);
    return update;
  }

  updateOrderWithWorkerQuery(order: RealtimeOrder, fields: readonly OrderField[], update: Updates = {}): Updates {
    this.updateOrderQuery(order, fields, update);
    if (!hasEnded(order)) for (const copy of this.copies.workers(order)) copyFields(copy, order, fields, update);
    return update;
  }

  addUserCompleteOrder(order: RealtimeOrder, update: Updates = {}): Updates {
    update[this.copies.past(order)] = order;
    return update;
  }

  async updateActivities(order: RealtimeOrder, members: ChatUser[], message: ChatMessage): Promise<void> {
    await this.activities.updateChatActivities(order.room_id!, members, message.message);
    await this.activities.updateOrderActivities(order, message.message);
  }

  deleteShopUserOrder(order: RealtimeOrder | Order): Promise<void> {
    return this.database.update({ [this.copies.customers(order)]: null, [this.copies.shops(order)]: null });
  }

  deleteOrderUsersComplete(order: RealtimeOrder | Order): Promise<void> {
    return this.database.remove(this.copies.past(order));
  }

  async updateSavedPoint(orderId: Id): Promise<void> {
    const me = await this.userService.getCurrentUser();
    if (me?.id) await this.copies.review({ id: orderId, user_id: me.id });
  }

  getOrder(orderId: Id): Observable<RealtimeOrder | null> {
    return this.database.value<RealtimeOrder>(this.copies.master({ id: orderId })).pipe(map(liveOrder));
  }

  async getOrderOnce(orderId: Id): Promise<RealtimeOrder | null> {
    return liveOrder(await this.database.readValue<RealtimeOrder>(this.copies.master({ id: orderId })));
  }

  getShopOrders = (shopId: Id) => this.list(this.rs.getShopOrdersHome(shopId), 60);
  getUserProcessOrders = (userId: Id) => this.list(this.rs.getUserProcessOrdersHome(userId), 20);
  getUserCompleteOrders = (userId: Id) => this.list(this.rs.getUserCompleteOrdersHome(userId), 20);
  getShopWorkerOrders = (workerId: Id) => this.list(this.rs.getWorkerOrdersHome(workerId), 60);

  private list(home: string, last: number): Observable<RealtimeOrder[]> {
    return this.database.list(home, { last }, wholeOrder);
  }

  /** A message of the current user in the order's room, with all that it writes there. Without a room it is nothing. */
  private async message(order: RealtimeOrder, text: string, extra: Partial<ChatMessage>) {
    const me = (await this.userService.getCurrentUser())?.id;
    const room: RoomReference = { type: 'orders', type_id: order.id };
    if (!order.room_id) return { me, room, members: [], update: {} as Updates };
    const [message, members] = await Promise.all([
      this.messages.getChatMessage(order.room_id, text, null, null, extra.type, extra),
      this.membersOf(order),
    ]);
    // The deliverer came in with the job. Who has been relieved of it this very moment must not come back.
    const { worker_id, shop } = order;
    const residents = members.filter(({ id }) => !sameId(id, worker_id) || sameId(id, shop?.user_id));
    const update = this.chat.addChatQuery(order.room_id, room, residents, message, othersThan(me, members));
    return { me, room, members, update };
  }

  /** Buyer and shop owner, and the deliverer once there is one. A buyer who has left Tovelo isn't in the order. */
  private async membersOf({ room_id, ship, shop, worker_id, worker }: RealtimeOrder): Promise<ChatUser[]> {
    let owner: ChatUser | null | undefined = shop?.owner;
    if (!owner?.id && shop?.user_id) {
      const there = await this.chat.getChatUsersOnce(room_id!);
      owner = there.find(({ id }) => sameId(id, shop.user_id)) ?? { id: shop.user_id };
    }
    const members: ChatUser[] = [];
    for (const one of [ship?.buyer, owner, worker_id ? worker : null]) {
      // Owners may deliver in person.
      if (one?.id && !members.some(({ id }) => sameId(id, one.id))) members.push(one);
    }
    return members;
  }
}

/** A few fields that somebody wrote where no order was are none. */
const liveOrder = (order: RealtimeOrder | null) => (order?.id ? wholeOrder(order) : null);

const trxOf = ({ id, status }: RealtimeOrder) => ({ trx: 'orders', trx_status: status, trx_id: id }) as const;
