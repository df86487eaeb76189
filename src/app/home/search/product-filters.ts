import { computed, signal } from '@angular/core';

import { Choice } from '@/home/lists/choice-list';
import { chipValues } from '@/home/lists/open-filter-modals';
import { FilterChip } from '@/home/lists/shop-filter-etc-modal';
import { SearchFilterOptions } from '@/search/search-service';

const usualSort = 'sort_num';

/** How the dishes or the goods that were found are sorted and narrowed. */
export class ProductFilters {
  readonly sortColumn = signal(usualSort);
  readonly sortColumnOptions = signal<Choice[]>([{ value: usualSort, label: '정확도 순' }]);
  readonly sortLabel = computed(
    () => this.sortColumnOptions().find(({ value }) => value === this.sortColumn())?.label ?? this.sortColumn(),
  );
  readonly filterIsOrder = signal(false);
  readonly filterEtcOptions = signal<FilterChip[]>([]);
  /** What is sent: options that the backend turned on wait for the first choice of one's own. */
  readonly filterEtc = signal('');
  readonly isSortFilter = computed(
    () =>
      this.sortColumn() !== usualSort ||
      this.filterIsOrder() ||
      this.filterEtcOptions().some(({ byDefault }) => byDefault),
  );

  params = () => ({
    filter_is_order: String(this.filterIsOrder()),
    sort_column: this.sortColumn(),
    product_filter_etc: this.filterEtc(),
  });

  take({ product_filter_etc_options, sort_column_options }: SearchFilterOptions): void {
    this.filterEtcOptions.set(product_filter_etc_options ?? []);
    if (sort_column_options?.length) this.sortColumnOptions.set(sort_column_options);
  }

  choose(chips: FilterChip[]): void {
    this.filterEtcOptions.set(chips);
    this.filterEtc.set(chipValues(chips));
  }

  drop(value: string): void {
    this.choose(this.filterEtcOptions().map((chip) => (chip.value === value ? { ...chip, byDefault: false } : chip)));
  }

  reset(): void {
    this.sortColumn.set(usualSort);
    this.filterIsOrder.set(false);
    this.choose(this.filterEtcOptions().map((chip) => ({ ...chip, byDefault: false })));
  }
}
