import { computed, signal } from '@angular/core';

import type { EmptyState } from '@/shared/lists/empty';

import type { Choice } from './choice-list';
import { chipValues } from './open-filter-modals';
import type { FilterChip } from './shop-filter-etc-modal';

const usualSort = 'sort_num';

/** Shown when the filters leave nothing; the button resets them. */
export const noMatch: EmptyState = {
  title: '조건에 맞는 결과가 없어요',
  button_text: '초기화',
  button_event: 'add_comment',
};

/** A filter of which one value counts. */
const oneOf = (title: string, isRate = false) => ({
  title,
  isRate,
  value: signal(''),
  options: signal<Choice[]>([]),
});

export type OneOf = ReturnType<typeof oneOf>;

/** How a list is sorted, and narrowed by chips that are each on or off. */
export class ChipFilters {
  readonly sortColumn = signal(usualSort);
  readonly sortColumnOptions;
  readonly sortLabel = computed(
    () => this.sortColumnOptions().find(({ value }) => value === this.sortColumn())?.label ?? this.sortColumn(),
  );
  readonly single: readonly OneOf[] = [];
  readonly etcOptions = signal<FilterChip[]>([]);
  /** The values to send. Options that are on from the start are only sent after the first change. */
  readonly etc = signal('');
  readonly isNarrowed = computed(
    () => this.single.some(({ value }) => value()) || this.etcOptions().some(({ byDefault }) => byDefault),
  );
  readonly isSet = computed(() => this.sortColumn() !== usualSort || this.isNarrowed());

  constructor(usual: Choice[]) {
    this.sortColumnOptions = signal(usual);
  }

  /** Takes the backend's chips. What has been chosen stays on: it is still sent, and must show. */
  offer(chips: FilterChip[]): void {
    if (!this.etc()) return this.etcOptions.set(chips);
    const chosen = this.etcOptions().filter(({ byDefault }) => byDefault);
    const isIn = (list: FilterChip[], { value }: FilterChip) => list.some((chip) => chip.value === value);
    const known = chips.map((chip) => ({ ...chip, byDefault: isIn(chosen, chip) }));
    this.etcOptions.set([...known, ...chosen.filter((chip) => !isIn(chips, chip))]);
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

/** Also narrows a list by delivery fee, rating and least order. */
export class ListFilters extends ChipFilters {
  readonly deliveryPrice = oneOf('배달비');
  readonly rate = oneOf('별점', true);
  readonly limitPrice = oneOf('최소주문금액');
  override readonly single = [this.deliveryPrice, this.rate, this.limitPrice];

  constructor(usual: Choice[] = [{ value: usualSort, label: '기본순' }]) {
    super(usual);
  }
}
