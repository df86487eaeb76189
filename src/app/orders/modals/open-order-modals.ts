import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** Without data the question was dismissed by a tap beside it. */
export function askCancelReason(
  modals: ModalController,
  ownerId: Id | undefined,
  userId: Id | undefined,
): Promise<Closed<{ state: 'selected' | 'close'; statusMessage?: string }>> {
  const modal = import('./order-cancel-modal').then((code) => code.OrderCancelModal);
  return openModal(modals, modal, { ownerId, userId }, sheet);
}

/** Without `isRequire` the field may stay empty, and no confirmation is asked. */
export function askCookingMinutes(
  modals: ModalController,
  order: Pick<Order, 'cooking_minute'>,
  isRequire = true,
): Promise<Closed<{ cookingMinute: number }>> {
  const modal = import('./packing-change-modal').then((code) => code.PackingChangeModal);
  return openModal(modals, modal, { order, isRequire }, sheet);
}

export function askDelay(
  modals: ModalController,
  order: Pick<Order, 'pre_delay_sec'>,
): Promise<Closed<{ preDelaySec: number }>> {
  const modal = import('./change-pre-delay-sec-modal').then((code) => code.ChangePreDelaySecModal);
  return openModal(modals, modal, { order }, sheet);
}

export function chooseProducts(
  modals: ModalController,
  shopId: Id,
): Promise<Closed<{ state: 'selected' | 'close'; sub_total?: string; selected_product_text?: string }>> {
  const modal = import('./product-select-modal').then((code) => code.ProductSelectModal);
  return openModal(modals, modal, { shopId });
}
