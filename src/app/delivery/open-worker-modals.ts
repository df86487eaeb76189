import { ModalController } from '@/core/overlays/modal-controller';
import { DeliveryOrder, Order } from '@/core/records/order';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** `orderMessage` holds the backend's words about the assignment. Without data it was dismissed by a tap beside it. */
type Assigned = Closed<{ state: 'selected' | 'close'; orderMessage?: string }>;

/** Also updates the assignment in the given order. */
export async function chooseShopWorker(modals: ModalController, order: Order): Promise<Assigned> {
  const { ShopWorkerListModal } = await import('./shop-worker-list-modal');
  return openModal(modals, ShopWorkerListModal, { order }, sheet);
}

export async function chooseAgencyWorker(modals: ModalController, deliveryOrder: DeliveryOrder): Promise<Assigned> {
  const { AgencyWorkerListModal } = await import('./agency-worker-list-modal');
  return openModal(modals, AgencyWorkerListModal, { deliveryOrder }, sheet);
}
