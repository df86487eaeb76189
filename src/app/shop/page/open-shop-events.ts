import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Promotion } from '@/core/records/shop';
import { openModal, sheet } from '@/shared/once/open-modal';

/** All that a shop gives with an order. */
export async function openShopEvents(modals: ModalController, shopId: Id, promotions: Promotion[] = []): Promise<void> {
  const { ShopEventModal } = await import('./shop-event-modal');
  await openModal(modals, ShopEventModal, { shopId, promotions }, sheet);
}
