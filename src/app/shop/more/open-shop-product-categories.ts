import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Closed, openModal } from '@/shared/once/open-modal';

export interface ChosenProductCategory {
  product_category_id: Id;
}

/** The parts of a shop's menu to choose from; the role is "select" when somebody did. */
export async function openShopProductCategories(
  modals: ModalController,
  shopId: Id,
): Promise<Closed<ChosenProductCategory>> {
  const { ShopProductCategoriesModal } = await import('./shop-product-categories-modal');
  return openModal(
    modals,
    ShopProductCategoriesModal,
    { shopId },
    { breakpoints: [0, 0.7, 1], initialBreakpoint: 0.7 },
  );
}
