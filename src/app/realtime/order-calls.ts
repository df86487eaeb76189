import { Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';

import { Id } from '@/core/records/common';
import { hasEnded } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';

import { backendState, isWith } from './backend-state';
import { letDenialsPass } from './denials';
import { RealtimeOrder } from './records';
import { Note, unfinished } from './unfinished';

/** A push to everybody around an order, about its new status. */
interface StatusCall {
  id: Id;
  status: Id;
}

/** A push to whoever brings an order from now on, and to the deliverer before. */
export interface DelivererCall {
  id: Id;
  /** The deliverer before, if there was one; and "shop" when no agency has to be called. */
  told: { before_worker_id: Id; delivery_type?: 'shop' };
  /** Who brings it from now on. Notes of older versions lack this. */
  worker_id?: Id | null;
}

type Call = StatusCall | DelivererCall;
/** A call on the device, with the time at which it was noted or last tried. */
type Noted = Call & { tries?: number; at?: number };

/** How often a push is asked for while the backend answers other requests, but not this one. */
const mostTries = 3;
/** How long the last try waits, in milliseconds: pushes alone may fail for a while. */
const lastWait = 60_000;
/** After this time nobody needs the push any more, and it may have gone out although its answer was lost. */
const stale = 3 * 3600_000;

const keyOf = (call: Call) => `${call.id}:${'status' in call ? `status:${call.status}` : call.told.before_worker_id}`;

/** Whether a later call has said all of it, or the push would send somebody off in vain. */
function isOutdated(call: Call, now: Partial<RealtimeOrder>): boolean {
  if ('status' in call) return !sameId(now.status, call.status);
  const former = call.told.before_worker_id;
  const isRelieved = !!former && !isWith(now, former);
  // The backend also calls whoever has the order now.
  if (hasEnded(now)) return !isRelieved || !!now.worker_id;
  return !isRelieved && call.worker_id !== undefined && !isWith(now, call.worker_id);
}

/**
 * The deliverer before a step, when the live database shows the step already. Empty when another phone has shown it, as
 * that phone has called them. After an earlier try (`isAgain`) it may have been this phone, before it could call.
 */
export function formerOf({ worker_id }: { worker_id?: Id | null }, now: Partial<RealtimeOrder>, isAgain: boolean): Id {
  return (isAgain || isWith(now, worker_id) ? worker_id : '') ?? '';
}

/**
 * Asks the backend for the pushes about an order. Each is noted on the device until there is an answer: after a broken
 * line or a closed app, `finish` asks again.
 */
@Injectable({ providedIn: 'root' })
export class OrderCalls {
  private readonly backend = backendState();
  private readonly orderService = inject(OrderService);

  private readonly calls = unfinished<Noted>('deliverer_call');
  private readonly failed = new Subject<void>();
  /** Emits when the backend hasn't answered. */
  readonly left = this.failed.asObservable();

  /**
   * Notes a call for `send`. From then on it isn't lost, even if the app closes and others go on with the order. Resolves
   * to false where the device keeps nothing.
   */
  note(call: Call): Promise<boolean> {
    const write = async (note: Note<Noted>) => {
      await note.write({ ...call, at: Date.now() });
      return !!(await note.read());
    };
    return this.calls.begin(keyOf(call), write).catch(() => false);
  }

  /** For a call that another phone makes. */
  async forget(call: Call): Promise<void> {
    await this.calls.begin(keyOf(call), (note) => note.remove()).catch(() => undefined);
  }

  /** Resolves with the answer. Never rejects: what isn't answered is left to `finish`. `now` is the order by now. */
  async send(call: Call, now?: Partial<RealtimeOrder>, isNoted = false): Promise<void> {
    const ask = async (note: Note<Noted>) => {
      // If its note is gone, `finish` was faster.
      if (!isNoted || (await note.read())) await this.ask(call, note, now);
    };
    await this.calls.begin(keyOf(call), ask).catch(() => this.failed.next());
  }

  finish(): Promise<void> {
    return this.calls.finish(async (call, note) => {
      const { tries, at = Date.now() } = call;
      const age = Date.now() - at;
      if (age > stale) return note.remove();
      // Below 0 the device's clock has been set back.
      if (tries === mostTries - 1 && age >= 0 && age < lastWait) throw new Error('The last try comes later.');
      const now = await this.backend.order(call.id).catch(letDenialsPass);
      await this.ask(call, note, now?.order);
    });
  }

  /** Gives up when the backend refuses: this user has nothing to do with the order any more. */
  private async ask(call: Noted, note: Note<Noted>, now?: Partial<RealtimeOrder>): Promise<void> {
    if (now && isOutdated(call, now)) return note.remove();
    const tries = (call.tries ?? 0) + 1;
    await (tries < mostTries ? note.write({ ...call, tries, at: Date.now() }) : note.remove());
    const push =
      'status' in call
        ? this.orderService.changeStatusNotification(call)
        : this.orderService.updateDeliveryNotification(call, call.told);
    await firstValueFrom<unknown>(push).then(note.done, (reason: unknown) => {
      letDenialsPass(reason);
      return note.remove();
    });
  }
}
