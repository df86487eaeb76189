import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Closed, openModal } from '@/shared/once/open-modal';

export interface ChosenProductCategory {
  product_category_id: Id;
}

/** The parts of a shop's menu to choose from; the role is "select" when somebody did. */
export function openShopProductCategories(modals: ModalController, shopId: Id): Promise<Closed<ChosenProductCategory>> {
  const modal = import('./shop-product-categories-modal').then((code) => code.ShopProductCategoriesModal);
  return openModal(modals, modal, { shopId }, { breakpoints: [0, 0.7, 1], initialBreakpoint: 0.7 });
}
