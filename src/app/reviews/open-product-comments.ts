import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal } from '@/shared/once/open-modal';

import type { ReviewedProduct } from './records';

/** The reviews that speak of a product. */
export function openProductShopCommentsModal(
  modals: ModalController,
  { id, name }: ReviewedProduct,
): Promise<Closed<unknown>> {
  const modal = import('./product-shop-comments-modal').then((code) => code.ProductShopCommentsModal);
  return openModal(modals, modal, { productId: id!, productName: name ?? '' });
}

/** Opens the one-line reviews of a dish. */
export function openProductCommentsModal(modals: ModalController, product: ReviewedProduct): Promise<Closed<unknown>> {
  const modal = import('./product-comments-modal').then((code) => code.ProductCommentsModal);
  return openModal(modals, modal, { productId: product.id!, product });
}
