import { computed, signal } from '@angular/core';
import { Observable, Subscription, filter, fromEvent, of, race, take, timer } from 'rxjs';

import { Id } from '@/core/records/common';

export interface LiveListOptions<T> {
  /** Which of the arriving rows belong to the list. */
  keep: (row: T) => boolean;
  /** Remembers the list for the next start. */
  save: (rows: T[]) => Promise<unknown>;
  /** A listener has ended with an error. */
  failed?: (error: unknown) => void;
}

/**
 * How many open orders or questions of a shop, customer, deliverer or agency arrive: more than anybody has, with all that
 * is booked for the coming weeks. Of what is beyond, the oldest would be seen by nobody.
 */
export const mostOpen = 500;

const aWhile = 60_000;

/**
 * Remembers a list on the device. Writing a long one stops a slow phone for a moment, so what changes while the app is
 * in use is written when it goes to the back, or after a while.
 */
export class Memory<T> {
  private left = new Subscription();

  constructor(private readonly save: (value: T) => Promise<unknown>) {}

  keep(value: T, atOnce = false): void {
    this.forget();
    const hidden = fromEvent(document, 'visibilitychange').pipe(filter(() => document.hidden));
    this.left = race(atOnce ? of(0) : timer(aWhile), hidden)
      .pipe(take(1))
      .subscribe(() => {
        this.save(value).catch((error: unknown) => console.warn('remembering a live list', error));
      });
  }

  /** Drops what isn't written yet: somebody else may be signed in by then. */
  forget(): void {
    this.left.unsubscribe();
  }
}

/**
 * A list that follows one or several nodes of the realtime database, highest id first.
 * What several nodes send is joined, one row for each id.
 */
export class LiveList<T extends { id?: Id }> {
  readonly rows = signal<T[]>([]);
  /** How many nodes haven't sent anything yet; `Infinity` while the nodes aren't known. */
  private readonly missing = signal(0);
  private readonly isComplete = computed(() => !this.missing());
  private readonly isRefused = signal(false);
  readonly loading = computed(() => !this.isComplete() && !this.isRefused());

  private readonly held = new Map<Id, T[]>();
  private readonly memory: Memory<T[]>;
  private listeners = new Subscription();

  constructor(private readonly options: LiveListOptions<T>) {
    this.memory = new Memory(options.save);
  }

  /** The nodes are being asked for: the list goes on with the old ones, but isn't complete. */
  wait(): void {
    this.missing.set(Infinity);
    this.isRefused.set(false);
  }

  /** The nodes can't be found out: the rows stay, but may not be all. */
  refuse(): void {
    this.isRefused.set(true);
  }

  /** Ends what was followed before and follows these nodes. */
  follow(nodes: readonly (readonly [Id, Observable<T[]>])[]): void {
    this.end();
    this.missing.set(nodes.length);
    this.isRefused.set(false);
    if (!nodes.length) {
      this.take([], true);
      return;
    }
    for (const [node, rows] of nodes) {
      this.listeners.add(
        rows.subscribe({
          next: (now) => {
            const isNew = !this.held.has(node);
            if (isNew) this.missing.update((count) => count - 1);
            this.held.set(node, now.filter(this.options.keep));
            this.take([...this.held.values()].flat(), isNew && this.isComplete());
          },
          error: (error: unknown) => {
            if (!this.held.has(node)) this.missing.update((count) => count - 1);
            this.options.failed?.(error);
          },
        }),
      );
    }
  }

  /** Shows what an earlier run remembered, until the listeners deliver. */
  show(rows: T[] | null | undefined): void {
    this.rows.set(Array.isArray(rows) ? rows : []);
  }

  end(): void {
    this.listeners.unsubscribe();
    this.listeners = new Subscription();
    this.held.clear();
    this.memory.forget();
  }

  clear(): void {
    this.end();
    this.rows.set([]);
    this.missing.set(0);
  }

  private take(rows: T[], isComplete: boolean): void {
    const byId = new Map(rows.filter(({ id }) => id).map((row) => [String(row.id), row]));
    const sorted = [...byId.values()].sort((a, b) => Number(b.id) - Number(a.id));
    this.rows.set(sorted);
    this.memory.keep(sorted, isComplete);
  }
}
