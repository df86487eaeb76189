import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Id } from '@/core/records/common';
import { shopNameIn } from '@/core/records/order';
import { isJobOver } from '@/core/records/order-status';
import { UserService } from '@/core/user/user-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { ChatRealtimeService } from './chat-realtime-service';
import { mostOpen } from './live-list';
import { MessageRealtimeService } from './message-realtime-service';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './realtime-paths';
import { ChatMessage, ChatUser, RealtimeDeliveryOrder, RoomReference } from './records';
import { Updates, copyFields, serverTime } from './updates';
import { wholeDeliveryOrder } from './whole-records';

type JobField = keyof RealtimeDeliveryOrder;

const referenceTo = ({ id }: RealtimeDeliveryOrder): RoomReference => ({ type: 'delivery_orders', type_id: id });

const membersOf = ({ agency, shop, worker }: RealtimeDeliveryOrder): ChatUser[] =>
  [agency?.owner, shop?.owner, worker].filter((one) => !!one);

/** The live copies of a job that a shop hands to a delivery agency. */
@Injectable({ providedIn: 'root' })
export class DeliveryOrderRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  async createOrder(job: RealtimeDeliveryOrder, text: string): Promise<void> {
    await this.database.update(await this.beginQuery(job, text));
  }

  /** The job's copies, and its room with a first message. */
  async beginQuery(job: RealtimeDeliveryOrder, text: string, update: Updates = {}): Promise<Updates> {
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
    this.chat.addChatQuery(roomId, room, members, message, othersThan(me?.id, members), update);
    this.createOrderQuery(job, text, update);
    const shopName = ({ locale }: ChatUser) => `${job.order_id}. ${shopNameIn(job.order, locale) || job.shop?.name}`;
    return this.activities.addChatActivitiesQuery(roomId, members, text, room, shopName, update);
  }

  createOrderQuery(job: RealtimeDeliveryOrder, text: string, update: Updates = {}): Updates {
    job.timestamp = serverTime;
    job.chatActivity = this.activities.getOrderChatActivity(text);
    for (const copy of [...this.open(job), this.master(job)]) update[copy] = job;
    return update;
  }

  /** What somebody says of a job in its room. */
  async sayQuery(job: RealtimeDeliveryOrder, message: ChatMessage): Promise<Updates> {
    const [room, members] = [referenceTo(job), membersOf(job)];
    const update = await this.chat.sayQuery(job.room_id!, room, message, members);
    return this.activities.tellTopicQuery(job.room_id!, members, room, update);
  }

  /** Sends the push for a message that is in the room already. */
  call = (job: RealtimeDeliveryOrder, message: ChatMessage) =>
    this.chat.call(job.room_id!, referenceTo(job), message, membersOf(job));

  updateDeliveryOrder(job: RealtimeDeliveryOrder, fields: readonly JobField[]): Promise<void> {
    return this.database.update(this.updateDeliveryOrderQuery(job, fields));
  }

  /** A job that has ended leaves the lists of agency and shop. */
  updateDeliveryOrderQuery(job: RealtimeDeliveryOrder, fields: readonly JobField[], update: Updates = {}): Updates {
    copyFields(this.master(job), job, fields, update);
    for (const copy of this.open(job)) {
      if (isJobOver(job)) update[copy] = null;
      else copyFields(copy, job, fields, update);
    }
    return update;
  }

  deleteProcessDeliveryOrder(job: RealtimeDeliveryOrder): Promise<void> {
    return this.database.update(Object.fromEntries(this.open(job).map((copy) => [copy, null])));
  }

  getAgencyDeliveryOrdersHome(agencyId: Id): Observable<RealtimeDeliveryOrder[]> {
    return this.database.list(this.rs.getAgencyDeliveryOrdersHome(agencyId), { last: mostOpen }, wholeDeliveryOrder);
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

  master = (job: RealtimeDeliveryOrder) => `${this.rs.getDeliveryOrdersHome()}/${job.id}`;

  /** The agency's copy, then the shop's. */
  open = (job: RealtimeDeliveryOrder) => [
    `${this.rs.getAgencyDeliveryOrdersHome(job.agency_id!)}/${job.id}`,
    `${this.rs.getShopDeliveryOrdersHome(job.shop_id!)}/${job.id}`,
  ];
}
