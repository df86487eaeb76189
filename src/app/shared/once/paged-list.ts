import { DestroyRef, Signal, WritableSignal, computed, inject, signal } from '@angular/core';
import { Observable, concatMap, first, from, lastValueFrom, tap, toArray } from 'rxjs';

import { Id, Paged } from '@/core/records/common';

import { Newest } from './newest';
import { pageTop } from './page-top';

export interface PagedListOptions<T> {
  /** What tells rows apart, so that one that moved to the next page meanwhile shows once; their `id` by default. */
  key?: (row: T) => Id | null | undefined;
  /** The list is what its page is about: for another filter or another place the page scrolls to its top. */
  fillsPage?: boolean;
}

export interface PagedList<T> {
  readonly rows: WritableSignal<T[]>;
  readonly total: WritableSignal<number>;
  readonly loading: Signal<boolean>;
  readonly failed: Signal<boolean>;
  /** What the backend said about the failure. */
  readonly error: Signal<string>;
  /** Nothing to show yet: time for a skeleton. */
  readonly waiting: Signal<boolean>;
  /** The answer is: there are none. */
  readonly empty: Signal<boolean>;
  /** All rows are here. */
  readonly ended: Signal<boolean>;
  /** How many rows there were after each page. */
  readonly pageEnds: Signal<number[]>;
  /** Asks for the first page; the old rows stay until it is there. */
  refresh(event?: Event): Promise<void>;
  /** Asks again for all pages that are here; the old rows stay until then, and people keep their place. */
  reread(): Promise<void>;
  /** Like `refresh`, but the old rows go at once: for another filter or address. */
  restart(event?: Event): Promise<void>;
  /** Asks for the following page, or again for the one that failed. */
  next(event?: Event): Promise<void>;
  /** Takes rows out that were deleted in the backend, and lets the next page close the gap. */
  remove(isGone: (row: T) => boolean): void;
}

/**
 * A list that the backend answers page by page. Call it where a component is built.
 *
 *   readonly reviews = pagedList((page) => this.shops.getComments(this.shopId(), { page }));
 *   ngOnInit() { void this.reviews.refresh(); }
 *
 *   <ion-refresher (ionRefresh)="reviews.refresh($event)"> …
 *   <app-list-state [list]="reviews" skeleton="review" />
 *   @for (review of reviews.rows(); track review.id) { … }
 *   <app-more-rows [list]="reviews" />
 *
 * The promises resolve when the request has ended, failed or not, and so does the pull control.
 */
export function pagedList<T>(
  request: (page: number) => Observable<Paged<T>>,
  { key = (row) => (row as { id?: Id } | null)?.id, fillsPage }: PagedListOptions<T> = {},
): PagedList<T> {
  const rows = signal<T[]>([]);
  const total = signal(0);
  const answered = signal(false);
  const ended = signal(false);
  const pageEnds = signal<number[]>([]);
  const error = signal<string | undefined>(undefined);
  const newest = new Newest();
  const toTop = fillsPage ? pageTop() : undefined;
  inject(DestroyRef).onDestroy(() => newest.cancel());

  let page = 0;
  let pageSize = 1;
  let removed = 0;
  let running: Promise<unknown> = Promise.resolve();

  const take = (asked: number, answers: Paged<T>[]) => {
    let known = asked === 1 ? [] : rows();
    const ends = pageEnds().slice(0, asked - 1);
    for (const { data } of answers) {
      known = merge(known, data, key);
      ends.push(known.length);
    }
    const last = answers[answers.length - 1];
    if (asked === 1) pageSize = answers[0].data.length || 1;
    rows.set(known);
    pageEnds.set(ends);
    total.set(last.total ?? known.length);
    ended.set(!last.data.length || known.length >= (last.total ?? Infinity));
    answered.set(true);
    page = ends.length;
    removed = 0;
  };

  const load = (asked: number, count = 1) => {
    error.set(undefined);
    const pages = Array.from({ length: count }, (_, i) => asked + i);
    const answers = from(pages).pipe(
      concatMap((one) => request(one).pipe(first())),
      toArray(),
      // An answer without rows is a failure like any other.
      tap((all) => take(asked, all)),
      tap({ error: (reason: unknown) => error.set(typeof reason === 'string' ? reason : '') }),
    );
    running = lastValueFrom(newest.run(answers), { defaultValue: undefined }).catch(() => undefined);
    return running;
  };

  return {
    rows,
    total,
    ended: ended.asReadonly(),
    pageEnds: pageEnds.asReadonly(),
    loading: newest.loading,
    failed: computed(() => error() !== undefined),
    error: computed(() => error() ?? ''),
    waiting: computed(() => !answered() && error() === undefined),
    empty: computed(() => answered() && !rows().length && error() === undefined),

    refresh: (event) => release(event, load(1)),

    reread: () => release(undefined, load(1, page || 1)),

    restart: (event) => {
      void toTop?.();
      rows.set([]);
      answered.set(false);
      ended.set(false);
      page = removed = 0;
      return release(event, load(1));
    },

    next: (event) => {
      // Removed rows have pulled others up onto the last page: loads that one again first.
      const following = Math.max(1, page + 1 - Math.ceil(removed / pageSize));
      return release(event, newest.loading() || ended() ? running : load(following));
    },

    remove: (isGone) => {
      const left = rows().filter((row) => !isGone(row));
      const gone = rows().length - left.length;
      removed += gone;
      total.update((count) => count - gone);
      rows.set(left);
      // Without any rows nobody could scroll on to the others.
      if (!gone || left.length || ended()) return;
      answered.set(false);
      void load(1);
    },
  };
}

async function release(event: Event | undefined, work: Promise<unknown>): Promise<void> {
  const control = event?.target as { complete?: () => unknown } | null | undefined;
  await work;
  await control?.complete?.();
}

function merge<T>(known: T[], more: T[], key: (row: T) => Id | null | undefined): T[] {
  const merged = [...known];
  const places = new Map(known.map((row, place) => [String(key(row) ?? ''), place]));
  for (const row of more) {
    const place = places.get(String(key(row) ?? ''));
    if (place === undefined || key(row) == null) merged.push(row);
    else merged[place] = row;
  }
  return merged;
}
