import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { openModal } from '@/shared/once/open-modal';

/** Half of the screen at first; a pull shows the rest. */
export async function openShopCoupons(modals: ModalController, shopId: Id): Promise<void> {
  const modal = import('@/checkout/savings/shop-coupon-modal').then((code) => code.ShopCouponModal);
  await openModal(
    modals,
    modal,
    { shopId },
    { breakpoints: [0, 0.5, 1], initialBreakpoint: 0.5, expandToScroll: false },
  );
}
