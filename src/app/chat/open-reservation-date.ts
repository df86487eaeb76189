import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** Hands over the chosen time as "yyyy-MM-dd HH:mm", by the shop's clock as it was shown. */
export async function openReservationDate(
  modals: ModalController,
  reservationDate: string | null | undefined,
  timezone?: string,
): Promise<Closed<string>> {
  const { ReservationDateModal } = await import('./reservation-date-modal');
  return openModal(modals, ReservationDateModal, { reservationDate, timezone }, sheet);
}
