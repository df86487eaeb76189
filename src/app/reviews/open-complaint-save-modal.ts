import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal } from '@/shared/once/open-modal';

import type { Complaint } from './records';

/** Reports a user; `state` "close" means that nothing was sent. */
export async function openComplaintSaveModal(
  modals: ModalController,
  complaint: Complaint,
): Promise<Closed<{ state: 'close' | 'add' | 'update' }>> {
  const { ComplaintSaveModal } = await import('./complaint-save-modal');
  return openModal(modals, ComplaintSaveModal, { complaint }, { backdropDismiss: false });
}
