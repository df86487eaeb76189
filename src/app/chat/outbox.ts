import { Injectable, computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { StorageService } from '@/core/storage/storage-service';
import { UserService } from '@/core/user/user-service';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { RealtimeDatabase } from '@/realtime/realtime-database';
import { Rs } from '@/realtime/realtime-paths';
import { ChatMessage, ChatUser, RoomReference } from '@/realtime/records';
import { Turns } from '@/realtime/turns';

export interface Letter {
  roomId: string;
  room: RoomReference;
  message: ChatMessage;
  members: ChatUser[];
  push: boolean;
}

type State = 'pending' | 'fail';
type Sent = Letter & { state: State };

/**
 * Messages on their way. Each is remembered on the device until it has arrived: what a lost line or a closed app
 * leaves behind goes out when they are back, once and in its order. One that the database refuses stays until the
 * person sends it again.
 */
@Injectable({ providedIn: 'root' })
export class Outbox {
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly database = inject(RealtimeDatabase);
  private readonly loginEventService = inject(LoginEventService);
  private readonly rs = inject(Rs);
  private readonly storage = inject(StorageService);
  private readonly turns = inject(Turns);
  private readonly userService = inject(UserService);

  private readonly letters = signal<Sent[]>([]);
  private readonly states = computed(() => new Map(this.letters().map(({ message, state }) => [message.id, state])));
  private last: Promise<unknown> = Promise.resolve();

  init(): void {
    this.loginEventService.getFirebaseLoginAfterObservable().subscribe(() => void this.resume());
    this.loginEventService.getLogoutBeforeObservable().subscribe(() => this.letters.set([]));
  }

  stateOf = (id: string): State | 'success' => this.states().get(id) ?? 'success';
  has = (id: string): boolean => this.states().has(id);

  of(roomId: string): ChatMessage[] {
    return this.letters()
      .filter((letter) => letter.roomId === roomId)
      .map(({ message }) => message);
  }

  /** Resolves to whether the message has arrived. While the line is down it waits. */
  send(letter: Letter): Promise<boolean> {
    const sent: Sent = { ...letter, state: 'pending' };
    this.letters.update((letters) => [...letters, sent]);
    return this.inTurn(sent, () => this.write(letter));
  }

  again(id: string): void {
    const letter = this.letters().find(({ message, state }) => message.id === id && state === 'fail');
    if (!letter) return;
    this.mark(letter, 'pending');
    void this.inTurn(letter, () => this.write(letter));
  }

  /** Removes a message that was refused. Returns false for any other, which may have arrived already. */
  drop(id: string): boolean {
    const letter = this.letters().find(({ message, state }) => message.id === id && state === 'fail');
    if (!letter) return false;
    this.letters.update((letters) => letters.filter((one) => one !== letter));
    void this.remember(letter, 'success');
    return true;
  }

  /** Goes on with what an earlier run of the app left. */
  async resume(): Promise<void> {
    const stem = await this.stem();
    const keys = stem ? (await this.storage.keys()).filter((key) => key.startsWith(stem)) : [];
    for (const key of keys.sort()) {
      const letter = await this.storage.get<Sent>(key);
      if (!letter?.message?.id || !letter.roomId) {
        // Broken: it can neither be sent nor shown.
        await this.storage.remove(key);
        continue;
      }
      if (this.has(letter.message.id)) continue;
      this.letters.update((letters) => [...letters, letter]);
      if (letter.state === 'pending') {
        void this.inTurn(letter, async () => (await this.isThere(letter)) || this.write(letter));
      }
    }
  }

  private inTurn(letter: Letter, work: () => Promise<boolean>): Promise<boolean> {
    const { id } = letter.message;
    const remembered = this.remember(letter, 'pending');
    const done = this.last.then(async () => {
      const arrived = await this.turns.take(`message:${id}`, work).catch((error: unknown) => {
        console.warn('a message', error);
        return false;
      });
      if (arrived) this.letters.update((letters) => letters.filter(({ message }) => message.id !== id));
      else this.mark(letter, 'fail');
      void remembered.then(() => this.remember(letter, arrived ? 'success' : 'fail'));
      return arrived;
    });
    this.last = done;
    return done;
  }

  private write({ roomId, room, message, members, push }: Letter): Promise<boolean> {
    return this.chatRealtimeService.sendChatMessage(roomId, room, message, members, push);
  }

  /** Whether the message has arrived and only its answer was lost. */
  private async isThere({ roomId, message }: Letter): Promise<boolean> {
    return !!(await firstValueFrom(this.database.value(`${this.rs.getChatMessagesHome(roomId)}/${message.id}/id`)));
  }

  private mark({ message }: Letter, state: State): void {
    this.letters.update((letters) => letters.map((one) => (one.message.id === message.id ? { ...one, state } : one)));
  }

  private async remember(letter: Letter, state: State | 'success'): Promise<void> {
    try {
      const stem = await this.stem();
      if (!stem) return;
      const key = stem + letter.message.id;
      await (state === 'success' ? this.storage.remove(key) : this.storage.set(key, { ...letter, state }));
    } catch (error) {
      console.warn('remembering a message', error);
    }
  }

  /** How the storage keys begin. Message ids follow, which sort by time. */
  private async stem(): Promise<string | undefined> {
    const user = await this.userService.getCurrentUser();
    return user?.id ? `tovelo:chat:${user.id}:outbox:` : undefined;
  }
}
