import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { hasEnded, isJobOver, orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';

import { DeliveryOrderRealtimeService } from './delivery-order-realtime-service';
import { DeliveryRealtimeService } from './delivery-realtime-service';
import { OrderCopies } from './order-copies';
import { RealtimeDatabase, isRefusal } from './realtime-database';
import { RealtimeDeliveryOrder, RealtimeOrder } from './records';
import { Updates, copyFields } from './updates';
import { wholeDeliveryOrder, wholeOrder } from './whole-records';

export const statusFields = [
  'status',
  'reply_time',
  'delivery_time',
  'delivery_start_timestamp',
  'updated_at',
] as const;

/**
 * Who brings it, and how. The time of the last change isn't among them: from it the time of arrival is reckoned, which
 * stays the same whoever is sent.
 */
export const assignment = [
  'delivery_type',
  'worker_id',
  'worker',
  'delivery_room_id',
  'agency_id',
  'grab_price',
  'delivery_order_id',
] as const;

/** Whoever has moved something on has so long to tell everybody; after that they were cut off. */
export const patience = 5000;

/** Whether somebody else brings it now, or in another way. What isn't said stays as it is. */
const isHandedOn = (live: RealtimeOrder, now: Partial<RealtimeOrder>) =>
  (['delivery_type', 'worker_id', 'delivery_room_id', 'agency_id', 'grab_price'] as const).some(
    (field) => now[field] !== undefined && String(now[field] ?? '') !== String(live[field] ?? ''),
  );

/** What the backend says of an order, and of the agency's job for it. What it leaves out stays as it is. */
export interface BackendState {
  order: Partial<RealtimeOrder>;
  job?: RealtimeDeliveryOrder;
}

export interface FollowOptions {
  /** With it the rooms and copies of whoever brings the order now begin. */
  text?: (order: Partial<RealtimeOrder>) => string;
  /** The order comes to its status, too. Otherwise whoever took it there tells that. */
  moves?: boolean;
  /** What is said of the change in a room, for the same update. */
  say?: (live: RealtimeOrder | null, job?: RealtimeDeliveryOrder) => Promise<Updates>;
}

/** The backend's last word, who brought the order before, and whether there was anything to change. */
export interface Followed extends BackendState {
  before?: Id | null;
  isNews: boolean;
}

/** What lies in the live database. */
interface Shown {
  order: RealtimeOrder | null;
  /** Undefined for whoever has no part in it, or no longer. */
  job?: RealtimeDeliveryOrder | null;
  /** The status in each copy of somebody's list that is there. */
  lists: Map<string, Id>;
}

/**
 * Brings the live copies to where the backend has an order: what differs is written in one update, whole or not at all,
 * and then both are looked at again. So it doesn't matter who does it, how often, or where a line breaks.
 */
@Injectable({ providedIn: 'root' })
export class OrderMirror {
  private readonly copies = inject(OrderCopies);
  private readonly database = inject(RealtimeDatabase);
  private readonly jobs = inject(DeliveryOrderRealtimeService);
  private readonly shares = inject(DeliveryRealtimeService);

  async follow(ask: () => Promise<BackendState>, options: FollowOptions = {}): Promise<Followed> {
    let before: Id | null | undefined;
    let isSaid = false;
    let refusals = 0;
    for (let tries = 0; tries < 10 && refusals < 4; tries++) {
      const state = await ask();
      const shown = await this.look(state);
      const had = before ?? shown.order?.worker_id;
      // Whoever is relieved can't tell any more how far they have taken it.
      const isRelieved = !!had && !sameId(had, state.order.worker_id);
      const changes = await this.changes(state, shown, { ...options, moves: options.moves || isRelieved });
      if (!Object.keys(changes).length) return { ...state, before, isNews: tries > 0 };

      // Told once more, it is with the next one already.
      const isShown = `${this.copies.master(state.order)}/worker_id` in changes;
      if (isShown && shown.order && isHandedOn(shown.order, { worker_id: state.order.worker_id }))
        before ??= shown.order.worker_id;
      // Whoever is out of the room has no say there, and the rest goes on.
      const words = isSaid || refusals > 1 ? {} : await options.say?.(shown.order, state.job);
      try {
        await this.database.update({ ...words, ...changes });
      } catch (error) {
        // Somebody was faster; or this very update has arrived, although its answer hasn't.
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

  /** Tells what others have moved on, unless they do. */
  async followOthers(ask: () => Promise<BackendState>, text?: FollowOptions['text']): Promise<Followed> {
    await new Promise((resolve) => setTimeout(resolve, patience));
    return this.follow(ask, { moves: true, text });
  }

  private async look({ order, job }: BackendState): Promise<Shown> {
    const read = <T>(path: string) =>
      this.database.readValue<T>(path).catch((error: unknown) => {
        if (isRefusal(error)) return undefined;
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

  /** Brings status and bringer to the master copy and to the lists of customer and shop; then to the deliverers. */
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
    // Whoever moved it on may have been cut off after the first of its copies.
    const shown = [live.status, ...running.map((copy) => lists.get(copy))];
    const isMoved = moves && shown.some((status) => !sameId(status, order.status));
    // Whoever brings it now is named together with their room and copy, by whoever has words for them.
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
    // An end that isn't told yet takes nobody on.
    const words = text && !hasEnded(order) ? () => text(order) : undefined;
    await this.delivererChanges(live, now, job, lists, words, update);
  }

  /** One deliverer leaves, another comes, or the same one sees how far it is. Only whoever has words for them takes one on. */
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
    // Whoever was sent while it moved on got it as it was.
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
    // A second deliverer takes up what is under way already.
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
