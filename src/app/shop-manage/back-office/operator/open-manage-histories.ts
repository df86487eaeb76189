import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { openModal } from '@/shared/once/open-modal';

export async function openShopManageHistories(modals: ModalController, shopId: Id): Promise<void> {
  const modal = import('./manage-histories').then((code) => code.ShopManageHistoriesModal);
  await openModal(modals, modal, { shopId });
}

export async function openUserManageHistories(modals: ModalController, userId: Id): Promise<void> {
  const modal = import('./manage-histories').then((code) => code.UserManageHistoriesModal);
  await openModal(modals, modal, { userId });
}
