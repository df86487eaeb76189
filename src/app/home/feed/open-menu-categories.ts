import { ModalController } from '@/core/overlays/modal-controller';
import type { Choice } from '@/home/lists/choice-list';
import { openModal, sheet } from '@/shared/once/open-modal';

/** Answers the chosen category's id, or undefined when nothing was chosen. */
export async function chooseMenuCategory(
  modals: ModalController,
  title: string,
  options: readonly Choice[],
): Promise<string | undefined> {
  const modal = import('./menu-categories-modal').then((code) => code.MenuCategoriesModal);
  const { data } = await openModal<unknown, { state: 'selected' | 'close'; menuCategoryId?: string }>(
    modals,
    modal,
    { title, options },
    sheet,
  );
  return data?.state === 'selected' ? data.menuCategoryId : undefined;
}
