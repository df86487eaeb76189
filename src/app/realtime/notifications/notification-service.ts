import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { StorageService } from '@/core/storage/storage-service';
import { ChatMessage, ChatRoomType, ChatUser } from '@/realtime/records';

const tokenKey = 'tovelo:push_token';

/** Push: this device's token, and the call that goes with a message. `UserNotificationService` has the list to read. */
@Injectable({ providedIn: 'root' })
export class NotificationService {
  private readonly http = inject(HttpClient);
  private readonly storageService = inject(StorageService);

  getCachedPushToken(): Promise<string | null> {
    return this.storageService.get<string>(tokenKey);
  }

  /** Only for a token that the backend has taken: every request names this device by it. */
  async saveCachedPushToken(token: string): Promise<void> {
    await this.storageService.set(tokenKey, token);
  }

  deletePushToken(token: string): Observable<unknown> {
    return this.http.post(api`/notifications/delete-push-token`, { push_token: token });
  }

  sendChatMessage(
    roomId: string,
    members: ChatUser[],
    message: ChatMessage,
    type?: ChatRoomType,
    typeId?: Id,
  ): Observable<unknown> {
    return this.http.post(api`/notifications/chat-message`, {
      uid: typeId ?? '',
      type: type ?? '',
      room_id: roomId,
      chat_users: members,
      chat_message: message,
    });
  }
}
