import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** Hands over the chosen time as "yyyy-MM-dd HH:mm". */
export async function openReservationDate(
  modals: ModalController,
  reservationDate: string | null | undefined,
): Promise<Closed<string>> {
  const { ReservationDateModal } = await import('./reservation-date-modal');
  return openModal(modals, ReservationDateModal, { reservationDate }, sheet);
}
