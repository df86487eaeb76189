import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { openModal } from '@/shared/once/open-modal';

export async function openShopManageHistories(modals: ModalController, shopId: Id): Promise<void> {
  const { ShopManageHistoriesModal } = await import('./manage-histories');
  await openModal(modals, ShopManageHistoriesModal, { shopId });
}

export async function openUserManageHistories(modals: ModalController, userId: Id): Promise<void> {
  const { UserManageHistoriesModal } = await import('./manage-histories');
  await openModal(modals, UserManageHistoriesModal, { userId });
}
