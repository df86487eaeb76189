import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { DeliveryOrder, Order, Question } from '@/core/records/order';
import { hasEnded, isJobOver, isQuestionOver } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { UserService } from '@/core/user/user-service';

import { OrderCopies } from './order-copies';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './realtime-paths';
import {
  ChatUser,
  OrderChatActivity,
  RealtimeDeliveryOrder,
  RealtimeOrder,
  RealtimeQuestion,
  RoomReference,
} from './records';
import { Updates, increased, serverTime } from './updates';

/** Unread counts and last words: in each member's room list, and in the copies of what a room belongs to. */
@Injectable({ providedIn: 'root' })
export class ActivityRealtimeService {
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  addChatActivityQuery(
    roomId: string,
    member: ChatUser,
    others: ChatUser[],
    lastMessage: string,
    room: RoomReference,
    shopName: (reader: ChatUser) => string,
    update: Updates = {},
  ): Updates {
    update[`${this.rs.getChatActivitiesHome(member.id!)}/${roomId}`] = {
      shop_name: shopName(member),
      last_message: lastMessage,
      last_updated_at: serverTime,
      room_type: room.type,
      room_type_id: room.type_id ?? '',
      to_users: others,
      no_seen_count: 1,
    };
    return update;
  }

  async addChatActivitiesQuery(
    roomId: string,
    members: ChatUser[],
    lastMessage: string,
    room: RoomReference,
    shopName: (reader: ChatUser) => string,
    update: Updates = {},
  ): Promise<Updates> {
    const [me, locale] = await Promise.all([this.userService.getCurrentUser(), this.userService.getLocale()]);
    for (const member of members) {
      // The current user reads the phone's language, which may not be that of their account.
      const reader = sameId(member.id, me?.id) ? { ...member, locale } : member;
      this.addChatActivityQuery(roomId, reader, othersThan(member.id, members), lastMessage, room, shopName, update);
    }
    return update;
  }

  /** The last word of a room in each member's list, and one more unread for all but the writer. */
  updateChatActivitiesQuery(
    roomId: string,
    members: ChatUser[],
    text: string,
    writer: Id | undefined,
    update: Updates = {},
  ): Updates {
    for (const member of members) {
      const entry = `${this.rs.getChatActivitiesHome(member.id!)}/${roomId}`;
      update[`${entry}/last_message`] = text;
      update[`${entry}/last_updated_at`] = serverTime;
      update[`${entry}/to_users`] = othersThan(member.id, members);
      update[`${entry}/no_seen_count`] = sameId(member.id, writer) ? 0 : increased(1);
    }
    return update;
  }

  /** What a room is about. Whoever had left it gets it back with its next step, and would know only the last word. */
  tellTopicQuery(roomId: string, members: ChatUser[], room: RoomReference, update: Updates): Updates {
    for (const { id } of members) {
      const entry = `${this.rs.getChatActivitiesHome(id!)}/${roomId}`;
      update[`${entry}/room_type`] = room.type;
      update[`${entry}/room_type_id`] = room.type_id ?? '';
    }
    return update;
  }

  /** Resolves once the lists are written, or they could bring back a member who is removed next. */
  async updateChatActivities(roomId: string, members: ChatUser[], text: string): Promise<void> {
    const me = await this.userService.getCurrentUser();
    await this.database
      .update(this.updateChatActivitiesQuery(roomId, members, text, me?.id))
      .catch((error: unknown) => console.warn('room lists', error));
  }

  getOrderChatActivity(text: string): OrderChatActivity {
    return { last_message: text, last_updated_at: serverTime, no_seen_count: 1 };
  }

  getQuestionChatActivity(text: string): OrderChatActivity {
    return this.getOrderChatActivity(text);
  }

  async updateOrderActivities(order: Order | RealtimeOrder, text: string): Promise<boolean> {
    if (hasEnded(order)) return false;
    const me = await this.userService.getCurrentUser();
    await this.copies.update(order, this.updateOrderActivitiesQuery(order, text, me?.id));
    return true;
  }

  updateOrderActivitiesQuery(
    order: Order | RealtimeOrder,
    text: string,
    writer: Id | undefined,
    update: Updates = {},
  ): Updates {
    const { copies } = this;
    const read: [string, Id | null | undefined][] = [
      [copies.shops(order), order.shop?.user_id],
      [copies.customers(order), order.user_id],
      ...copies.workers(order).map((copy): [string, Id | null | undefined] => [copy, order.worker_id]),
    ];
    return lastWord(copies.master(order), read, text, writer, update);
  }

  async updateQuestionActivities(question: Question | RealtimeQuestion, text: string): Promise<boolean> {
    if (isQuestionOver(question)) return false;
    const me = await this.userService.getCurrentUser();
    await this.database.update(this.updateQuestionActivitiesQuery(question, text, me?.id));
    return true;
  }

  updateQuestionActivitiesQuery(
    question: Question | RealtimeQuestion,
    text: string,
    writer: Id | undefined,
    update: Updates = {},
  ): Updates {
    return lastWord(
      `${this.rs.getQuestionsHome()}/${question.id}`,
      [
        [`${this.rs.getShopQuestionsHome(question.shop_id!)}/${question.id}`, question.shop?.user_id],
        [`${this.rs.getUserQuestionsHome(question.user_id!)}/${question.id}`, question.user_id],
      ],
      text,
      writer,
      update,
    );
  }

  /** Only while the room is in the user's list: after leaving, the count would bring it back. */
  async updateMyActivityNoSeenCount(roomId: string): Promise<void> {
    const me = await this.userService.getCurrentUser();
    if (!me?.id) return;
    const entry = `${this.rs.getChatActivitiesHome(me.id)}/${roomId}`;
    const isListed = await this.database.readValue(`${entry}/last_updated_at`).then(
      (at) => at !== null,
      // Offline: it is written when the line is back.
      () => true,
    );
    if (isListed) await this.database.update({ [`${entry}/no_seen_count`]: 0 });
  }

  async updateOrderActivityNoSeenCount(order: Order | RealtimeOrder): Promise<void> {
    if (hasEnded(order)) return;
    const seen = await this.seenByMe([
      [order.ship?.buyer_id, this.copies.customers(order)],
      [order.shop?.user_id, this.copies.shops(order)],
      [order.worker_id, this.copies.workers(order)[0]],
    ]);
    if (seen) await this.copies.update(order, seen);
  }

  async updateQuestionActivityNoSeenCount(question: Question | RealtimeQuestion): Promise<void> {
    if (isQuestionOver(question)) return;
    const seen = await this.seenByMe([
      [question.user_id, `${this.rs.getUserQuestionsHome(question.user_id!)}/${question.id}`],
      [question.shop?.user_id, `${this.rs.getShopQuestionsHome(question.shop_id!)}/${question.id}`],
    ]);
    if (seen) await this.database.update(seen);
  }

  async updateDeliveryOrderActivityNoSeenCount(job: DeliveryOrder | RealtimeDeliveryOrder): Promise<void> {
    if (isJobOver(job)) return;
    const seen = await this.seenByMe([
      [job.agency?.owner_id, `${this.rs.getAgencyDeliveryOrdersHome(job.agency_id!)}/${job.id}`],
      [job.shop?.user_id, `${this.rs.getShopDeliveryOrdersHome(job.shop_id!)}/${job.id}`],
    ]);
    if (seen) await this.database.update(seen);
  }

  /** Sets the counter to 0 in the first copy that is the current user's. */
  private async seenByMe(copies: [Id | null | undefined, string][]): Promise<Updates | undefined> {
    const me = await this.userService.getCurrentUser();
    const mine = copies.find(([reader]) => sameId(reader, me?.id));
    return mine && { [`${mine[1]}/chatActivity/no_seen_count`]: 0 };
  }
}

/** Writes the last message into the master copy and the readers' copies. */
function lastWord(
  master: string,
  copies: [string, Id | null | undefined][],
  text: string,
  writer: Id | undefined,
  update: Updates,
): Updates {
  const last = { last_message: text, last_updated_at: serverTime };
  update[`${master}/chatActivity`] = { ...last, no_seen_count: 0 };
  for (const [copy, reader] of copies) {
    update[`${copy}/chatActivity`] = { ...last, no_seen_count: sameId(reader, writer) ? 0 : increased(1) };
  }
  return update;
}

export function othersThan(id: Id | undefined, members: ChatUser[]): ChatUser[] {
  return members.filter((member) => !sameId(member.id, id));
}
