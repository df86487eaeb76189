import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { shopNameIn } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { ChatRealtimeService } from './chat-realtime-service';
import { MessageRealtimeService } from './message-realtime-service';
import { OrderCopies } from './order-copies';
import { RealtimeDatabase } from './realtime-database';
import { ChatUser, RealtimeDeliveryOrder, RealtimeOrder, RoomReference } from './records';
import { Updates, serverTime } from './updates';
import { WorkerRealtimeService } from './worker-realtime-service';

/** Each member once: accounts may be gone, and an owner may also be the deliverer. */
const people = (...members: (ChatUser | null | undefined)[]): ChatUser[] => [
  ...new Map(members.flatMap((one) => (one?.id ? [[String(one.id), one] as const] : []))).values(),
];

const nameOf =
  (order: RealtimeOrder, id: Id | undefined = order.display_id) =>
  ({ locale }: ChatUser) =>
    `${id}. ${shopNameIn(order, locale)}`;

/**
 * What a deliverer gets with an order: a copy in their list, a place in its rooms, and one more order in the shop's
 * count.
 */
@Injectable({ providedIn: 'root' })
export class DeliveryRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly userService = inject(UserService);
  private readonly workers = inject(WorkerRealtimeService);

  /** Gives an order to the shop's own deliverer. */
  async createOrder(order: RealtimeOrder, text: string): Promise<void> {
    const update = await this.joinQuery(order, undefined, text);
    await this.database.update(await this.countQuery(undefined, order, update));
    await this.copies.recount(order.shop_id!, order.worker_id!);
  }

  /** Gives an agency's job to one of its deliverers. */
  async createDeliveryOrder(job: RealtimeDeliveryOrder, text: string): Promise<void> {
    await this.database.update(await this.joinQuery(job.order as RealtimeOrder, job, text));
  }

  async deleteOrder(order: RealtimeOrder, workerId: Id): Promise<void> {
    const held = { ...order, worker_id: workerId };
    await this.database.update(await this.countQuery(held, undefined, this.leaveQuery(held, undefined)));
    await this.copies.recount(order.shop_id!, workerId);
  }

  /** The shop's own deliverer gets a room with its owner; an agency's joins the room of the job. */
  async joinQuery(
    order: RealtimeOrder,
    job: RealtimeDeliveryOrder | undefined,
    text: string,
    update: Updates = {},
  ): Promise<Updates> {
    const { shop, ship, worker } = order;
    const isShops = order.delivery_type !== 'agency';
    this.createOrderQuery(order, text, update);
    const join = (roomId: string, others: ChatUser[], room: RoomReference, id?: Id) => {
      this.chat.addChatUserQuery(roomId, worker!, update);
      const theirs = othersThan(worker!.id, others);
      this.activities.addChatActivityQuery(roomId, worker!, theirs, text, room, nameOf(order, id), update);
    };
    const others = isShops ? people(shop?.owner, ship?.buyer) : people(ship?.buyer, shop?.owner);
    const id = isShops ? order.id : order.display_id;
    if (order.room_id) join(order.room_id, others, { type: 'orders', type_id: order.id }, id);
    if (isShops) return this.addDeliveryChat(order, text, update);
    if (job) join(job.room_id!, people(job.agency?.owner, shop?.owner), { type: 'delivery_orders', type_id: job.id });
    return update;
  }

  /** Takes the order's deliverer out of its rooms, without a message. */
  leaveQuery(order: RealtimeOrder, job: RealtimeDeliveryOrder | undefined, update: Updates = {}): Updates {
    this.copies.withoutWorkerQuery(order, update);
    const stays = [job?.agency?.owner?.id, order.shop?.user_id].some((id) => sameId(id, order.worker_id));
    const isInJob = job?.room_id && sameId(job.id, order.delivery_order_id);
    return isInJob && !stays ? this.chat.outChatQuery(job.room_id!, order.worker_id!, update) : update;
  }

  /** Updates how many orders the shop's own deliverers carry. Those of an agency aren't counted there. */
  async countQuery(
    left: RealtimeOrder | undefined,
    taken: RealtimeOrder | undefined,
    update: Updates,
  ): Promise<Updates> {
    const [had, has] = [left, taken].map((order) => (order?.delivery_type === 'agency' ? undefined : order));
    if (had && has && sameId(had.worker_id, has.worker_id)) return update;
    if (had) await this.workers.deleteShopWorkerOrderInfoQuery(had.shop_id!, had.worker_id!, update);
    if (has) await this.workers.createShopWorkerOrderInfoQuery(has.shop_id!, has.id!, has.worker_id!, update);
    return update;
  }

  /** The room between the shop's owner and the deliverer, opened by the words of the assignment. */
  async addDeliveryChat(order: RealtimeOrder, text: string, update: Updates = {}): Promise<Updates> {
    const roomId = order.delivery_room_id!;
    const room: RoomReference = { type: 'delivery', type_id: order.id };
    const members = people(order.shop?.owner, order.worker);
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
    for (const copy of this.copies.workers(order)) update[copy] = { ...order, chatActivity, given_at: serverTime };
    return update;
  }
}
