import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { UserCoupon } from '@/core/records/coupon';
import { openModal } from '@/shared/once/open-modal';

import { PointOption } from '../page/checkout-info';

/** High enough to show the sheet's last button at once. */
const high = { breakpoints: [0, 0.7, 1], initialBreakpoint: 0.7, expandToScroll: false };

/** The chosen voucher; null for none, undefined when everything stays. */
export async function chooseCoupon(
  modals: ModalController,
  selectedUserCouponId: Id | null,
  userCoupons: UserCoupon[],
): Promise<Id | null | undefined> {
  const { CheckoutCouponModal } = await import('./checkout-coupon-modal');
  const { data } = await openModal<typeof CheckoutCouponModal.prototype, { selectedUserCouponId?: Id | null }>(
    modals,
    CheckoutCouponModal,
    { selectedUserCouponId, userCoupons },
    high,
  );
  return data?.selectedUserCouponId;
}

export async function choosePoints(
  modals: ModalController,
  shopCurrency: string,
  selectedPointOption: PointOption | null,
  pointOptions: PointOption[],
): Promise<PointOption | null | undefined> {
  const { CheckoutPointModal } = await import('./checkout-point-modal');
  const { data } = await openModal<typeof CheckoutPointModal.prototype, { selectedPointOption?: PointOption | null }>(
    modals,
    CheckoutPointModal,
    { shopCurrency, selectedPointOption, pointOptions },
    high,
  );
  return data?.selectedPointOption;
}
