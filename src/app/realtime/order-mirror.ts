import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { hasEnded, isJobOver, orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';

import { BackendState, assignment, statusFields } from './backend-state';
import { DeliveryOrderRealtimeService } from './delivery-order-realtime-service';
import { DeliveryRealtimeService } from './delivery-realtime-service';
import { DelivererCall, OrderCalls } from './order-calls';
import { OrderCopies } from './order-copies';
import { RealtimeDatabase, isRefusal } from './realtime-database';
import { RealtimeDeliveryOrder, RealtimeOrder } from './records';
import { Updates, copyFields } from './updates';
import { wholeDeliveryOrder, wholeOrder } from './whole-records';

/** How long a phone has to write its own change into the live copies; after that, others do it. */
export const patience = 5000;

/** Whether the deliverer, or the way of delivery, has changed. Fields that are left out count as unchanged. */
const isHandedOn = (live: RealtimeOrder, now: Partial<RealtimeOrder>) =>
  (['delivery_type', 'worker_id', 'delivery_room_id', 'agency_id', 'grab_price'] as const).some(
    (field) => now[field] !== undefined && String(now[field] ?? '') !== String(live[field] ?? ''),
  );

/** The call to the live order's deliverer, who is taken off, and to whoever brings it now. */
const handover = (live: RealtimeOrder, { order, job }: BackendState): DelivererCall => {
  // An agency that chooses among its own deliverers, or calls its job off, needn't be called itself.
  const isSameJob = [order.delivery_order_id, job?.id].some((id) => sameId(id, live.delivery_order_id));
  const told = { before_worker_id: live.worker_id!, ...(isSameJob && { delivery_type: 'shop' as const }) };
  return { id: order.id!, worker_id: order.worker_id, told };
};

export interface FollowOptions {
  /** The first message in the new deliverer's rooms. Without it nobody new gets the order. */
  text?: (order: Partial<RealtimeOrder>) => string;
  /** Also writes the status, which is otherwise left to the phone that changed it. */
  moves?: boolean;
  /** Whether this phone's choice still holds. If not, the phone that has chosen since writes its own. */
  isNewest?: (order: Partial<RealtimeOrder>) => boolean;
  /** A message about the change, for the same update. */
  say?: (live: RealtimeOrder | null, job?: RealtimeDeliveryOrder) => Promise<Updates>;
}

/** The backend's last word, and whether there was anything to change. */
export interface Followed extends BackendState {
  isNews: boolean;
  /** A deliverer was taken off, so they have been called, and whoever brings the order now. */
  isCalled: boolean;
}

/** The state of the live database. */
interface Shown {
  order: RealtimeOrder | null;
  /** Undefined when this user may not read it. */
  job?: RealtimeDeliveryOrder | null;
  /** The existing copies in people's lists, with their status. */
  lists: Map<string, Id>;
}

/**
 * Makes the live copies agree with the backend: writes all differences in one update, then compares again. So it
 * doesn't matter who does it, how often, or where a line breaks. Whoever takes a deliverer off by this also has them
 * called.
 */
@Injectable({ providedIn: 'root' })
export class OrderMirror {
  private readonly calls = inject(OrderCalls);
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly jobs = inject(DeliveryOrderRealtimeService);
  private readonly shares = inject(DeliveryRealtimeService);

  async follow(ask: () => Promise<BackendState>, options: FollowOptions = {}): Promise<Followed> {
    let call: DelivererCall | undefined;
    let isNoted = false;
    let isSaid = false;
    let refusals = 0;
    for (let tries = 0; tries < 10 && refusals < 4; tries++) {
      const state = await ask();
      const shown = await this.look(state);
      const former = shown.order?.worker_id;
      const isRelieved = !!former && !sameId(former, state.order.worker_id);
      // A deliverer who was taken off can't write their last status any more.
      const moves = options.moves || isRelieved || !!call;
      const isNewest = options.isNewest?.(state.order) ?? true;
      const changes = isNewest ? await this.changes(state, shown, { ...options, moves }) : {};
      if (!Object.keys(changes).length) {
        // Another phone has chosen before this one could write: it takes the deliverer off, and calls.
        const isOthers = !!call && !isNewest && sameId(former, call.told.before_worker_id);
        if (call) await (isOthers ? this.calls.forget(call) : this.calls.send(call, state.order, isNoted));
        return { ...state, isCalled: !!call && !isOthers, isNews: tries > 0 };
      }

      if (!call && isRelieved && `${this.copies.master(state.order)}/worker_id` in changes) {
        call = handover(shown.order!, state);
        // Before the update: once it is written, nobody can see any more who was taken off.
        isNoted = await this.calls.note(call);
      }
      // After two refusals without the message: the user may no longer be in that room.
      const words = isSaid || refusals > 1 ? {} : await options.say?.(shown.order, state.job);
      try {
        await this.database.update({ ...words, ...changes });
      } catch (error) {
        // Another phone was faster, or this update has arrived and only its answer was lost: compares again.
        if (!isRefusal(error)) throw error;
        refusals++;
        continue;
      }
      isSaid = true;
      const carriers = [shown.order?.worker_id, state.order.worker_id].flatMap((id) => (id ? [String(id)] : []));
      for (const id of new Set(carriers)) await this.copies.recount(state.order.shop_id!, id);
    }
    throw new Error('The live copies of an order never agree with the backend.');
  }

  /** Writes what another phone has changed, unless that does so within 5 seconds. */
  async followOthers(ask: () => Promise<BackendState>, text?: FollowOptions['text']): Promise<Followed> {
    await new Promise((resolve) => setTimeout(resolve, patience));
    return this.follow(ask, { moves: true, text });
  }

  private async look({ order, job }: BackendState): Promise<Shown> {
    const read = <T>(path: string) =>
      this.database.readValue<T>(path).catch(async (error: unknown) => {
        // Before the sign-in everybody is refused: then nothing is known to agree.
        if (isRefusal(error) && (await this.database.open()).isSignedIn()) return undefined;
        throw error;
      });
    const [live, liveJob] = await Promise.all([
      read<RealtimeOrder>(this.copies.master(order)),
      job && read<RealtimeDeliveryOrder>(this.jobs.master(job)),
    ]);
    const lists = [
      ...(live?.id ? [...this.copies.open(live), ...this.copies.workers({ ...live, ...order })] : []),
      ...(liveJob ? this.jobs.open(job!) : []),
    ];
    const there = await Promise.all(lists.map((copy) => read<Id>(`${copy}/status`)));
    return {
      order: live?.id ? wholeOrder(live) : null,
      job: liveJob && wholeDeliveryOrder(liveJob),
      lists: new Map(lists.flatMap((copy, i) => (there[i] == null ? [] : [[copy, there[i]] as const]))),
    };
  }

  private async changes({ order, job }: BackendState, shown: Shown, options: FollowOptions): Promise<Updates> {
    const update: Updates = {};
    if (shown.order) await this.orderChanges(order, shown.order, job, shown.lists, options, update);
    if (job && shown.job !== undefined) await this.jobChanges(job, shown.job, shown.lists, options, update);
    return update;
  }

  /**
   * Writes status and deliverer into the master copy and the lists of customer and shop, then into those of the
   * deliverers.
   */
  private async orderChanges(
    order: Partial<RealtimeOrder>,
    live: RealtimeOrder,
    job: RealtimeDeliveryOrder | undefined,
    lists: Shown['lists'],
    { text, moves = false }: FollowOptions,
    update: Updates,
  ): Promise<void> {
    const { master, customers, shops } = this.copies;
    const running = [customers(live), shops(live)].filter((copy) => lists.has(copy));
    // The phone that moved it on may have written only some of the copies.
    const shown = [live.status, ...running.map((copy) => lists.get(copy))];
    const isMoved = moves && shown.some((status) => !sameId(status, order.status));
    // A new deliverer is written only together with their room and copy, which needs `text`.
    const isGiven = isHandedOn(live, order) && (!!text || !order.worker_id || hasEnded(order));
    const fields = [...(isMoved ? statusFields : []), ...(isGiven ? assignment : [])];
    const said = fields.filter((field) => order[field] !== undefined);
    const now = { ...live, ...Object.fromEntries(said.map((field) => [field, order[field]])) };

    copyFields(master(live), now, fields, update);
    for (const copy of running) {
      if (hasEnded(now)) update[copy] = null;
      else copyFields(copy, now, fields, update);
    }
    if (isMoved && sameId(now.status, orderStatus.completed)) this.copies.addUserCompleteOrder(now, update);
    // An order that has ended gets no new deliverer.
    const words = text && !hasEnded(order) ? () => text(order) : undefined;
    await this.delivererChanges(live, now, job, lists, words, update);
  }

  /**
   * Takes the old deliverer off, adds the new one, or updates the status in the copy of the same one. Only `words` let
   * somebody new in.
   */
  private async delivererChanges(
    live: RealtimeOrder,
    now: RealtimeOrder,
    job: RealtimeDeliveryOrder | undefined,
    lists: Shown['lists'],
    words: (() => string) | undefined,
    update: Updates,
  ): Promise<void> {
    const isOver = hasEnded(now);
    const isOther = isHandedOn(live, now);
    const isListed = (order: RealtimeOrder) => !!order.worker_id && lists.has(this.copies.workers(order)[0]);
    const leaves = live.worker_id && (isOther || (isOver && isListed(live))) ? live : undefined;
    const isWanted = words && !isOver && (isOther || !isListed(now));
    const comes = isWanted && now.worker_id ? now : undefined;

    if (leaves) this.shares.leaveQuery(leaves, job, update);
    if (comes) await this.shares.joinQuery(comes, job, words!(), update);
    await this.shares.countQuery(leaves, comes, update);
    if (leaves || isOver || !isListed(live)) return;
    // A deliverer who was sent during a change of status may have the old one.
    const [theirs] = this.copies.workers(live);
    if (!sameId(lists.get(theirs), now.status)) copyFields(theirs, now, statusFields, update);
  }

  private async jobChanges(
    job: RealtimeDeliveryOrder,
    live: RealtimeDeliveryOrder | null,
    lists: Shown['lists'],
    { text }: FollowOptions,
    update: Updates,
  ): Promise<void> {
    const isOver = isJobOver(job);
    if (!live) {
      if (text && !isOver) await this.jobs.beginQuery(job, text(job.order ?? {}), update);
      return;
    }
    // The status alone isn't enough: a second deliverer may go on with the same one.
    const isSame = (['status', 'worker_id', 'updated_at'] as const).every(
      (field) => String(live[field] ?? '') === String(job[field] ?? ''),
    );
    const fields = isSame ? [] : (['status', 'worker_id', 'worker', 'updated_at', 'order'] as const);
    copyFields(this.jobs.master(job), job, fields, update);
    for (const copy of this.jobs.open(job).filter((one) => lists.has(one))) {
      if (isOver) update[copy] = null;
      else copyFields(copy, job, fields, update);
    }
  }
}
