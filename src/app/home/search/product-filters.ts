import { computed, signal } from '@angular/core';

import { ChipFilters } from '@/home/lists/list-filters';
import { SearchFilterOptions } from '@/search/search-service';

/** How the dishes or the goods that were found are sorted and narrowed. */
export class ProductFilters extends ChipFilters {
  readonly filterIsOrder = signal(false);
  override readonly isNarrowed = computed(
    () => this.filterIsOrder() || this.etcOptions().some(({ byDefault }) => byDefault),
  );

  constructor() {
    super([{ value: 'sort_num', label: '정확도 순' }]);
  }

  params = () => ({
    filter_is_order: String(this.filterIsOrder()),
    sort_column: this.sortColumn(),
    product_filter_etc: this.etc(),
  });

  take({ product_filter_etc_options, sort_column_options }: SearchFilterOptions): void {
    this.offer(product_filter_etc_options ?? []);
    if (sort_column_options?.length) this.sortColumnOptions.set(sort_column_options);
  }

  override reset(): void {
    super.reset();
    this.filterIsOrder.set(false);
  }
}
