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
  left: PlacingStep;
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
  private readonly storage = inject(StorageService);
  private readonly userService = inject(UserService);

  private readonly running = new Map<string, Promise<void>>();
  private pause = shortestPause;
  private next?: ReturnType<typeof setTimeout>;

  init(): void {
    this.loginEventService.getFirebaseLoginAfterObservable().subscribe(() => void this.finishAll());
    this.connectService.back.subscribe(() => void this.finishAll());
  }

  /** Never rejects, and answers within a few seconds although a write waits for a lost line. */
  async announce(order: Order, text: string): Promise<Placing> {
    const key = `${stem}${order.user_id}:${order.id}`;
    let error: unknown;
    const done = this.begin(key, { order, text, left: 'createOrder', placedAt: Date.now() })
      .then(() => this.finish(key))
      .catch((failure: unknown) => {
        error = failure;
        this.tryLater();
      });
    await Promise.race([done, new Promise((resolve) => setTimeout(resolve, patience))]);
    const left = (await this.storage.get<Placed>(key))?.left;
    return left ? { left, error } : {};
  }

  private async begin(key: string, placed: Placed): Promise<void> {
    if (await this.storage.get(key)) return;
    // Remembered first: the line may be gone with the next request.
    await this.storage.set(key, placed);
    // A payment's page that is loaded again announces what was done long ago.
    if (await this.orderRealtimeService.getOrderOnce(placed.order.id!)) await this.storage.remove(key);
  }

  private async finishAll(): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!user?.id) return;
    const keys = (await this.storage.keys()).filter((key) => key.startsWith(`${stem}${user.id}:`));
    const outcomes = await Promise.allSettled(keys.map((key) => this.finish(key)));
    if (outcomes.some(({ status }) => status === 'rejected')) this.tryLater();
    else this.pause = shortestPause;
  }

  private finish(key: string): Promise<void> {
    const running = this.running.get(key) ?? alone(key, () => this.goOn(key)).finally(() => this.running.delete(key));
    this.running.set(key, running);
    return running;
  }

  private async goOn(key: string): Promise<void> {
    const placed = await this.storage.get<Placed>(key);
    if (!placed) return;
    const { order, text } = placed;
    const accepted = order.status;
    if (Date.now() - placed.placedAt > fresh) {
      // Somebody may have confirmed or cancelled it meanwhile.
      const now = await firstValueFrom(this.orderService.getByIdSimple(order.id!));
      order.status = now.id ? now.status! : 0;
      if (hasEnded(order)) return this.storage.remove(key);
    }
    if (placed.left === 'createOrder') {
      const isLive = await this.orderRealtimeService.getOrderOnce(order.id!);
      if (!isLive) await this.orderRealtimeService.createOrder(order, text);
      await this.storage.set(key, { ...placed, left: 'placeOrderNotificationV2' });
    }
    if (order.status === accepted) await firstValueFrom(this.orderService.placeOrderNotificationV2(order));
    await this.storage.remove(key);
  }

  private tryLater(): void {
    clearTimeout(this.next);
    this.next = setTimeout(() => void this.finishAll(), this.pause);
    this.pause = Math.min(2 * this.pause, longestPause);
  }
}

/** One at a time, also across the windows of a browser. */
async function alone(name: string, work: () => Promise<void>): Promise<void> {
  await ('locks' in navigator ? navigator.locks.request(name, work) : work());
}
