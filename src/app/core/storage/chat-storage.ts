import { Injectable, inject } from '@angular/core';

import { SignedIn } from './signed-in';
import { StorageService } from './storage-service';

const messagesKey = 'tovelo:chat:messages:';
const staleAfter = 115_391_336;

@Injectable({ providedIn: 'root' })
export class ChatStorage {
  private readonly signedIn = inject(SignedIn);
  private readonly storage = inject(StorageService);

  getChatMessages = <T>(roomId: string) => this.storage.getList<T>(messagesKey + roomId);
  saveChatMessages = (roomId: string, messages: unknown[]) => this.storage.set(messagesKey + roomId, messages);
  deleteChatMessages = (roomId: string) => this.storage.remove(messagesKey + roomId);

  /** Forgets the rooms whose first remembered message is older than a day and a third. */
  async clearChatMessages(): Promise<void> {
    for (const key of await this.storage.keys()) {
      if (!key.includes('tovelo:chat:messages')) continue;
      const messages = await this.storage.get<{ timestamp?: number }[]>(key);
      const first = Array.isArray(messages) ? messages[0]?.timestamp : undefined;
      if (first && Date.now() - first > staleAfter) await this.storage.remove(key);
    }
  }

  async setChatActivitiesCache(activities: unknown[]): Promise<boolean> {
    const key = await this.activitiesKey();
    if (!key) return false;
    await this.storage.set(key, activities);
    return true;
  }

  async getChatActivitiesCache<T>(): Promise<T[]> {
    const key = await this.activitiesKey();
    return (key && (await this.storage.getList<T>(key))) || [];
  }

  /** Keeps messages that are still to be sent. */
  async clear(): Promise<void> {
    const keys = await this.storage.keys();
    await this.storage.removeMulti(keys.filter((key) => key.includes('tovelo:chat') && !key.includes(':outbox:')));
  }

  private async activitiesKey(): Promise<string | undefined> {
    const { user } = await this.signedIn.read();
    return user?.id ? `tovelo:chat:${user.id}:activities` : undefined;
  }
}
