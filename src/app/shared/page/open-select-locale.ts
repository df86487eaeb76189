import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

import type { LocaleChoice } from './select-locale-modal';

export async function openSelectLocale(modals: ModalController): Promise<Closed<LocaleChoice>> {
  const { SelectLocaleModal } = await import('./select-locale-modal');
  return openModal(modals, SelectLocaleModal, {}, sheet);
}
