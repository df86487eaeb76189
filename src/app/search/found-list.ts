import { Signal, signal } from '@angular/core';
import { Observable, defer, tap } from 'rxjs';

import { Paged } from '@/core/records/common';
import { Newest } from '@/shared/once/newest';
import { PagedList, pagedList } from '@/shared/once/paged-list';

export interface Found {
  /** The text for which the rows were found. */
  readonly text: Signal<string>;
  /** True once the latest search has its rows, until `forget` is called for another one. */
  readonly isLoaded: Signal<boolean>;
  /** The first page is on its way. */
  readonly searching: Signal<boolean>;
  forget(): void;
  /** Resolves when it has ended, failed or not; the old rows stay until then. */
  search(text: string): Promise<void>;
}

export type FoundList<T> = PagedList<T> & Found;

type Pages<T> = (page: string) => Observable<Paged<T>>;

/**
 * A paged list of what a text finds. `ask` is called once for each search: its further pages go on with the
 * same text, place and filters, whatever was typed or chosen meanwhile. Call it where a component is built.
 *
 *   readonly shops = foundList((search_text) => (page) => this.searchService.shops({ search_text, page }));
 *
 * `create` makes another kind of list than `pagedList`.
 */
export function foundList<T, List extends PagedList<T> = PagedList<T>>(
  ask: (text: string) => Pages<T>,
  create: (request: (page: number) => Observable<Paged<T>>) => List = pagedList as never,
): List & Found {
  const text = signal('');
  const isLoaded = signal(false);
  const first = new Newest();
  let asked: Pages<T>;
  let shown: Pages<T>;

  const list = create((page) => (page === 1 ? asked : shown)(String(page)));

  return {
    ...list,
    text,
    isLoaded,
    searching: first.loading,
    forget: () => isLoaded.set(false),
    search: (wanted) => {
      const pages = ask(wanted);
      const take = ({ data }: Paged<T>) => {
        // An answer without rows is a failure, after which the same may be searched again.
        if (!data) return;
        shown = pages;
        text.set(wanted);
        isLoaded.set(true);
      };
      asked = (page) => pages(page).pipe(tap(take));
      return new Promise((resolve) => first.run(defer(() => list.refresh())).subscribe({ complete: resolve }));
    },
  };
}
