import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** Without data the question was dismissed by a tap beside it. */
export async function askCancelReason(
  modals: ModalController,
  ownerId: Id | undefined,
  userId: Id | undefined,
): Promise<Closed<{ state: 'selected' | 'close'; statusMessage?: string }>> {
  const { OrderCancelModal } = await import('./order-cancel-modal');
  return openModal(modals, OrderCancelModal, { ownerId, userId }, sheet);
}

/** Without `isRequire` the field may stay empty, and no confirmation is asked. */
export async function askCookingMinutes(
  modals: ModalController,
  order: Pick<Order, 'cooking_minute'>,
  isRequire = true,
): Promise<Closed<{ cookingMinute: number }>> {
  const { PackingChangeModal } = await import('./packing-change-modal');
  return openModal(modals, PackingChangeModal, { order, isRequire }, sheet);
}

export async function askDelay(
  modals: ModalController,
  order: Pick<Order, 'pre_delay_sec'>,
): Promise<Closed<{ preDelaySec: number }>> {
  const { ChangePreDelaySecModal } = await import('./change-pre-delay-sec-modal');
  return openModal(modals, ChangePreDelaySecModal, { order }, sheet);
}

export async function chooseProducts(
  modals: ModalController,
  shopId: Id,
): Promise<Closed<{ state: 'selected' | 'close'; sub_total?: string; selected_product_text?: string }>> {
  const { ProductSelectModal } = await import('./product-select-modal');
  return openModal(modals, ProductSelectModal, { shopId });
}
