import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Id } from '@/core/records/common';
import { shopNameIn } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { ChatRealtimeService } from './chat-realtime-service';
import { MessageRealtimeService } from './message-realtime-service';
import { OrderCopies } from './order-copies';
import { OrderRealtimeService, assignment } from './order-realtime-service';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './realtime-paths';
import { ChatUser, RealtimeDeliveryOrder, RealtimeOrder, RoomReference } from './records';
import { Updates, copyFields, serverTime, takeAway } from './updates';
import { wholeDeliveryOrder } from './whole-records';

type JobField = keyof RealtimeDeliveryOrder;

const hasEnded = ({ status }: RealtimeDeliveryOrder) => status === 'canceled' || status === 'completed';

const referenceTo = ({ id }: RealtimeDeliveryOrder): RoomReference => ({ type: 'delivery_orders', type_id: id });

/** The live copies of a job that a shop hands to a delivery agency. */
@Injectable({ providedIn: 'root' })
export class DeliveryOrderRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  async createOrder(job: RealtimeDeliveryOrder, text: string): Promise<void> {
    const roomId = job.room_id!;
    const [me, message] = await Promise.all([
      this.userService.getCurrentUser(),
      // The room opens with the order as the shop received it, wherever the job itself stands.
      this.messages.getChatMessage(roomId, text, null, null, 'text', {
        trx: 'orders',
        trx_status: 1,
        trx_id: job.order_id,
      }),
    ]);
    const members: ChatUser[] = [job.agency!.owner!, job.shop!.owner!];
    const room = referenceTo(job);
    const update = this.chat.addChatQuery(roomId, room, members, message, othersThan(me?.id, members));
    this.createOrderQuery(job, text, update);
    const shopName = ({ locale }: ChatUser) => `${job.order_id}. ${shopNameIn(job.order, locale) || job.shop?.name}`;
    await this.database.update(this.activities.addChatActivitiesQuery(roomId, members, text, room, shopName, update));
  }

  createOrderQuery(job: RealtimeDeliveryOrder, text: string, update: Updates = {}): Updates {
    job.timestamp = serverTime;
    job.chatActivity = this.activities.getOrderChatActivity(text);
    for (const copy of [...this.open(job), this.master(job)]) update[copy] = job;
    return update;
  }

  /**
   * Everybody sees the new status and the words about it at once, and only the first time. Whoever rode until now has
   * nothing more to do with a cancelled job, and its order is without an agency.
   */
  async updateStatus(job: RealtimeDeliveryOrder, before: Id | null | undefined, text = '', id?: string): Promise<void> {
    const shown = await this.getDeliveryOrderOnce(job.id!);
    if (shown?.status === job.status) return;
    const isCanceled = job.status === 'canceled';
    const order = job.order as RealtimeOrder | undefined;
    if (isCanceled && order) {
      if (before && !sameId(before, order.worker_id)) await this.deleteDeliveryOrder(job, order, before);
      await this.orderRealtimeService.updateOrder(order, assignment);
    }
    const fields = ['status', 'updated_at', ...(isCanceled ? (['worker_id', 'worker'] as const) : [])] as const;
    const update = this.updateDeliveryOrderQuery(job, fields);
    if (!text) return this.database.update(update);
    const roomId = job.room_id!;
    const message = await this.messages.getChatMessage(roomId, text, null, null, 'text', id ? { id } : {});
    const members = [job.agency?.owner, job.shop?.owner, job.worker].filter((one) => !!one) as ChatUser[];
    await this.chat.sendChatMessage(roomId, referenceTo(job), message, members, true, update);
  }

  /** Takes a job from a deliverer, who leaves its room as well as the customer's. */
  async deleteDeliveryOrder(job: RealtimeDeliveryOrder, order: RealtimeOrder, workerId: Id): Promise<void> {
    const update = this.copies.withoutWorkerQuery({ ...order, worker_id: workerId });
    const stays = [job.agency?.owner?.id, order.shop?.user_id].some((id) => sameId(id, workerId));
    if (job.room_id && !stays) this.chat.outChatQuery(job.room_id, workerId, update);
    await this.database.update(update);
  }

  updateDeliveryOrder(job: RealtimeDeliveryOrder, fields: readonly JobField[]): Promise<void> {
    return this.database.update(this.updateDeliveryOrderQuery(job, fields));
  }

  /** With its end the job leaves the lists of agency and shop. */
  updateDeliveryOrderQuery(job: RealtimeDeliveryOrder, fields: readonly JobField[], update: Updates = {}): Updates {
    copyFields(this.master(job), job, fields, update);
    for (const copy of this.open(job)) {
      if (hasEnded(job)) takeAway(copy, update);
      else copyFields(copy, job, fields, update);
    }
    return update;
  }

  deleteProcessDeliveryOrder(job: RealtimeDeliveryOrder): Promise<void> {
    return this.database.update(Object.fromEntries(this.open(job).map((copy) => [copy, null])));
  }

  getAgencyDeliveryOrdersHome(agencyId: Id): Observable<RealtimeDeliveryOrder[]> {
    return this.database.list(this.rs.getAgencyDeliveryOrdersHome(agencyId), { last: 60 }, wholeDeliveryOrder);
  }

  getDeliveryOrder(id: Id): Observable<RealtimeDeliveryOrder | null> {
    return this.database
      .value<RealtimeDeliveryOrder>(`${this.rs.getDeliveryOrdersHome()}/${id}`)
      .pipe(map((job) => job && wholeDeliveryOrder(job)));
  }

  async getDeliveryOrderOnce(id: Id): Promise<RealtimeDeliveryOrder | null> {
    const job = await this.database.readValue<RealtimeDeliveryOrder>(`${this.rs.getDeliveryOrdersHome()}/${id}`);
    return job && wholeDeliveryOrder(job);
  }

  private master = (job: RealtimeDeliveryOrder) => `${this.rs.getDeliveryOrdersHome()}/${job.id}`;

  /** The agency's copy, then the shop's. */
  private open = (job: RealtimeDeliveryOrder) => [
    `${this.rs.getAgencyDeliveryOrdersHome(job.agency_id!)}/${job.id}`,
    `${this.rs.getShopDeliveryOrdersHome(job.shop_id!)}/${job.id}`,
  ];
}
