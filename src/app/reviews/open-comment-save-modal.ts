import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Closed, openModal } from '@/shared/once/open-modal';

import type { ShopComment } from './records';

/** What is written, and about what. A new review has the id "new". */
export interface ReviewOccasion {
  shopId: Id;
  shopName?: string;
  /** Decides whether the editor asks as a customer or lets the shop answer. */
  ownerId?: Id;
  shopCommentId: Id;
  orderId?: Id;
  /** The review that is answered. */
  parentShopComment?: ShopComment;
}

export function openCommentSaveModal(
  modals: ModalController,
  occasion: ReviewOccasion,
): Promise<Closed<{ state: 'close' | 'add' | 'update' }>> {
  const modal = import('./comment-save-modal').then((code) => code.CommentSaveModal);
  // A tap beside it must not throw away what was written.
  return openModal(modals, modal, occasion, { backdropDismiss: false });
}
