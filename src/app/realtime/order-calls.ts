import { Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';

import { quietly } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { hasEnded } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';

import { letDenialsPass } from './denials';
import { Note, unfinished } from './unfinished';

/** A push to everybody around an order, about its new status. */
interface StatusCall {
  id: Id;
  status: Id;
}

/** A push to whoever brings the order from now on, and to the deliverer before, if there was one. */
export interface DelivererCall {
  id: Id;
  told: { before_worker_id: Id; delivery_type?: string };
}

type Call = (StatusCall | DelivererCall) & { tries?: number; triedAt?: number };

/** How often a push is asked for while the backend answers other requests, but not this one. */
const most = 3;
/** The last time comes this much later, as the pushes alone may fail for some seconds. */
const rest = 60_000;

/** What the backend has just said of the order. */
type Answer = Pick<Partial<Order>, 'status' | 'worker_id'>;

const keyOf = (call: Call) => `${call.id}:${'status' in call ? `status:${call.status}` : call.told.before_worker_id}`;

/** Whether the push would mislead by now: it is about an earlier status, or somebody would set out in vain. */
function isOutdated(call: Call, order: Answer): boolean {
  if ('status' in call) return !sameId(order.status, call.status);
  return hasEnded(order) && (!call.told.before_worker_id || !!order.worker_id);
}

/**
 * Asks the backend for the pushes about an order. Each is noted on the device until there is an answer: after a broken
 * line or a closed app, `finish` asks again.
 */
@Injectable({ providedIn: 'root' })
export class OrderCalls {
  private readonly orderService = inject(OrderService);

  private readonly calls = unfinished<Call>('deliverer_call');
  private readonly failed = new Subject<void>();
  /** Emits when the backend hasn't answered. */
  readonly left = this.failed.asObservable();

  /** Never rejects. */
  async send(call: Call, order?: Answer): Promise<void> {
    const sending = this.calls.begin(keyOf(call), (note) => this.ask(call, note, order));
    await sending.catch(() => this.failed.next());
  }

  finish(): Promise<void> {
    return this.calls.finish(async (call, note) => {
      if (call.tries === most - 1 && Date.now() - call.triedAt! < rest) throw new Error('The last try comes later.');
      const order = await firstValueFrom(this.orderService.getById(call.id, quietly())).catch(letDenialsPass);
      await this.ask(call, note, order);
    });
  }

  /**
   * Gives up when the backend refuses: this user has nothing to do with the order any more. Also after a few tries, as
   * each push may have gone out and only its answer is missing.
   */
  private async ask(call: Call, note: Note<Call>, order?: Answer): Promise<void> {
    const { tries = 0 } = call;
    await note.write({ ...call, tries: tries + 1, triedAt: Date.now() });
    const ask = () =>
      'status' in call
        ? this.orderService.changeStatusNotification(call)
        : this.orderService.updateDeliveryNotification(call, call.told);
    const isDue = tries < most && !(order && isOutdated(call, order));
    if (isDue) await firstValueFrom<unknown>(ask()).catch(letDenialsPass);
    await note.remove();
  }
}
