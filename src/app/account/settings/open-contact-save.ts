import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal } from '@/shared/once/open-modal';

export async function openContactSave(modals: ModalController): Promise<Closed<{ state: 'add' | 'close' }>> {
  const [{ ContactSaveModal }, { Contact }] = await Promise.all([
    import('./contact-save-modal'),
    import('./contact-service'),
  ]);
  return openModal(modals, ContactSaveModal, { contact: new Contact() }, { backdropDismiss: false });
}
