import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Id } from '@/core/records/common';
import { hasEnded, isJobOver, isQuestionOver } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { NotificationService } from '@/realtime/notifications/notification-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { MessageRealtimeService } from './message-realtime-service';
import { OrderCopies } from './order-copies';
import { RealtimeDatabase, isRefusal } from './realtime-database';
import { Rs } from './realtime-paths';
import { ChatActivity, ChatMessage, ChatMessageSeen, ChatRoomType, ChatUser, RoomReference } from './records';
import { Updates, serverTime } from './updates';
import { wholeActivity, wholeMessage } from './whole-records';

/**
 * How many rooms of a person arrive: in a busy shop fifty others may be spoken in before somebody reads what a customer
 * has written about an order that is over.
 */
const mostRooms = 200;

const deletedText = '삭제된 메세지입니다';

/** Which copies show the last message of a room, when it belongs to an open order or question. */
export interface CopyReference {
  order_id?: Id;
  question_id?: Id;
  shop_id?: Id;
  user_id?: Id;
  worker_id?: Id | null;
}

interface Topic {
  home: string;
  hasEnded: (record: { status: Id }) => boolean;
}

/** The rooms of the live database: who is in them, and what is said there. */
@Injectable({ providedIn: 'root' })
export class ChatRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly notificationService = inject(NotificationService);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  /** Where the live records are that rooms are about. */
  private readonly topics = new Map<ChatRoomType | undefined, Topic>([
    ['orders', { home: this.rs.getOrdersHome(), hasEnded }],
    ['delivery', { home: this.rs.getOrdersHome(), hasEnded }],
    ['delivery_orders', { home: this.rs.getDeliveryOrdersHome(), hasEnded: isJobOver }],
    ['questions', { home: this.rs.getQuestionsHome(), hasEnded: isQuestionOver }],
  ]);

  async sendChatMessage(
    roomId: string,
    room: RoomReference,
    message: ChatMessage,
    members: ChatUser[],
    push = true,
  ): Promise<boolean> {
    if (!message.id || !message.message || !members.length) return false;
    const me = (await this.userService.getCurrentUser())?.id;
    const id = roomId || this.rs.getRoomId();
    const write = async (to: ChatUser[]): Promise<ChatUser[]> => {
      await this.database.update(await this.sayQuery(id, room, message, to));
      return to;
    };
    const heard = await write(members).catch(async (error: unknown) => {
      // A member may have left while the message waited, and must not be written back into the room: sends it to the
      // others.
      const there = isRefusal(error) ? await this.getChatUsersOnce(id) : [];
      const left = members.filter((one) => sameId(one.id, me) || there.some(({ id }) => sameId(id, one.id)));
      if (left.length < 2 || left.length === members.length) throw error;
      return write(left);
    });
    if (push) await this.call(id, room, message, heard);
    return true;
  }

  /** All that a message of the current user writes: in its room, and in the lists of those who are there. */
  async sayQuery(roomId: string, room: RoomReference, message: ChatMessage, members: ChatUser[]): Promise<Updates> {
    const me = (await this.userService.getCurrentUser())?.id;
    const update = this.addChatQuery(roomId, room, members, message, othersThan(me, members));
    // Whoever comes in with this message has no entry yet that says what the room is about.
    const writer = members.filter(({ id }) => sameId(id, me));
    if (room.type !== 'normal') this.activities.tellTopicQuery(roomId, writer, room, update);
    return this.activities.updateChatActivitiesQuery(roomId, members, message.message, me, update);
  }

  /** A push that fails loses nothing: the message is already in the room. */
  async call(roomId: string, room: RoomReference, message: ChatMessage, members: ChatUser[]): Promise<void> {
    const others = othersThan((await this.userService.getCurrentUser())?.id, members);
    this.notificationService
      .sendChatMessage(roomId, others, message, room.type, room.type_id)
      .subscribe({ error: () => {} });
  }

  async enterChatUser(roomId: string, user: User): Promise<void> {
    const members = await this.getChatUsersOnce(roomId);
    if (members.length) {
      await this.database.update(await this.noticeQuery(roomId, members, `${user.name} 님이 입장하였습니다`));
    }
  }

  /** One update for the farewell and the leaving: afterwards the user may not write there. */
  async outChatUser(roomId: string, user: ChatUser, silent = false): Promise<void> {
    const others = silent ? [] : othersThan(user.id, await this.getChatUsersOnce(roomId));
    const update = others.length ? await this.noticeQuery(roomId, others, `${user.name}님이 나갔습니다`) : {};
    await this.database.update(this.outChatQuery(roomId, user.id!, update));
  }

  outChatQuery(roomId: string, userId: Id, update: Updates = {}): Updates {
    update[`${this.rs.getChatUsersHome(roomId)}/${userId}`] = null;
    update[`${this.rs.getChatActivitiesHome(userId)}/${roomId}`] = null;
    return update;
  }

  async outChatMe(roomId: string): Promise<void> {
    const me = await this.userService.getCurrentUser();
    if (me?.id) await this.outChatUser(roomId, me);
  }

  /**
   * Whether the order, question or delivery that a room is about has ended: before, nobody should leave, as the others
   * couldn't write there any more. Undefined when the entry doesn't say what it is about, or this user may not know.
   */
  async isOver({ room_type: type, room_type_id: id }: Partial<ChatActivity>): Promise<boolean | undefined> {
    if (type === 'normal') return true;
    const topic = this.topics.get(type);
    if (!topic || !id) return undefined;
    try {
      const status = await this.database.readValue<Id>(`${topic.home}/${id}/status`);
      // What the database has dropped is over, too.
      return status === null || topic.hasEnded({ status });
    } catch (error) {
      if (isRefusal(error)) return undefined;
      throw error;
    }
  }

  /** Leaves each room on its own, so that one failure doesn't stop the others. */
  async outChatMeAll(rooms: Pick<ChatActivity, 'id'>[]): Promise<PromiseSettledResult<void>[]> {
    const me = await this.userService.getCurrentUser();
    return me?.id ? Promise.allSettled(rooms.map((room) => this.outChatUser(room.id!, me))) : [];
  }

  /** Marks a message as deleted and takes its text out of the lists; the message itself stays. */
  async deleteChatMessage(
    roomId: string,
    members: ChatUser[],
    messageId: string,
    copy: CopyReference = {},
  ): Promise<void> {
    const update: Updates = { [`${this.rs.getChatMessagesHome(roomId)}/${messageId}/is_delete`]: true };
    for (const member of members) {
      update[`${this.rs.getChatActivitiesHome(member.id!)}/${roomId}/last_message`] = deletedText;
    }
    if (copy.order_id) {
      const order = { ...copy, id: copy.order_id };
      for (const path of this.copies.open(order)) update[`${path}/chatActivity/last_message`] = deletedText;
      await this.copies.update(order, update);
      return;
    }
    if (copy.question_id) {
      const homes = [this.rs.getShopQuestionsHome(copy.shop_id!), this.rs.getUserQuestionsHome(copy.user_id!)];
      for (const home of homes) update[`${home}/${copy.question_id}/chatActivity/last_message`] = deletedText;
    }
    await this.database.update(update);
  }

  deleteChatActivity(roomId: string, userId: Id): Promise<void> {
    return this.database.remove(`${this.rs.getChatActivitiesHome(userId)}/${roomId}`);
  }

  deleteChatUser(roomId: string, userId: Id): Promise<void> {
    return this.database.remove(`${this.rs.getChatUsersHome(roomId)}/${userId}`);
  }

  /** All that a message writes into its room, for one update. */
  addChatQuery(
    roomId: string,
    room: RoomReference,
    members: ChatUser[],
    message: ChatMessage,
    recipients: ChatUser[],
    update: Updates = {},
  ): Updates {
    this.addChatRoomQuery(roomId, room, update);
    this.addChatUsersQuery(roomId, members, update);
    this.addChatMessageQuery(roomId, message, update);
    return this.addNoSeenUsersQuery(roomId, message.id, recipients, update);
  }

  /** From the list of chats ("normal") it isn't known what the room is about: that stays as it was. */
  addChatRoomQuery(roomId: string, { type, type_id = '' }: RoomReference, update: Updates = {}): Updates {
    const path = `${this.rs.getChatRoomsHome()}/${roomId}`;
    if (type === 'normal') update[`${path}/last_created_at`] = serverTime;
    else update[path] = { type, type_id, last_created_at: serverTime };
    return update;
  }

  addChatUsersQuery(roomId: string, members: ChatUser[], update: Updates = {}): Updates {
    for (const member of members) this.addChatUserQuery(roomId, member, update);
    return update;
  }

  addChatUserQuery(roomId: string, member: ChatUser, update: Updates = {}): Updates {
    update[`${this.rs.getChatUsersHome(roomId)}/${member.id}`] = member;
    return update;
  }

  addChatMessageQuery(roomId: string, message: ChatMessage, update: Updates = {}): Updates {
    update[`${this.rs.getChatMessagesHome(roomId)}/${message.id}`] = message;
    return update;
  }

  addNoSeenUsersQuery(roomId: string, messageId: string, recipients: ChatUser[], update: Updates = {}): Updates {
    for (const { id } of recipients) update[`${this.rs.getNoSeenUsersHome(roomId, messageId)}/${id}`] = true;
    return update;
  }

  async getChatMessagesOnce(roomId: string, endKey = '', count = 25): Promise<ChatMessage[]> {
    const part = { until: endKey, last: count };
    // Takes the key as the id, by which the page before is found: the message may lack its own.
    const read = (message: ChatMessage, id: string) => ({ ...wholeMessage(message), id });
    return this.database.readList(this.rs.getChatMessagesHome(roomId), part, read);
  }

  getChatMessages(roomId: string): Observable<ChatMessage[]> {
    return this.database
      .list<ChatMessage>(this.rs.getChatMessagesHome(roomId), { last: 25 }, wholeMessage)
      .pipe(map((messages) => messages.sort((a, b) => Number(a.timestamp) - Number(b.timestamp))));
  }

  getChatMessagesSeens(roomId: string): Observable<ChatMessageSeen[]> {
    return this.database.list<ChatMessageSeen>(this.rs.getChatMessageSeensHome(roomId), { last: 70 });
  }

  getChatUsers(roomId: string): Observable<ChatUser[]> {
    return this.database.list<ChatUser>(this.rs.getChatUsersHome(roomId));
  }

  getChatActivities(userId: Id): Observable<(ChatActivity & { id: string })[]> {
    const latest = { by: 'last_updated_at', last: mostRooms };
    return this.database.list<ChatActivity>(this.rs.getChatActivitiesHome(userId), latest, wholeActivity);
  }

  async getChatUsersOnce(roomId: string): Promise<ChatUser[]> {
    try {
      return await this.database.readList<ChatUser>(this.rs.getChatUsersHome(roomId));
    } catch (error) {
      console.warn('members of a room', error);
      return [];
    }
  }

  private async noticeQuery(roomId: string, members: ChatUser[], text: string): Promise<Updates> {
    const message = await this.messages.getChatMessage(roomId, text, null, null, 'noti');
    return this.sayQuery(roomId, { type: 'normal' }, message, members);
  }
}
