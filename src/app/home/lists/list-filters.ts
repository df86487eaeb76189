import { computed, signal } from '@angular/core';

import type { Choice } from './choice-list';
import { chipValues } from './open-filter-modals';
import type { FilterChip } from './shop-filter-etc-modal';

const usualSort = 'sort_num';

/** A filter of which one value counts. */
const oneOf = (title: string, isRate = false) => ({
  title,
  isRate,
  value: signal(''),
  options: signal<Choice[]>([]),
});

export type OneOf = ReturnType<typeof oneOf>;

/** How a list of shops, or of what they sell, is sorted and narrowed. */
export class ListFilters {
  readonly sortColumn = signal(usualSort);
  readonly sortLabel = computed(
    () => this.sortColumnOptions().find(({ value }) => value === this.sortColumn())?.label ?? this.sortColumn(),
  );
  readonly deliveryPrice = oneOf('배달비');
  readonly rate = oneOf('별점', true);
  readonly limitPrice = oneOf('최소주문금액');
  readonly single = [this.deliveryPrice, this.rate, this.limitPrice];
  readonly etcOptions = signal<FilterChip[]>([]);
  /** What is sent: options that are on from the start join with the first choice of one's own. */
  readonly etc = signal('');
  readonly isSet = computed(
    () =>
      this.sortColumn() !== usualSort ||
      this.single.some(({ value }) => value()) ||
      this.etcOptions().some(({ byDefault }) => byDefault),
  );

  readonly sortColumnOptions;

  constructor(usual: Choice[] = [{ value: usualSort, label: '기본순' }]) {
    this.sortColumnOptions = signal(usual);
  }

  choose(chips: FilterChip[]): void {
    this.etcOptions.set(chips);
    this.etc.set(chipValues(chips));
  }

  drop(value: string): void {
    this.choose(this.etcOptions().map((chip) => (chip.value === value ? { ...chip, byDefault: false } : chip)));
  }

  reset(): void {
    this.sortColumn.set(usualSort);
    this.single.forEach(({ value }) => value.set(''));
    this.choose(this.etcOptions().map((chip) => ({ ...chip, byDefault: false })));
  }
}
