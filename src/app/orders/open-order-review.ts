import { ModalController } from '@/core/overlays/modal-controller';
import { Locale } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { openCommentSaveModal } from '@/reviews/open-comment-save-modal';

import { written } from './cards/live-order';

/** Resolves to whether the order has its review now. */
export async function openOrderReview(modals: ModalController, order: Order, locale?: Locale): Promise<boolean> {
  const { id, shop_id, shop, shop_name_locale_messages } = order;
  const { data } = await openCommentSaveModal(modals, {
    shopCommentId: 'new',
    orderId: id,
    shopId: shop_id!,
    shopName: written(shop_name_locale_messages, locale) || shop?.name,
    ownerId: shop?.user_id,
  });
  return data?.state === 'add';
}
