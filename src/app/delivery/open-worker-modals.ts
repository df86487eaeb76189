import { ModalController } from '@/core/overlays/modal-controller';
import { DeliveryOrder, Order } from '@/core/records/order';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** `orderMessage` holds the backend's words about the assignment. Without data it was dismissed by a tap beside it. */
type Assigned = Closed<{ state: 'selected' | 'close'; orderMessage?: string }>;

/** Also updates the assignment in the given order. */
export function chooseShopWorker(modals: ModalController, order: Order): Promise<Assigned> {
  const modal = import('./shop-worker-list-modal').then((code) => code.ShopWorkerListModal);
  return openModal(modals, modal, { order }, sheet);
}

export function chooseAgencyWorker(modals: ModalController, deliveryOrder: DeliveryOrder): Promise<Assigned> {
  const modal = import('./agency-worker-list-modal').then((code) => code.AgencyWorkerListModal);
  return openModal(modals, modal, { deliveryOrder }, sheet);
}
