import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { shopNameIn } from '@/core/records/order';
import { UserService } from '@/core/user/user-service';
import { ActivityRealtimeService, othersThan } from '@/realtime/activity-realtime-service';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { MessageRealtimeService } from '@/realtime/message-realtime-service';
import { OrderCopies } from '@/realtime/order-copies';
import { RealtimeDatabase } from '@/realtime/realtime-database';
import { ChatUser, RealtimeDeliveryOrder, RealtimeOrder, RoomReference } from '@/realtime/records';
import { Updates } from '@/realtime/updates';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';

/** Somebody may have left Tovelo, or be two of them at once: owners deliver, too. */
const people = (...members: (ChatUser | null | undefined)[]): ChatUser[] => [
  ...new Map(members.flatMap((one) => (one?.id ? [[String(one.id), one] as const] : []))).values(),
];

const nameOf =
  (order: RealtimeOrder, id: Id | undefined = order.display_id) =>
  ({ locale }: ChatUser) =>
    `${id}. ${shopNameIn(order, locale)}`;

/**
 * From these the time of arrival is reckoned, the same on every phone. The backend's record also counts it as a change
 * when somebody is sent with the order.
 */
export const timesOf = ({ timestamp, updated_at }: RealtimeOrder) => ({ timestamp, updated_at });

/** A deliverer's share of an order: a copy in their list, a place in its rooms, and what the shop sees them carry. */
@Injectable({ providedIn: 'root' })
export class DeliveryRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly userService = inject(UserService);
  private readonly workers = inject(WorkerRealtimeService);

  /** Gives an order to the shop's own deliverer, with a room for the two. */
  async createOrder(order: RealtimeOrder, text: string): Promise<void> {
    const update = this.createOrderQuery(order, text);
    const others = people(order.shop.owner, order.ship.buyer);
    this.joinOrder(order, others, text, nameOf(order, order.id), update);
    await this.addDeliveryChat(order, text, update);
    await this.workers.createShopWorkerOrderInfoQuery(order.shop_id!, order.id!, order.worker_id!, update);
    await this.copies.update(order, update);
    await this.copies.recount(order.shop_id!, order.worker_id!);
  }

  /** Gives an agency's job to one of its deliverers. What they carry for the shop is no business of the agency. */
  async createDeliveryOrder(job: RealtimeDeliveryOrder, text: string): Promise<void> {
    const order = job.order as RealtimeOrder;
    const room: RoomReference = { type: 'delivery_orders', type_id: job.id };
    const owner = order.shop.owner;
    const update = this.createOrderQuery(order, text);
    this.joinOrder(order, people(order.ship.buyer, owner), text, nameOf(order), update);
    this.join(job.room_id!, job.worker!, people(job.agency?.owner, owner), text, room, nameOf(order), update);
    await this.copies.update(order, update);
  }

  /** Takes an order away from everybody who has had it, as the order was at different moments. */
  async takeFrom(
    order: RealtimeOrder,
    moments: (Pick<RealtimeOrder, 'worker_id' | 'delivery_type'> | null)[],
  ): Promise<void> {
    const workers = new Map(moments.flatMap((one) => (one?.worker_id ? [[String(one.worker_id), one]] : [])));
    for (const [id, { delivery_type }] of workers) await this.deleteOrder(order, id, delivery_type !== 'agency');
  }

  /** Takes an order away from a deliverer. Only the shop's own had it counted, and only once. */
  async deleteOrder(order: RealtimeOrder, workerId: Id, isShops: boolean): Promise<void> {
    const share = { ...order, worker_id: workerId };
    const update = this.copies.withoutWorkerQuery(share);
    const isTheirs = (await this.database.readValue(`${this.copies.workers(share)[0]}/id`)) !== null;
    if (isShops && isTheirs) await this.workers.deleteShopWorkerOrderInfoQuery(order.shop_id!, workerId, update);
    await this.database.update(update);
    if (isShops && isTheirs) await this.copies.recount(order.shop_id!, workerId);
  }

  /** The room between the shop's owner and the deliverer, opened by the words of the assignment. */
  async addDeliveryChat(order: RealtimeOrder, text: string, update: Updates = {}): Promise<Updates> {
    const roomId = order.delivery_room_id!;
    const room: RoomReference = { type: 'delivery', type_id: order.id };
    const members = people(order.shop.owner, order.worker);
    const trx = { trx: 'orders', trx_status: 1, trx_id: order.id } as const;
    const [me, message] = await Promise.all([
      this.userService.getCurrentUser(),
      this.messages.getChatMessage(roomId, text, null, null, 'text', trx),
    ]);
    this.chat.addChatQuery(roomId, room, members, message, othersThan(me?.id, members), update);
    return this.activities.addChatActivitiesQuery(roomId, members, text, room, nameOf(order), update);
  }

  createOrderQuery(order: RealtimeOrder, text: string, update: Updates = {}): Updates {
    const chatActivity = this.activities.getOrderChatActivity(`${order.id}\n${text}`);
    for (const copy of this.copies.workers(order)) update[copy] = { ...order, chatActivity };
    return update;
  }

  private joinOrder(
    order: RealtimeOrder,
    others: ChatUser[],
    text: string,
    shopName: (reader: ChatUser) => string,
    update: Updates,
  ): void {
    this.join(order.room_id!, order.worker!, others, text, { type: 'orders', type_id: order.id }, shopName, update);
  }

  private join(
    roomId: string,
    worker: ChatUser,
    others: ChatUser[],
    text: string,
    room: RoomReference,
    shopName: (reader: ChatUser) => string,
    update: Updates,
  ): void {
    this.chat.addChatUserQuery(roomId, worker, update);
    this.activities.addChatActivityQuery(roomId, worker, othersThan(worker.id, others), text, room, shopName, update);
  }
}
