import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { Closed, openModal } from '@/shared/once/open-modal';

/** "printed" once the printer has taken the receipt. */
export async function openPrinterModal(
  modals: ModalController,
  orderId: Id,
): Promise<Closed<{ state: 'printed' | 'close' }>> {
  const { BluetoothPrinterModal } = await import('./bluetooth-printer-modal');
  return openModal(modals, BluetoothPrinterModal, { orderId });
}
