import { ModalController } from '@/core/overlays/modal-controller';
import { openModal, sheet } from '@/shared/once/open-modal';

import type { Choice } from './choice-list';
import type { FilterChip } from './shop-filter-etc-modal';

interface Selected {
  state: 'selected' | 'close';
  sortColumn?: string;
  filterValue?: string;
  shopFilterEtcOptions?: FilterChip[];
}

/** Each answers the new choice, or undefined when nothing was chosen. */
export async function chooseSort(
  modals: ModalController,
  sortColumn: string,
  sortColumnOptions: readonly Choice[],
): Promise<string | undefined> {
  const { ShopSortModal } = await import('./shop-sort-modal');
  const { data } = await openModal<unknown, Selected>(modals, ShopSortModal, { sortColumn, sortColumnOptions }, sheet);
  return data?.state === 'selected' ? data.sortColumn || 'sort_num' : undefined;
}

export async function chooseFilter(
  modals: ModalController,
  title: string,
  filterValue: string,
  filterOptions: readonly Choice[],
): Promise<string | undefined> {
  const { ShopFilterOptionModal } = await import('./shop-filter-option-modal');
  const input = { title, filterValue, filterOptions };
  const { data } = await openModal<unknown, Selected>(modals, ShopFilterOptionModal, input, sheet);
  return data?.state === 'selected' ? (data.filterValue ?? '') : undefined;
}

export async function chooseChips(
  modals: ModalController,
  title: string,
  shopFilterEtcOptions: readonly FilterChip[],
  isFss: boolean,
): Promise<FilterChip[] | undefined> {
  const { ShopFilterEtcModal } = await import('./shop-filter-etc-modal');
  const input = { title, shopFilterEtcOptions, isFss };
  const { data } = await openModal<unknown, Selected>(modals, ShopFilterEtcModal, input, sheet);
  return data?.state === 'selected' ? data.shopFilterEtcOptions : undefined;
}

/** The values of the chips that are on, as the backend takes them. */
export const chipValues = (chips: readonly FilterChip[]) =>
  chips
    .filter(({ byDefault }) => byDefault)
    .map(({ value }) => value)
    .join(',');
