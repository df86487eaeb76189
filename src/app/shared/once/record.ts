import { ErrorHandler, Signal, computed, inject } from '@angular/core';
import { Observable, defer, map, tap } from 'rxjs';

import { PagedList, pagedList } from './paged-list';

/** For `app-list-state` it is a list of one. */
export interface LoadedRecord<T> extends Omit<PagedList<T>, 'total' | 'ended' | 'next' | 'remove'> {
  /** As the backend last told it. */
  readonly value: Signal<T | undefined>;
  /** Puts in its place what another request answered. */
  set(value: T): void;
}

/**
 * One record of the backend, as `pagedList` is for many. Call it where a component is built.
 *
 *   protected readonly notice = record(() => this.notices.getById(this.id));
 *   constructor() { void this.notice.refresh(); }
 *
 *   <app-list-state [list]="notice" skeleton="shop-description" />
 *   @if (notice.value(); as notice) { … }
 *
 * What is shown stays when a `refresh` fails. An answer without a record is an empty one.
 */
export function record<T>(request: () => Observable<T | null | undefined>): LoadedRecord<T> {
  const errors = inject(ErrorHandler);
  const answer = defer(request).pipe(
    // What the backend refuses is a text; anything else is a fault of the app's own.
    tap({ error: (reason: unknown) => typeof reason !== 'string' && errors.handleError(reason) }),
    map((one) => ({ data: one == null ? [] : [one], total: 1 })),
  );
  const list = pagedList<T>(() => answer);
  return { ...list, value: computed(() => list.rows().at(0)), set: (value) => list.rows.set([value]) };
}
