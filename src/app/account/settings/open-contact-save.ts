import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal } from '@/shared/once/open-modal';

export function openContactSave(modals: ModalController): Promise<Closed<{ state: 'add' | 'close' }>> {
  const modal = import('./contact-save-modal').then((code) => code.ContactSaveModal);
  return openModal(modals, modal, {}, { backdropDismiss: false });
}
