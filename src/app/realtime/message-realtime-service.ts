import { Injectable, inject } from '@angular/core';

import { UserService } from '@/core/user/user-service';

import { RealtimeDatabase } from './realtime-database';
import { Rs } from './realtime-paths';
import { ChatLocation, ChatMessage, ChatMessageSeen, ChatMessageType } from './records';
import { Updates, serverTime } from './updates';

/** A single message: how it begins, and that it has been read or translated. */
@Injectable({ providedIn: 'root' })
export class MessageRealtimeService {
  private readonly database = inject(RealtimeDatabase);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  /** A new message of the current user; nothing is written yet. */
  async getChatMessage(
    roomId: string,
    text: string,
    location: ChatLocation | null = null,
    imageUrl: string | null = null,
    type: ChatMessageType = 'text',
    extra: Partial<ChatMessage> = {},
    avatarUrl: string | null = null,
  ): Promise<ChatMessage> {
    const [user, locale] = await Promise.all([this.userService.getCurrentUser(), this.userService.getLocale()]);
    const message: ChatMessage = {
      id: this.rs.getChatMessageId(roomId),
      user_id: user?.id,
      user_name: user?.name,
      user_avatar: avatarUrl ?? user?.avatar_url ?? '',
      message: text,
      status: 'pending',
      type,
      locale,
      created_at: serverTime,
      timestamp: serverTime,
      ...extra,
    };
    if (location) {
      const { lat, lng, address } = location;
      return { ...message, type: 'map', location: { lat, lng, address } };
    }
    return imageUrl ? { ...message, type: 'image', image_url: imageUrl } : message;
  }

  /** Marks all messages as read by the current user. */
  async updateMyNoSeenMessages(roomId: string, seens: ChatMessageSeen[]): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!user?.id) return;
    const update: Updates = {};
    for (const { id, no_seen_user_ids } of seens) {
      if (no_seen_user_ids?.[user.id]) update[`${this.rs.getNoSeenUsersHome(roomId, id)}/${user.id}`] = null;
    }
    if (!Object.keys(update).length) return;
    this.database.update(update).catch((error: unknown) => console.warn('unread marks', error));
  }

  updateTranslateMessage(roomId: string, message: ChatMessage, field: keyof ChatMessage): Promise<void> {
    return this.database.update({
      [`${this.rs.getChatMessagesHome(roomId)}/${message.id}/${field}`]: message[field] ?? '',
    });
  }

  updateTransMsg(roomId: string, messageId: string, text: string): Promise<void> {
    return this.database.update({ [`${this.rs.getChatMessagesHome(roomId)}/${messageId}/translated_text`]: text });
  }
}
