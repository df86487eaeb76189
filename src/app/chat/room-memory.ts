import { Injectable, inject } from '@angular/core';

import { LoginEventService } from '@/core/events/login-event-service';
import { ChatMessage } from '@/realtime/records';

const most = 20;

/**
 * The last messages of visited rooms, so that they show at once. Forgotten when the app closes or the user signs out.
 */
@Injectable({ providedIn: 'root' })
export class RoomMemory {
  private readonly rooms = new Map<string, ChatMessage[]>();

  constructor() {
    inject(LoginEventService)
      .getLogoutBeforeObservable()
      .subscribe(() => this.rooms.clear());
  }

  messages(roomId: string): ChatMessage[] {
    return this.rooms.get(roomId) ?? [];
  }

  keep(roomId: string, messages: ChatMessage[]): void {
    this.rooms.delete(roomId);
    this.rooms.set(roomId, messages);
    if (this.rooms.size > most) this.rooms.delete(this.rooms.keys().next().value!);
  }

  forget(roomId: string): void {
    this.rooms.delete(roomId);
  }
}
