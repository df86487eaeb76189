import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** Hands over the chosen time as "yyyy-MM-dd HH:mm", by the shop's clock as it was shown. */
export function openReservationDate(
  modals: ModalController,
  reservationDate: string | null | undefined,
  timezone?: string,
): Promise<Closed<string>> {
  const modal = import('./reservation-date-modal').then((code) => code.ReservationDateModal);
  return openModal(modals, modal, { reservationDate, timezone }, sheet);
}
