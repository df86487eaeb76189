import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { Id } from '@/core/records/common';
import { UserService } from '@/core/user/user-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { ChatRealtimeService } from './chat-realtime-service';
import { MessageRealtimeService } from './message-realtime-service';
import { ChatUser, RealtimeDeliveryOrder, RoomReference } from './records';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './rs';
import { Updates, copyFields, serverTime } from './updates';

type JobField = keyof RealtimeDeliveryOrder;

const hasEnded = ({ status }: RealtimeDeliveryOrder) => status === 'canceled' || status === 'completed';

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
    const room: RoomReference = { type: 'delivery_orders', type_id: job.id };
    const update = this.chat.addChatQuery(roomId, room, members, message, othersThan(me?.id, members));
    this.createOrderQuery(job, text, update);
    const shop = { shop_name: `${job.order_id}. ${job.shop?.name}` };
    await this.database.update(this.activities.addChatActivitiesQuery(roomId, members, text, room, shop, update));
  }

  createOrderQuery(job: RealtimeDeliveryOrder, text: string, update: Updates = {}): Updates {
    job.timestamp = serverTime;
    job.chatActivity = this.activities.getOrderChatActivity(text);
    for (const copy of [...this.open(job), this.master(job)]) update[copy] = job;
    return update;
  }

  async updateDeliveryOrder(job: RealtimeDeliveryOrder, fields: readonly JobField[]): Promise<void> {
    // The job has ended all the same when an open copy stays behind.
    const clearing =
      hasEnded(job) &&
      this.deleteProcessDeliveryOrder(job).catch((error: unknown) => console.warn('ended delivery order', error));
    await this.database.update(this.updateDeliveryOrderQuery(job, fields));
    await clearing;
  }

  updateDeliveryOrderQuery(job: RealtimeDeliveryOrder, fields: readonly JobField[], update: Updates = {}): Updates {
    const copies = hasEnded(job) ? [this.master(job)] : [this.master(job), ...this.open(job)];
    for (const copy of copies) copyFields(copy, job, fields, update);
    return update;
  }

  async deleteProcessDeliveryOrder(job: RealtimeDeliveryOrder): Promise<void> {
    for (const copy of this.open(job)) await this.database.remove(copy);
  }

  getAgencyDeliveryOrdersHome(agencyId: Id): Observable<RealtimeDeliveryOrder[]> {
    return this.database.list(this.rs.getAgencyDeliveryOrdersHome(agencyId), { last: 60 });
  }

  getDeliveryOrder(id: Id): Observable<RealtimeDeliveryOrder | null> {
    return this.database.value(`${this.rs.getDeliveryOrdersHome()}/${id}`);
  }

  getDeliveryOrderOnce(id: Id): Promise<RealtimeDeliveryOrder | null> {
    return this.database.readValue(`${this.rs.getDeliveryOrdersHome()}/${id}`);
  }

  private master = (job: RealtimeDeliveryOrder) => `${this.rs.getDeliveryOrdersHome()}/${job.id}`;

  /** The agency's copy, then the shop's. */
  private open = (job: RealtimeDeliveryOrder) => [
    `${this.rs.getAgencyDeliveryOrdersHome(job.agency_id!)}/${job.id}`,
    `${this.rs.getShopDeliveryOrdersHome(job.shop_id!)}/${job.id}`,
  ];
}
