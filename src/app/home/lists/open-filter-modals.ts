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
  const modal = import('./shop-sort-modal').then((code) => code.ShopSortModal);
  const { data } = await openModal<unknown, Selected>(modals, modal, { sortColumn, sortColumnOptions }, sheet);
  return data?.state === 'selected' ? data.sortColumn || 'sort_num' : undefined;
}

export async function chooseFilter(
  modals: ModalController,
  title: string,
  filterValue: string,
  filterOptions: readonly Choice[],
): Promise<string | undefined> {
  const modal = import('./shop-filter-option-modal').then((code) => code.ShopFilterOptionModal);
  const input = { title, filterValue, filterOptions };
  const { data } = await openModal<unknown, Selected>(modals, modal, input, sheet);
  return data?.state === 'selected' ? (data.filterValue ?? '') : undefined;
}

export async function chooseChips(
  modals: ModalController,
  title: string,
  shopFilterEtcOptions: readonly FilterChip[],
  isFss: boolean,
): Promise<FilterChip[] | undefined> {
  const modal = import('./shop-filter-etc-modal').then((code) => code.ShopFilterEtcModal);
  const input = { title, shopFilterEtcOptions, isFss };
  const { data } = await openModal<unknown, Selected>(modals, modal, input, sheet);
  return data?.state === 'selected' ? data.shopFilterEtcOptions : undefined;
}

/** The values of the chips that are on, as the backend takes them. */
export const chipValues = (chips: readonly FilterChip[]) =>
  chips
    .filter(({ byDefault }) => byDefault)
    .map(({ value }) => value)
    .join(',');
