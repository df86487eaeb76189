import { Signal, WritableSignal, computed, inject, signal } from '@angular/core';
import { Observable, tap } from 'rxjs';

import { Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { BrowserService } from '@/shared/lists/browser-service';
import { PagedList, pagedList } from '@/shared/once/paged-list';

/** A page of products with how many of them go on a line. */
export type GridPage = Paged<Product> & { row_count?: number };

export interface GridList extends PagedList<Product> {
  /** As many side by side as the backend found room for. */
  readonly rowCount: WritableSignal<number>;
  /** The products of each line. Every page of the backend begins a new one. */
  readonly lines: Signal<Product[][]>;
}

/**
 * A paged list of products that `<app-product-grid>` shows. Call it where a component is built. Lists that
 * take turns on one screen may share their row count.
 */
export function gridList(
  request: (page: number) => Observable<GridPage>,
  rowCount: WritableSignal<number> = signal(2),
): GridList {
  const screen = inject(BrowserService);
  const list = pagedList<Product>((page) =>
    request(page).pipe(tap(({ row_count }: GridPage) => rowCount.set(row_count || 2))),
  );
  const lines = computed(() =>
    list.pageEnds().flatMap((end, i, ends) => screen.chunkItems(list.rows().slice(ends[i - 1] ?? 0, end), rowCount())),
  );
  return { ...list, rowCount, lines };
}
