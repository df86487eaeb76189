import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { Order } from '@/core/records/order';
import { StorageService } from '@/core/storage/storage-service';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';

import { ConnectService } from './connect-service';
import { hasEnded } from './order-copies';
import { OrderRealtimeService } from './order-realtime-service';
import { QuestionRealtimeService } from './question-realtime-service';
import { Turns } from './turns';

/** What an accepted order still needs. The names are also the categories under which a failure is reported. */
export type PlacingStep = 'createOrder' | 'placeOrderNotificationV2';

export interface Placing {
  /** Unset when all is done. */
  left?: PlacingStep;
  /** Why it isn't; unset while it is only slow. */
  error?: unknown;
}

interface Placed {
  order: Order;
  text: string;
  left: PlacingStep | undefined;
  placedAt: number;
}

const stem = 'tovelo:placed_order:';
const patience = 12_000;
const shortestPause = 5000;
const longestPause = 300_000;
const fresh = 60_000;

/**
 * Brings an order that the backend has accepted into the live database, and then has the shop called. Both are
 * remembered on the device until they are done: what a broken line or a closed app leaves open is finished when
 * they are back, once.
 *
 *   const { order, order_message } = await firstValueFrom(this.orderService.placeOrderV2(body));
 *   const { left, error } = await this.placedOrders.announce(order, order_message);
 *   if (left) this.report(left, error);
 *
 * The order itself must never be posted again. Announcing it again is harmless: it goes on with what is left.
 */
@Injectable({ providedIn: 'root' })
export class PlacedOrders {
  private readonly connectService = inject(ConnectService);
  private readonly loginEventService = inject(LoginEventService);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly questionRealtimeService = inject(QuestionRealtimeService);
  private readonly storage = inject(StorageService);
  private readonly turns = inject(Turns);
  private readonly userService = inject(UserService);

  private pause = shortestPause;
  private next?: ReturnType<typeof setTimeout>;

  init(): void {
    this.loginEventService.getFirebaseLoginAfterObservable().subscribe(() => void this.finishAll());
    this.connectService.back.subscribe(() => void this.finishAll());
  }

  /** Never rejects, and answers within a few seconds although a write waits for a lost line. */
  async announce(order: Order, text: string): Promise<Placing> {
    const key = `${stem}${order.user_id}:${order.id}`;
    const placed: Placed = { order, text, left: 'createOrder', placedAt: Date.now() };
    let error: unknown;
    const done = this.turns
      .take(key, () => this.begin(key, placed))
      .catch((failure: unknown) => {
        error = failure;
        this.tryLater();
      });
    await Promise.race([done, new Promise((resolve) => setTimeout(resolve, patience))]);
    return placed.left ? { left: placed.left, error } : {};
  }

  private async begin(key: string, placed: Placed): Promise<void> {
    const held = await this.storage.get<Placed>(key).catch(() => null);
    if (held) {
      placed.left = held.left;
    } else {
      // Remembered first: the line may be gone with the next request.
      await this.remember(key, placed, placed.left);
      // A payment's page that is loaded again announces what was done long ago.
      if (await this.orderRealtimeService.getOrderOnce(placed.order.id!)) return this.remember(key, placed, undefined);
    }
    await this.goOn(key, placed);
  }

  private async finishAll(): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!user?.id) return;
    const keys = (await this.storage.keys()).filter((key) => key.startsWith(`${stem}${user.id}:`));
    const outcomes = await Promise.allSettled([
      this.orderRealtimeService.finishOrderStatuses(),
      this.questionRealtimeService.finishQuestions(),
      ...keys.map((key) =>
        this.turns.take(key, async () => {
          const placed = await this.storage.get<Placed>(key);
          if (placed) await this.goOn(key, placed);
        }),
      ),
    ]);
    if (outcomes.some(({ status }) => status === 'rejected')) this.tryLater();
    else this.pause = shortestPause;
  }

  private async goOn(key: string, placed: Placed): Promise<void> {
    const { order, text } = placed;
    const accepted = order.status;
    if (Date.now() - placed.placedAt > fresh) {
      // Somebody may have confirmed or cancelled it meanwhile.
      const now = await firstValueFrom(this.orderService.getByIdSimple(order.id!));
      order.status = now.id ? now.status! : 0;
      if (hasEnded(order)) return this.remember(key, placed, undefined);
    }
    if (placed.left === 'createOrder') {
      const isLive = await this.orderRealtimeService.getOrderOnce(order.id!);
      const isNew = !isLive && (await this.create(order, text));
      if (!isNew) await this.orderRealtimeService.catchUp(order);
      await this.remember(key, placed, 'placeOrderNotificationV2');
    }
    if (order.status === accepted) await firstValueFrom(this.orderService.placeOrderNotificationV2(order));
    await this.remember(key, placed, undefined);
  }

  /**
   * Answers false when the order may have been written twice, as happens to what a broken line leaves unanswered. By
   * the second time the shop may have gone on with it, or ended it, and would see it return as new.
   */
  private async create(order: Order, text: string): Promise<boolean> {
    let wasCut = false;
    const line = this.connectService.getFirebaseDisconnectObservable().subscribe((isCut) => (wasCut ||= isCut));
    try {
      await this.orderRealtimeService.createOrder(order, text);
    } finally {
      line.unsubscribe();
    }
    return !wasCut;
  }

  /** A device that keeps nothing must not stop the order. */
  private async remember(key: string, placed: Placed, left: PlacingStep | undefined): Promise<void> {
    placed.left = left;
    await (left ? this.storage.set(key, placed) : this.storage.remove(key)).catch((error: unknown) =>
      console.warn('remembering an order', error),
    );
  }

  private tryLater(): void {
    clearTimeout(this.next);
    this.next = setTimeout(() => void this.finishAll(), this.pause);
    this.pause = Math.min(2 * this.pause, longestPause);
  }
}
