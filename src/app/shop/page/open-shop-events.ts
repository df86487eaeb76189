import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Promotion } from '@/core/records/shop';
import { openModal, sheet } from '@/shared/once/open-modal';

/** All that a shop gives with an order. */
export async function openShopEvents(modals: ModalController, shopId: Id, promotions: Promotion[] = []): Promise<void> {
  const modal = import('./shop-event-modal').then((code) => code.ShopEventModal);
  await openModal(modals, modal, { shopId, promotions }, sheet);
}
