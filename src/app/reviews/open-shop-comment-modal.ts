import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Closed, openModal } from '@/shared/once/open-modal';

/** One review, in a sheet that may be drawn up over the whole screen. */
export function openShopCommentModal(
  modals: ModalController,
  shopCommentId: Id,
  productName = '',
): Promise<Closed<unknown>> {
  const modal = import('./shop-comment-modal').then((code) => code.ShopCommentModal);
  const options = { breakpoints: [0, 0.7, 1], initialBreakpoint: 0.7 };
  return openModal(modals, modal, { shopCommentId, productName }, options);
}
