import { Injectable, inject } from '@angular/core';

import { ChatStorage } from '@/core/storage/chat-storage';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ChatSyncService } from '@/realtime/chat-sync-service';

/** Leaves the rooms of orders, questions and deliveries that have ended. */
@Injectable({ providedIn: 'root' })
export class StaleRooms {
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly chatStorage = inject(ChatStorage);
  private readonly chatSyncService = inject(ChatSyncService);

  /** Resolves to whether all of them could be left. Those that couldn't stay in the list. */
  async clear(): Promise<boolean> {
    const { chatActivities } = this.chatSyncService;
    const rooms = chatActivities();
    const ends = await Promise.allSettled(rooms.map((room) => this.chatRealtimeService.isOver(room)));
    const stale = rooms.filter((_, i) => ends[i].status === 'fulfilled' && ends[i].value);
    const leaves = await this.chatRealtimeService.outChatMeAll(stale);
    const left = new Set(stale.filter((_, i) => leaves[i]?.status === 'fulfilled').map(({ id }) => id));
    if (left.size) {
      await this.chatStorage.clear();
      chatActivities.update((now) => now.filter(({ id }) => !left.has(id)));
      await this.chatStorage.setChatActivitiesCache(chatActivities());
    }
    return left.size === stale.length && ends.every(({ status }) => status === 'fulfilled');
  }
}
