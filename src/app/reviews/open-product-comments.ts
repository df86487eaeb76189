import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal } from '@/shared/once/open-modal';

import type { ReviewedProduct } from './records';

/** The reviews that speak of a product. */
export async function openProductShopCommentsModal(
  modals: ModalController,
  { id, name }: ReviewedProduct,
): Promise<Closed<unknown>> {
  const { ProductShopCommentsModal } = await import('./product-shop-comments-modal');
  return openModal(modals, ProductShopCommentsModal, { productId: id!, productName: name ?? '' });
}

/** Opens the one-line reviews of a dish. */
export async function openProductCommentsModal(
  modals: ModalController,
  product: ReviewedProduct,
): Promise<Closed<unknown>> {
  const { ProductCommentsModal } = await import('./product-comments-modal');
  return openModal(modals, ProductCommentsModal, { productId: product.id!, product });
}
