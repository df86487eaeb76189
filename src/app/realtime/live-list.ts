import { signal } from '@angular/core';
import { Observable, Subscription } from 'rxjs';

import { Id } from '@/core/records/common';

export interface LiveListOptions<T> {
  /** Which of the arriving rows belong to the list. */
  keep: (row: T) => boolean;
  /** Remembers the list for the next start. */
  save: (rows: T[]) => Promise<unknown>;
  /** A listener has ended with an error. */
  failed?: (error: unknown) => void;
}

const calm = 3000;

/**
 * Remembers a list on the device. Writing a long one takes a slow phone longer than showing it, so what changes while
 * people talk is written once they pause.
 */
export class Memory<T> {
  private next?: ReturnType<typeof setTimeout>;

  constructor(private readonly save: (value: T) => Promise<unknown>) {}

  keep(value: T, atOnce = false): void {
    clearTimeout(this.next);
    const write = () => this.save(value).catch((error: unknown) => console.warn('remembering a live list', error));
    if (atOnce) void write();
    else this.next = setTimeout(() => void write(), calm);
  }

  /** Leaves out what isn't written yet: somebody else may be signed in by then. */
  forget(): void {
    clearTimeout(this.next);
  }
}

/**
 * A list that follows one or several nodes of the realtime database, highest id first.
 * What several nodes send is joined, one row for each id.
 */
export class LiveList<T extends { id?: Id }> {
  readonly rows = signal<T[]>([]);
  readonly loading = signal(false);

  private readonly held = new Map<Id, T[]>();
  private readonly memory: Memory<T[]>;
  private listeners = new Subscription();

  constructor(private readonly options: LiveListOptions<T>) {
    this.memory = new Memory(options.save);
  }

  /** Ends what was followed before and follows these nodes. */
  follow(nodes: readonly (readonly [Id, Observable<T[]>])[]): void {
    this.end();
    if (!nodes.length) {
      this.take([], true);
      return;
    }
    for (const [node, rows] of nodes) {
      this.listeners.add(
        rows.subscribe({
          next: (now) => {
            const isFirst = !this.held.has(node);
            this.held.set(node, now.filter(this.options.keep));
            this.take([...this.held.values()].flat(), isFirst);
          },
          error: (error: unknown) => {
            this.loading.set(false);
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
    this.loading.set(false);
  }

  private take(rows: T[], isFirst: boolean): void {
    const byId = new Map(rows.filter(({ id }) => id).map((row) => [String(row.id), row]));
    const sorted = [...byId.values()].sort((a, b) => Number(b.id) - Number(a.id));
    this.loading.set(false);
    this.rows.set(sorted);
    this.memory.keep(sorted, isFirst);
  }
}
