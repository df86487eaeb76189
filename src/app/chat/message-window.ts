import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { Subscription } from 'rxjs';

import { orderStatus } from '@/core/records/order-status';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ChatMessage } from '@/realtime/records';

import { ShownMessage, grouped } from './message-groups';
import { Outbox } from './outbox';
import { RoomMemory } from './room-memory';

const pageSize = 25;
const firstLook = 500;

/** What of a message can still change once it is here. */
const changing = ['created_at', 'timestamp', 'is_delete', 'translated_text', 'me_translated_text'] as const;

const hasArrived = ({ timestamp }: ChatMessage) => typeof timestamp === 'number';

/** The smallest id, by which the database finds the page before. */
const leastId = (messages: ChatMessage[]) => messages.map(({ id }) => id).reduce((a, b) => (a < b ? a : b));

/** Sorts by the server's time, then by id, so that all phones agree. Unsent messages come last. */
function inOrder(a: ChatMessage, b: ChatMessage): number {
  const [one, other] = [a, b].map((message) => (hasArrived(message) ? Number(message.timestamp) : Infinity));
  return one === other ? (a.id < b.id ? -1 : 1) : one - other;
}

/**
 * The messages of one room: the newest follow the live database, older ones come a page at a time. Room and
 * read-only view share it; each component provides its own.
 *
 *   this.window.follow(roomId, (message) => this.tell(message));
 *   <app-message-list [messages]="window.messages()" (nearTop)="window.older()">
 */
@Injectable()
export class MessageWindow {
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly memory = inject(RoomMemory);
  private readonly outbox = inject(Outbox);

  private readonly held = signal<ShownMessage[]>([]);
  private roomId = '';
  /**
   * No message is missing after this id, and older pages are read from here. One's own message that waited for the line
   * may be older, with others' messages missing in between.
   */
  private wholeSince = '';
  private listener = new Subscription();
  private settled = false;
  private wantsOlder = false;
  private isReading = false;

  /** Oldest first. */
  readonly messages = this.held.asReadonly();
  /** The first messages are still loading. */
  readonly waiting = signal(true);
  /** The first message of the room is here. */
  readonly ended = signal(false);

  /** The message with which the order was placed. */
  readonly recepMsgId = computed(
    () =>
      this.held().findLast(({ trx, trx_status }) => trx === 'orders' && Number(trx_status) === orderStatus.received)
        ?.id ?? '',
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => this.listener.unsubscribe());
  }

  /** `heard` is called with the newest message whenever one arrives after the first load. */
  follow(roomId: string, heard: (newest: ShownMessage) => void = () => {}): void {
    this.listener.unsubscribe();
    this.roomId = roomId;
    this.settled = false;
    this.wholeSince = '';
    this.ended.set(false);
    const remembered = this.memory.messages(roomId);
    const known = new Set(remembered.map(({ id }) => id));
    this.show([...remembered, ...this.outbox.of(roomId).filter(({ id }) => !known.has(id))]);
    this.waiting.set(!!roomId && !this.held().length);
    if (!roomId) return;
    let isFirst = true;
    this.wantsOlder = false;
    this.listener = this.chatRealtimeService.getChatMessages(roomId).subscribe({
      next: (arrived) => {
        const newest = this.take(arrived);
        this.waiting.set(false);
        if (isFirst) this.settle(arrived.length);
        else if (newest) heard(newest);
        isFirst = false;
      },
      error: (error: unknown) => {
        this.waiting.set(false);
        console.warn('messages of a room', error);
      },
    });
  }

  /** Shows a message that has just been written, before the database knows it. */
  add(message: ChatMessage): void {
    this.show([...this.held(), message]);
  }

  /** Writes into one message of the list. */
  change(id: string, fields: Partial<ChatMessage>): void {
    this.held.update((messages) => messages.map((one) => (one.id === id ? { ...one, ...fields } : one)));
  }

  /** Removes a message that reached nobody. */
  remove(id: string): void {
    this.show(this.held().filter((message) => message.id !== id));
    this.memory.keep(this.roomId, this.held().slice(-pageSize));
  }

  /** Loads the page before the first message. After a failure the next scroll tries again. */
  async older(): Promise<void> {
    this.wantsOlder = true;
    if (!this.wholeSince || !this.settled || this.isReading || this.ended()) return;
    this.isReading = true;
    const { roomId, wholeSince } = this;
    try {
      const page = await this.chatRealtimeService.getChatMessagesOnce(roomId, wholeSince, pageSize);
      // Meanwhile a cut may have left a gap after this page.
      if (roomId !== this.roomId || wholeSince !== this.wholeSince) return;
      this.join(this.held(), page);
      if (page.length) this.wholeSince = leastId(page);
      this.ended.set(page.length < pageSize);
    } catch (error) {
      console.warn('older messages', error);
    } finally {
      this.isReading = false;
    }
  }

  /** Older pages load only half a second after the first one. */
  private settle(count: number): void {
    this.ended.set(count < pageSize);
    const timer = setTimeout(() => {
      this.settled = true;
      // Messages of an earlier visit that are older than the newest page may have been deleted since, too.
      if (this.wantsOlder || this.held().some(({ id }) => id < this.wholeSince)) void this.older();
    }, firstLook);
    this.listener.add(() => clearTimeout(timer));
  }

  /** Adds what has arrived, and returns the newest message that wasn't here before. */
  private take(arrived: ChatMessage[]): ShownMessage | undefined {
    const now = new Map(arrived.map((message) => [message.id, message]));
    const since = arrived.length ? leastId(arrived) : '';
    const isWhole = this.held().some((one) => one.id === since && hasArrived(one) && !this.outbox.has(one.id));
    // More new messages than one page leave a gap before it: the older ones are dropped.
    const isTorn = arrived.length >= pageSize && !isWhole;
    if (isTorn) this.ended.set(false);
    if (isTorn || !this.wholeSince) this.wholeSince = since;
    // A notice shows at once, and is gone again if the database refuses it.
    const isGone = (one: ShownMessage) => hasArrived(one) && !now.has(one.id) && (isTorn || one.id > since);
    const held = this.held().filter((one) => !isGone(one) || this.outbox.has(one.id));
    const before = new Set(held.map(({ id }) => id));
    this.join(held, arrived);
    this.memory.keep(this.roomId, this.held().slice(-pageSize));
    return this.held().findLast(({ id }) => now.has(id) && !before.has(id));
  }

  /** Also renews what is here: somebody may have deleted it since an earlier visit. */
  private join(held: ShownMessage[], arrived: ChatMessage[]): void {
    const now = new Map(arrived.map((message) => [message.id, message]));
    const known = new Set(held.map(({ id }) => id));
    const added = arrived.filter(({ id }) => !known.has(id));
    this.show([...held.map((message) => renewed(message, now.get(message.id))), ...added]);
  }

  private show(messages: ShownMessage[]): void {
    this.held.set(grouped([...messages].sort(inOrder)));
  }
}

function renewed(message: ShownMessage, now: ChatMessage | undefined): ShownMessage {
  if (!now || changing.every((field) => message[field] === now[field])) return message;
  return { ...message, ...Object.fromEntries(changing.map((field) => [field, now[field]])) };
}
