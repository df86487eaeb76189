import { ModalController } from '@/core/overlays/modal-controller';
import { Product } from '@/core/records/product';
import { Closed, openModal } from '@/shared/once/open-modal';

export async function openProductModal(modals: ModalController, product: Product): Promise<Closed<unknown>> {
  const { ProductModal } = await import('./product-modal');
  return openModal(modals, ProductModal, { id: product.id!, product });
}
