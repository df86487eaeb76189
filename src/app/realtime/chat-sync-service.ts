import { Injectable, inject, signal } from '@angular/core';
import { Subscription } from 'rxjs';

import { ChatEvent } from '@/core/events/chat-event';
import { LoginEventService } from '@/core/events/login-event-service';
import { answered, quietly } from '@/core/http/api';
import { ChatStorage } from '@/core/storage/chat-storage';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';

import { ChatRealtimeService } from './chat-realtime-service';
import { ConnectService } from './connect-service';
import { Memory } from './live-list';
import { ChatActivity } from './records';

type Entry = ChatActivity & { id: string };

/** The signed-in user's rooms, the last spoken in first, and how many messages wait unread. */
@Injectable({ providedIn: 'root' })
export class ChatSyncService {
  private readonly auth = inject(Auth);
  private readonly chatEvent = inject(ChatEvent);
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly chatStorage = inject(ChatStorage);
  private readonly connectService = inject(ConnectService);
  private readonly loginEventService = inject(LoginEventService);
  private readonly userService = inject(UserService);

  readonly chatActivities = signal<Entry[]>([]);
  readonly noSeenCount = signal(0);
  readonly chatsLoading = signal(false);

  private readonly memory = new Memory((rooms: Entry[]) => this.chatStorage.setChatActivitiesCache(rooms));
  private listener = new Subscription();
  private reading = new Subscription();

  init(): void {
    this.loginEventService.getLogoutBeforeObservable().subscribe(() => {
      this.listener.unsubscribe();
      this.reading.unsubscribe();
      this.memory.forget();
      this.chatActivities.set([]);
      this.chatsLoading.set(false);
      this.tellTotal();
    });
    this.loginEventService.getFirebaseLoginBeforeObservable().subscribe(() => this.chatsLoading.set(true));
    this.loginEventService.getFirebaseLoginAfterObservable().subscribe(() => void this.getChatActivities());
  }

  async getChatActivities(): Promise<boolean> {
    this.listener.unsubscribe();
    const listener = (this.listener = new Subscription());
    const user = await this.userService.getCurrentUser();
    if (!user?.id || listener.closed) return false;
    this.chatsLoading.set(true);
    listener.add(
      this.chatRealtimeService.getChatActivities(user.id).subscribe({
        next: (entries) => this.take(entries),
        error: () => this.chatsLoading.set(false),
      }),
    );
    return true;
  }

  private take(arrived: Entry[]): void {
    const isFirst = this.chatsLoading();
    this.chatsLoading.set(false);
    const held = new Map(this.chatActivities().map((entry) => [entry.id, entry]));
    const rows = arrived.flatMap((entry) => {
      const before = held.get(entry.id);
      if (!entry.last_message) return before ?? [];
      if (!before) return entry;
      const { last_message, last_updated_at, no_seen_count } = entry;
      return { ...before, last_message, last_updated_at, no_seen_count };
    });
    this.chatActivities.set(rows.sort((a, b) => Number(b.last_updated_at) - Number(a.last_updated_at)));
    this.tellTotal();
    this.memory.keep(this.chatActivities(), isFirst);
    if (rows.some(({ id }) => !held.has(id))) this.readRecord();
  }

  /**
   * Loads the user's record: a new room may be the first sign that they have become an owner or a deliverer. Repeated
   * until it is answered, as the room is no longer new after the next sign-in.
   */
  private readRecord(): void {
    this.reading.unsubscribe();
    this.reading = this.auth
      .myinfo(quietly(answered()))
      .pipe(this.connectService.untilAnswered({ orRefused: true }))
      .subscribe({ error: (reason: unknown) => console.warn('reading the record of the user', reason) });
  }

  private tellTotal(): void {
    this.noSeenCount.set(this.chatActivities().reduce((sum, { no_seen_count }) => sum + Number(no_seen_count || 0), 0));
    this.chatEvent.publishReceiveMessage(this.noSeenCount());
  }
}
