import { Injectable, inject } from '@angular/core';

import { ChatStorage } from '@/core/storage/chat-storage';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ChatSyncService } from '@/realtime/chat-sync-service';
import { OrderSyncService } from '@/realtime/order-sync-service';

/** The result of `findChatActivity` for a room that is in none of its five lists. */
const nowhere = -5;

/** Leaves the rooms of orders and questions that have ended. */
@Injectable({ providedIn: 'root' })
export class StaleRooms {
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly chatStorage = inject(ChatStorage);
  private readonly chatSyncService = inject(ChatSyncService);
  private readonly orderSyncService = inject(OrderSyncService);

  /** Before all lists are here, a running order's room would look like a stale one. */
  canTell = () => this.orderSyncService.isComplete();

  /** Resolves to whether all of them could be left. Those that couldn't stay in the list. */
  async clear(): Promise<boolean> {
    if (!this.canTell()) return false;
    const { chatActivities } = this.chatSyncService;
    const stale = chatActivities().filter(({ id }) => this.orderSyncService.findChatActivity(id) === nowhere);
    if (!stale.length) return true;
    const leaves = await this.chatRealtimeService.outChatMeAll(stale);
    const left = new Set(stale.filter((_, i) => leaves[i]?.status === 'fulfilled').map(({ id }) => id));
    if (left.size) {
      await this.chatStorage.clear();
      chatActivities.update((rooms) => rooms.filter(({ id }) => !left.has(id)));
      await this.chatStorage.setChatActivitiesCache(chatActivities());
    }
    return left.size === stale.length;
  }
}
