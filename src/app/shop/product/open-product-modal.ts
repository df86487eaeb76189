import { ModalController } from '@/core/overlays/modal-controller';
import { Product } from '@/core/records/product';
import { Closed, openModal } from '@/shared/once/open-modal';

export function openProductModal(modals: ModalController, product: Product): Promise<Closed<unknown>> {
  const modal = import('./product-modal').then((code) => code.ProductModal);
  return openModal(modals, modal, { id: product.id!, product });
}
