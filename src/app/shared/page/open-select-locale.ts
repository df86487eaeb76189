import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

import type { LocaleChoice } from './select-locale-modal';

export function openSelectLocale(modals: ModalController): Promise<Closed<LocaleChoice>> {
  const modal = import('./select-locale-modal').then((code) => code.SelectLocaleModal);
  return openModal(modals, modal, {}, sheet);
}
