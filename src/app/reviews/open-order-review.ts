import { ModalController } from '@/core/overlays/modal-controller';
import { Order, shopNameIn } from '@/core/records/order';

import { openCommentSaveModal } from './open-comment-save-modal';

type Reviewed = Pick<Order, 'id' | 'shop_id' | 'shop' | 'shop_name_locale_messages'>;

/** Resolves to whether the order has its review now. */
export async function openOrderReview(
  modals: ModalController,
  order: Reviewed,
  locale?: string | null,
): Promise<boolean> {
  const { data } = await openCommentSaveModal(modals, {
    shopCommentId: 'new',
    orderId: order.id,
    shopId: order.shop_id!,
    shopName: shopNameIn(order, locale),
    ownerId: order.shop?.user_id,
  });
  return data?.state === 'add';
}
