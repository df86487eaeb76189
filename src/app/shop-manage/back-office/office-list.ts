import { Signal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable } from 'rxjs';

import { Id, Paged } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { isWritten } from '@/shared/once/is-written';
import { PagedList, pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { Searched } from '@/shared/page/office-header';

import { CodeGroups, codeGroups } from './code-groups';

export interface OfficeQuery {
  page: string;
  search_text: string;
}

export interface OfficeOptions<T> {
  /** The backend's option lists from which the cards take their labels. */
  groups?: string[];
  searchText?: string;
  /** Changes of the listed records that other pages have made. */
  added?: Observable<T>;
  updated?: Observable<T>;
  deleted?: Observable<T>;
}

export interface OfficeList<T> extends PagedList<T>, Searched {
  readonly groups: Signal<CodeGroups>;
  /** Searches for a text that wasn't typed here. */
  find(text: string): void;
  pull(event: Event): Promise<void>;
}

/**
 * The records of a back-office page: found by a text, kept up to date by the pages that change them.
 * It loads by itself. Call it where the page is built:
 *
 *   readonly list = officeList((query) => this.requests.getAllMass(query), { groups: ['default-status'] });
 *
 *   <ion-header appOffice="충전요청내역" [search]="list" />
 *   <ion-content [appOfficeList]="list"><ng-template let-request> … </ng-template></ion-content>
 */
export function officeList<T extends { id?: Id; shop?: unknown }>(
  request: (query: OfficeQuery) => Observable<Paged<T>>,
  { groups = [], searchText: start = '', added, updated, deleted }: OfficeOptions<T> = {},
): OfficeList<T> {
  const searchText = signal(start);
  // Later pages belong to what was searched for, not to what is being typed.
  let searched = start;
  const list = pagedList((page) => request({ page: String(page), search_text: searched }), { fillsPage: true });
  const pull = pullToRefresh((event) => list.refresh(event));
  const options = codeGroups(groups);
  const find = (text: string) => {
    searchText.set(text);
    searched = text;
    void list.restart();
  };

  added?.pipe(takeUntilDestroyed()).subscribe((record) => list.rows.update((rows) => [record, ...rows]));
  // An answer may lack the shop, which only lists join to a record. Whatever else it lacks is empty or off now.
  const changed = (record: T) => (row: T) => (sameId(row.id, record.id) ? { shop: row.shop, ...record } : row);
  updated?.pipe(takeUntilDestroyed()).subscribe((record) => list.rows.update((rows) => rows.map(changed(record))));
  deleted?.pipe(takeUntilDestroyed()).subscribe(({ id }) => list.remove((row) => sameId(row.id, id)));
  void list.refresh();

  return {
    ...list,
    searchText,
    groups: options,
    find,
    pull,
    search: (event) => {
      if (!isWritten(event)) return;
      (event.target as HTMLElement).blur();
      find(searchText());
    },
  };
}
