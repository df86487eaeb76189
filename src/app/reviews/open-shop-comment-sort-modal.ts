import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

import type { SortOption } from './records';

/** Resolves to the chosen order, or to nothing when it stays as it is. */
export async function openShopCommentSortModal(
  modals: ModalController,
  sortColumn: string,
  sortColumnOptions: SortOption[],
): Promise<string | undefined> {
  const modal = import('./shop-comment-sort-modal').then((code) => code.ShopCommentSortModal);
  const { data }: Closed<{ state: 'selected' | 'close'; sortColumn?: string }> = await openModal(
    modals,
    modal,
    { sortColumn, sortColumnOptions },
    sheet,
  );
  return data?.state === 'selected' ? data.sortColumn : undefined;
}
