import { Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { quietly } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { hasEnded, orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';

import { ConnectService } from './connect-service';
import { OrderRealtimeService } from './order-realtime-service';
import { QuestionRealtimeService } from './question-realtime-service';
import { isRefusal } from './realtime-database';
import { Steps } from './steps';
import { Note, unfinished } from './unfinished';

/** What an accepted order still needs. The names are also the categories under which a failure is reported. */
export type PlacingStep = 'createOrder' | 'placeOrderNotificationV2';

export interface Announced {
  /** Unset when all is done, when only the call to the shop takes long, and while the customer is being asked. */
  left?: PlacingStep;
  /** Why something is left; unset while it is only slow. */
  error?: unknown;
  /** The order is so late that the customer is asked first. The shop hasn't got its push yet. */
  isUndecided?: boolean;
}

interface Placed {
  order: Order;
  text: string;
  left: PlacingStep | undefined;
  placedAt: number;
  isAsked?: boolean;
}

const patience = 12_000;
const shortestPause = 1000;
const longestPause = 60_000;
/** From this age on, in milliseconds, the backend is first asked what has become of an order. */
const fresh = 60_000;
/** After this time, in milliseconds, the customer is asked whether they still want the order. */
export const stale = 600_000;
const isLate = ({ placedAt }: Placed) => Date.now() - placedAt > stale;

/**
 * Brings an order that the backend has accepted into the live database, and then has the shop called. Both are
 * remembered on the device until they are done: what a broken line or a closed app leaves open is finished when
 * they are back, once. If that takes long, the customer is asked first.
 *
 *   const { order, order_message } = await firstValueFrom(this.orderService.placeOrderV2(body));
 *   const { left, error } = await this.orderAnnouncer.announce(order, order_message);
 *   if (left) this.report(left, error);
 *
 * The order itself must never be posted again. Announcing it again is harmless: it goes on with what is left.
 */
@Injectable({ providedIn: 'root' })
export class OrderAnnouncer {
  private readonly alertService = inject(AlertService);
  private readonly connectService = inject(ConnectService);
  private readonly failures = inject(Failures);
  private readonly loginEventService = inject(LoginEventService);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly questionRealtimeService = inject(QuestionRealtimeService);
  private readonly shell = inject(Shell);
  private readonly steps = inject(Steps);
  private readonly userService = inject(UserService);

  private readonly unfinished = unfinished<Placed>('placed_order');
  private readonly asking = new Set<Id>();
  private readonly putAside = new Set<Id>();
  private readonly answers = new Subject<{ order: Order; order_message: string }>();
  private pause = shortestPause;
  private next?: ReturnType<typeof setTimeout>;

  /** Emits once the customer has decided about a late order, and that has been carried out. */
  readonly decided = this.answers.asObservable();

  init(): void {
    this.loginEventService.getFirebaseLoginAfterObservable().subscribe(() => void this.finishAll());
    this.connectService.back.subscribe(() => void this.finishAll());
    this.steps.left.subscribe(() => this.tryLater());
    this.shell.resume.subscribe(() => this.askAgain());
  }

  /**
   * Never rejects, and resolves within 12 seconds even if a write still waits for the line. `wantedAt` is when the
   * customer ordered; without it the order is new, unless it is noted on this device.
   */
  async announce(order: Order, text: string, wantedAt?: number): Promise<Announced> {
    // Announced as it was placed: `goOn` looks whether the shop has confirmed it since.
    const asPlaced = { ...order, status: orderStatus.received };
    const placed: Placed = { order: asPlaced, text, left: 'createOrder', placedAt: wantedAt ?? Date.now() };
    let error: unknown;
    const done = this.unfinished
      .begin(order.id!, (note) => this.begin(placed, note, wantedAt))
      .catch((failure: unknown) => {
        error = failure;
        this.tryLater();
      });
    await Promise.race([done, new Promise((resolve) => setTimeout(resolve, patience))]);
    const { left } = placed;
    if (!left) return {};
    if (isLate(placed)) return placed.isAsked ? { isUndecided: true } : { left, error, isUndecided: true };
    // By now the shop can see the order, so a slow call is no failure.
    return left === 'placeOrderNotificationV2' && !error ? {} : { left, error };
  }

  /** Asks once more about late orders whose question was put aside. */
  askAgain(): void {
    if (!this.putAside.size) return;
    this.putAside.clear();
    void this.finishAll();
  }

  private async begin(placed: Placed, note: Note<Placed>, wantedAt = 0): Promise<void> {
    const held = await note.read();
    if (held) {
      placed.left = held.left;
      // Its customer may have asked for it again since.
      placed.placedAt = Math.max(wantedAt, held.placedAt);
    }
    // Remembered first: the line may be gone with the next request.
    await this.remember(note, placed, placed.left);
    // Done long ago: a payment's page was loaded again.
    const isDone = !held && (await this.orderRealtimeService.getOrderOnce(placed.order.id!));
    await (isDone ? this.remember(note, placed, undefined) : this.goOn(placed, note, !!held));
  }

  private async finishAll(): Promise<void> {
    if (!(await this.userService.getCurrentUser())?.id) return;
    const outcomes = await Promise.allSettled([
      this.steps.finish(),
      this.questionRealtimeService.finishQuestions(),
      this.unfinished.finish((placed, note) => this.goOn(placed, note)),
    ]);
    if (outcomes.some(({ status }) => status === 'rejected')) this.tryLater();
    else this.pause = shortestPause;
  }

  private async goOn(placed: Placed, note: Note<Placed>, isAgain = true): Promise<void> {
    const { order, text, placedAt } = placed;
    let isConfirmed = false;
    if (isAgain || Date.now() - placedAt >= fresh) {
      // Somebody may have confirmed or cancelled it meanwhile.
      const now = await firstValueFrom(this.orderService.getByIdSimple(order.id!, quietly()));
      if (!now.id || hasEnded(now)) {
        if (await this.orderRealtimeService.getOrderOnce(order.id!)) await this.orderRealtimeService.catchUp(order);
        return this.remember(note, placed, undefined);
      }
      isConfirmed = !sameId(now.status, order.status);
      if (!isConfirmed && isLate(placed)) {
        placed.isAsked = true;
        void this.ask(placed).catch(() => this.tryLater());
        return;
      }
    }
    if (placed.left === 'createOrder') {
      let isOver = false;
      if (!(await this.orderRealtimeService.getOrderOnce(order.id!))) {
        const brought = await this.orderRealtimeService.createOrder(order, text).catch((error: unknown) => {
          if (!isRefusal(error)) throw error;
          // Refused when the shop has another owner, or the order is over: takes it from the backend.
          return this.orderRealtimeService.bring(order);
        });
        isOver = !!brought && hasEnded(brought.live);
      }
      // After a broken line the order may have been written a second time, over what others had changed.
      await this.orderRealtimeService.catchUp(order);
      if (isOver) return this.remember(note, placed, undefined);
      await this.remember(note, placed, 'placeOrderNotificationV2');
    }
    // The customer is told once that this fails, however often it does.
    const how = isAgain ? quietly() : {};
    if (!isConfirmed) await firstValueFrom(this.orderService.placeOrderNotificationV2(order, how));
    placed.left = undefined;
    await note.done();
  }

  /** Not awaited, as the answer may take hours. */
  private async ask({ order, text, placedAt }: Placed): Promise<void> {
    const { id, shop } = order;
    if (this.asking.has(id!) || this.putAside.has(id!)) return;
    this.asking.add(id!);
    let wantedAt = placedAt;
    try {
      let isWanted = false;
      // `decide` stays open when a link opens another page, as the shop waits for the answer, too.
      const question = await this.alertService.decide(
        '지금도 주문하시겠습니까?',
        () => void (isWanted = true),
        `${shop?.name ?? ''} #${id}: ${this.alertService.text('연결이 끊겨 가게에 전달되지 않은 주문입니다')}`,
        '주문하기',
        '주문을 취소할게요',
      );
      const { role } = await question.onDidDismiss();
      // Counts as placed a minute ago, so that `goOn` first asks the backend what has become of it.
      if (isWanted) wantedAt = Date.now() - fresh;
      else if (role === 'cancel') await this.cancel(order);
      else return void this.putAside.add(id!);
    } finally {
      this.asking.delete(id!);
    }
    await this.announce(order, text, wantedAt);
    this.answers.next({ order, order_message: text });
  }

  private async cancel(order: Order): Promise<void> {
    try {
      // If the live database has the order, it must be updated, too.
      if (await this.orderRealtimeService.getOrderOnce(order.id!)) await this.steps.orders.take(order, 0);
      else await firstValueFrom(this.orderService.orderChangeStatusV2(order, 0, {}));
      order.status = orderStatus.cancelled;
    } catch (reason) {
      this.failures.tell(reason);
    }
  }

  private remember(note: Note<Placed>, placed: Placed, left: PlacingStep | undefined): Promise<void> {
    placed.left = left;
    return left ? note.write(placed) : note.remove();
  }

  private tryLater(): void {
    clearTimeout(this.next);
    this.next = setTimeout(() => void this.finishAll(), this.pause);
    this.pause = Math.min(2 * this.pause, longestPause);
  }
}
