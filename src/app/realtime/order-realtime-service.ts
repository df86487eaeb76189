import { Injectable, inject } from '@angular/core';
import { Observable, firstValueFrom, map } from 'rxjs';

import { quietly } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Order, shopNameIn } from '@/core/records/order';
import { OrderStatus, hasEnded, orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { statusFields } from './backend-state';
import { ChatRealtimeService } from './chat-realtime-service';
import { mostOpen } from './live-list';
import { MessageRealtimeService } from './message-realtime-service';
import { OrderCopies, OrderPlace } from './order-copies';
import { OrderMirror } from './order-mirror';
import { RealtimeDatabase, isRefusal } from './realtime-database';
import { Rs } from './realtime-paths';
import { ChatMessage, ChatUser, RealtimeOrder, RoomReference } from './records';
import { Updates, copyFields, serverTime } from './updates';
import { wholeOrder } from './whole-records';

type OrderField = keyof RealtimeOrder;

const bringerOf = ({ worker_id, worker }: RealtimeOrder) => ({ worker_id, worker });

/** The live copies of an order: one master, and one in the list of each person who has to act on it. */
@Injectable({ providedIn: 'root' })
export class OrderRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly mirror = inject(OrderMirror);
  private readonly orderService = inject(OrderService);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  /**
   * Creates room, members, first message, copies and room lists in one update. A second phone is refused: the first
   * message has the key of its room, and nobody may write over somebody else's message.
   */
  async createOrder(order: RealtimeOrder, text: string, isOver = false): Promise<void> {
    const first = { ...trxOf(order), ...(order.room_id && { id: order.room_id }) };
    const { update, me, members, room } = await this.message(order, text, first);
    // A shop may have called a courier by then. Of the ride only the backend tells: from customers it is refused.
    if (sameId(me, order.user_id)) order.progress_lalamove_api_order = null;
    this.createOrderQuery(order, text, update);
    // An order that is over comes into no running list.
    if (isOver) for (const copy of this.copies.open(order)) delete update[copy];
    if (order.room_id) {
      const shopName = ({ locale }: ChatUser) => shopNameIn(order, locale);
      await this.activities.addChatActivitiesQuery(order.room_id, members, text, room, shopName, update);
    }
    try {
      await this.database.update(update);
    } catch (error) {
      // Another phone has created it.
      if (!isRefusal(error) || !(await this.getOrderOnce(order.id!))) throw error;
    }
  }

  /** The live order. When the customer's phone was cut off before it could create it, it is created here. */
  async bring(order: RealtimeOrder): Promise<{ live: RealtimeOrder; isNew: boolean }> {
    const live = await this.getOrderOnce(order.id!);
    if (live) return { live, isNew: false };
    const [whole, text] = await Promise.all([
      firstValueFrom(this.orderService.getById(order.id!)),
      firstValueFrom(this.orderService.getByIdLocaleMessage(order.id!, 'ko')),
    ]);
    await this.createOrder({ ...whole, status: orderStatus.received }, text, hasEnded(whole));
    return { live: whole, isNew: true };
  }

  /**
   * Updates the live status when the phone that changed it doesn't. An order that was just created may be further on,
   * too.
   */
  async catchUp({ id }: OrderPlace): Promise<void> {
    const [order, shown] = await Promise.all([this.now(id!), this.copies.status({ id })]);
    if (!order.id || sameId(order.status, shown)) return;
    await this.mirror.followOthers(async () => ({ order: await this.now(id!) }));
  }

  /**
   * Everybody sees the new status and its message at once; with 6 and 0 the order leaves the running lists in the
   * same moment. Answers false when it is further on by now.
   */
  async updateOrderStatus(step: RealtimeOrder, text: string, messageId?: string): Promise<boolean> {
    step.status = Number(step.status) as OrderStatus;
    const words = { ...trxOf(step), ...(messageId && { id: messageId }) };
    if (hasEnded(step)) {
      const { id, user_id, shop_id } = step;
      const said = Object.fromEntries(statusFields.map((field) => [field, step[field] ?? '']));
      const say = async (live: RealtimeOrder | null) =>
        (await this.message({ ...step, ...(live && bringerOf(live)) }, text, words)).update;
      const end = { order: { id, user_id, shop_id, ...said } };
      await this.mirror.follow(() => Promise.resolve(end), { moves: true, say });
      // Another phone may have closed the order without this message, which tells the customer why. The deliverer has
      // left the room by then, and can't write it.
      const isSaid = await this.isSaid(step);
      if (isSaid === false) await this.database.update(await say({ ...step, worker_id: null, worker: null }));
      return true;
    }
    if (!(await this.copies.reach(step))) {
      // Anybody around the order can write the live status: asks the backend.
      if (!sameId((await this.now(step.id!)).status, step.status)) return false;
      await this.mirror.follow(async () => ({ order: await this.now(step.id!) }), { moves: true });
    }
    // Read only now, to reach a deliverer who was sent meanwhile. Later ones read the status themselves.
    const order = { ...step, ...bringerOf((await this.getOrderOnce(step.id!)) ?? step) };
    const { update, me } = await this.message(order, text, words);
    this.updateOrderWithWorkerQuery(order, statusFields, update);
    // Written by `reach` already: a late update must not set it back.
    delete update[`${this.copies.master(order)}/status`];
    this.activities.updateOrderActivitiesQuery(order, text, me, update);
    if (!(await this.copies.update(order, update))) return false;
    if (sameId(await this.copies.status(order), order.status)) return true;
    // Others have gone on while this waited for the line, and it has set their lists back.
    await this.mirror.follow(async () => ({ order: await this.now(step.id!) }), { moves: true });
    return false;
  }

  /**
   * Whether the room has a message about this status; undefined without a room, or for somebody who may not read it.
   */
  async isSaid({ room_id, status, user_id: customer }: RealtimeOrder): Promise<boolean | undefined> {
    // Customers can only end an order: their messages about other steps don't count.
    const isTheirs = (id?: Id) => !hasEnded({ status }) && sameId(id, customer);
    try {
      const messages = room_id ? await this.chat.getChatMessagesOnce(room_id) : undefined;
      return messages?.some(({ trx, trx_status, user_id }) => trx && sameId(trx_status, status) && !isTheirs(user_id));
    } catch (error) {
      if (isRefusal(error)) return undefined;
      throw error;
    }
  }

  async updateOrderWithMessage(order: RealtimeOrder, fields: readonly OrderField[], text: string): Promise<void> {
    const { update, me } = await this.message(order, text, { type: 'noti' });
    this.updateOrderWithWorkerQuery(order, fields, update);
    if (!hasEnded(order)) this.activities.updateOrderActivitiesQuery(order, text, me, update);
    await this.copies.update(order, update);
  }

  async updateOrder(order: RealtimeOrder, fields: readonly OrderField[]): Promise<void> {
    const { isNew } = await this.bring(order);
    await this.copies.update(order, this.updateOrderWithWorkerQuery(order, fields));
    if (isNew) await this.catchUp(order);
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

  getShopOrders = (shopId: Id) => this.list(this.rs.getShopOrdersHome(shopId), mostOpen);
  getUserProcessOrders = (userId: Id) => this.list(this.rs.getUserProcessOrdersHome(userId), mostOpen);
  getUserCompleteOrders = (userId: Id) => this.list(this.rs.getUserCompleteOrdersHome(userId), 20);
  getShopWorkerOrders = (workerId: Id) => this.list(this.rs.getWorkerOrdersHome(workerId), mostOpen);

  private now = async (id: Id) =>
    (await firstValueFrom(this.orderService.getByIdSimple(id, quietly()))) as RealtimeOrder;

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
    // Without the deliverer, who joined with the assignment: one who is being taken off must not come back.
    const { worker_id, shop } = order;
    const residents = members.filter(({ id }) => !sameId(id, worker_id) || sameId(id, shop?.user_id));
    const update = this.chat.addChatQuery(order.room_id, room, residents, message, othersThan(me, members));
    this.activities.updateChatActivitiesQuery(order.room_id, members, text, me, update);
    this.activities.tellTopicQuery(order.room_id, members, room, update);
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
    for (const one of [ship?.buyer, owner, worker_id ? { ...worker, id: worker_id } : null]) {
      // Owners may deliver in person.
      if (one?.id && !members.some(({ id }) => sameId(id, one.id))) members.push(one);
    }
    return members;
  }
}

/** Null for a few stray fields without an `id`. */
const liveOrder = (order: RealtimeOrder | null) => (order?.id ? wholeOrder(order) : null);

const trxOf = ({ id, status }: RealtimeOrder) => ({ trx: 'orders', trx_status: status, trx_id: id }) as const;
