import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Closed, openModal } from '@/shared/once/open-modal';

/** "printed" once the printer has taken the receipt. */
export function openPrinterModal(
  modals: ModalController,
  orderId: Id,
): Promise<Closed<{ state: 'printed' | 'close' }>> {
  const modal = import('./bluetooth-printer-modal').then((code) => code.BluetoothPrinterModal);
  return openModal(modals, modal, { orderId });
}
