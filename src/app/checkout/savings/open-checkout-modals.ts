import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { UserCoupon } from '@/core/records/coupon';
import { openModal } from '@/shared/once/open-modal';

import { PointOption } from '../page/checkout-info';
import type { CheckoutCouponModal } from './checkout-coupon-modal';
import type { CheckoutPointModal } from './checkout-point-modal';

/** High enough to show the sheet's last button at once. */
const high = { breakpoints: [0, 0.7, 1], initialBreakpoint: 0.7, expandToScroll: false };

/** The chosen voucher; null for none, undefined when everything stays. */
export async function chooseCoupon(
  modals: ModalController,
  selectedUserCouponId: Id | null,
  userCoupons: UserCoupon[],
): Promise<Id | null | undefined> {
  const modal = import('./checkout-coupon-modal').then((code) => code.CheckoutCouponModal);
  const { data } = await openModal<CheckoutCouponModal, { selectedUserCouponId?: Id | null }>(
    modals,
    modal,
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
  const modal = import('./checkout-point-modal').then((code) => code.CheckoutPointModal);
  const { data } = await openModal<CheckoutPointModal, { selectedPointOption?: PointOption | null }>(
    modals,
    modal,
    { shopCurrency, selectedPointOption, pointOptions },
    high,
  );
  return data?.selectedPointOption;
}
