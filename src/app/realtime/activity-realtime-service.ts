import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { DeliveryOrder, Order, Question } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';

import {
  ChatUser,
  OrderChatActivity,
  RealtimeDeliveryOrder,
  RealtimeOrder,
  RealtimeQuestion,
  RoomReference,
} from './records';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './rs';
import { Updates, increased, serverTime } from './updates';

/** Unread counts and last words: in each member's room list, and in the copies of what a room belongs to. */
@Injectable({ providedIn: 'root' })
export class ActivityRealtimeService {
  private readonly database = inject(RealtimeDatabase);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  addChatActivityQuery(
    roomId: string,
    member: ChatUser,
    others: ChatUser[],
    lastMessage: string,
    room: RoomReference,
    shop: { shop_name?: string },
    update: Updates = {},
  ): Updates {
    update[`${this.rs.getChatActivitiesHome(member.id!)}/${roomId}`] = {
      shop_name: shop.shop_name ?? '',
      last_message: lastMessage,
      last_updated_at: serverTime,
      room_type: room.type,
      room_type_id: room.type_id ?? '',
      to_users: others,
      no_seen_count: 1,
    };
    return update;
  }

  addChatActivitiesQuery(
    roomId: string,
    members: ChatUser[],
    lastMessage: string,
    room: RoomReference,
    shop: { shop_name?: string },
    update: Updates = {},
  ): Updates {
    for (const member of members) {
      this.addChatActivityQuery(roomId, member, othersThan(member.id, members), lastMessage, room, shop, update);
    }
    return update;
  }

  /** Resolves when the lists hold the message: whoever removes a member next must not be overtaken. */
  async updateChatActivities(roomId: string, members: ChatUser[], text: string): Promise<void> {
    const me = await this.userService.getCurrentUser();
    await Promise.all(
      members.map((member) => {
        const entry = `${this.rs.getChatActivitiesHome(member.id!)}/${roomId}`;
        return this.database
          .update({
            [`${entry}/last_message`]: text,
            [`${entry}/last_updated_at`]: serverTime,
            [`${entry}/to_users`]: othersThan(member.id, members),
            [`${entry}/no_seen_count`]: sameId(member.id, me?.id) ? 0 : increased(1),
          })
          .catch((error: unknown) => console.warn('room list', error));
      }),
    );
  }

  getOrderChatActivity(text: string): OrderChatActivity {
    return { last_message: text, last_updated_at: serverTime, no_seen_count: 1 };
  }

  getQuestionChatActivity(text: string): OrderChatActivity {
    return this.getOrderChatActivity(text);
  }

  async updateOrderActivities(order: Order | RealtimeOrder, text: string): Promise<boolean> {
    if (order.status === 6 || order.status === 0) return false;
    const copies: [string, Id | undefined][] = [
      [`${this.rs.getShopOrdersHome(order.shop_id!)}/${order.id}`, order.shop.user_id],
      [`${this.rs.getUserProcessOrdersHome(order.user_id!)}/${order.id}`, order.user_id],
    ];
    if (order.worker_id) copies.push([`${this.rs.getWorkerOrdersHome(order.worker_id)}/${order.id}`, order.worker_id]);
    await this.tellCopies(`${this.rs.getOrdersHome()}/${order.id}`, copies, text);
    return true;
  }

  async updateQuestionActivities(question: Question | RealtimeQuestion, text: string): Promise<boolean> {
    if (question.status === 2 || question.status === 0) return false;
    await this.tellCopies(
      `${this.rs.getQuestionsHome()}/${question.id}`,
      [
        [`${this.rs.getShopQuestionsHome(question.shop_id!)}/${question.id}`, question.shop?.user_id],
        [`${this.rs.getUserQuestionsHome(question.user_id!)}/${question.id}`, question.user_id],
      ],
      text,
    );
    return true;
  }

  async updateMyActivityNoSeenCount(roomId: string): Promise<void> {
    const me = await this.userService.getCurrentUser();
    if (me?.id) await this.database.update({ [`${this.rs.getChatActivitiesHome(me.id)}/${roomId}/no_seen_count`]: 0 });
  }

  updateOrderActivityNoSeenCount(order: Order | RealtimeOrder): Promise<void> {
    if (order.status === 6 || order.status === 0) return Promise.resolve();
    return this.seenByMe([
      [order.ship.buyer_id, `${this.rs.getUserProcessOrdersHome(order.user_id!)}/${order.id}`],
      [order.shop.user_id, `${this.rs.getShopOrdersHome(order.shop_id!)}/${order.id}`],
      [order.worker_id, `${this.rs.getWorkerOrdersHome(order.worker_id!)}/${order.id}`],
    ]);
  }

  updateQuestionActivityNoSeenCount(question: Question | RealtimeQuestion): Promise<void> {
    if (question.status === 0 || question.status === 2) return Promise.resolve();
    return this.seenByMe([
      [question.user_id, `${this.rs.getUserQuestionsHome(question.user_id!)}/${question.id}`],
      [question.shop?.user_id, `${this.rs.getShopQuestionsHome(question.shop_id!)}/${question.id}`],
    ]);
  }

  updateDeliveryOrderActivityNoSeenCount(job: DeliveryOrder | RealtimeDeliveryOrder): Promise<void> {
    if (job.status === 'canceled' || job.status === 'completed') return Promise.resolve();
    return this.seenByMe([
      [job.agency?.owner_id, `${this.rs.getAgencyDeliveryOrdersHome(job.agency_id!)}/${job.id}`],
      [job.shop?.user_id, `${this.rs.getShopDeliveryOrdersHome(job.shop_id!)}/${job.id}`],
    ]);
  }

  private async tellCopies(master: string, copies: [string, Id | undefined][], text: string): Promise<void> {
    const me = await this.userService.getCurrentUser();
    const last = { last_message: text, last_updated_at: serverTime };
    const update: Updates = { [`${master}/chatActivity`]: { ...last, no_seen_count: 0 } };
    for (const [copy, reader] of copies) {
      update[`${copy}/chatActivity`] = { ...last, no_seen_count: sameId(reader, me?.id) ? 0 : increased(1) };
    }
    await this.database.update(update);
  }

  /** Sets the counter to 0 in the first copy that is the current user's. */
  private async seenByMe(copies: [Id | null | undefined, string][]): Promise<void> {
    const me = await this.userService.getCurrentUser();
    const mine = copies.find(([reader]) => sameId(reader, me?.id));
    if (mine) await this.database.update({ [`${mine[1]}/chatActivity/no_seen_count`]: 0 });
  }
}

export function othersThan(id: Id | undefined, members: ChatUser[]): ChatUser[] {
  return members.filter((member) => !sameId(member.id, id));
}
