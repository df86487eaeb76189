import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal } from '@/shared/once/open-modal';

import type { Complaint } from './records';

/** Reports a user; `state` "close" means that nothing was sent. */
export function openComplaintSaveModal(
  modals: ModalController,
  complaint: Complaint,
): Promise<Closed<{ state: 'close' | 'add' | 'update' }>> {
  const modal = import('./complaint-save-modal').then((code) => code.ComplaintSaveModal);
  return openModal(modals, modal, { complaint }, { backdropDismiss: false });
}
