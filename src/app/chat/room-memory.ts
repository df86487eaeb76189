import { Injectable, inject } from '@angular/core';

import { LoginEventService } from '@/core/events/login-event-service';
import { ChatMessage } from '@/realtime/records';

const most = 20;

/** What the rooms showed last, so that going back to one takes no time. Gone with the app, or with its user. */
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
