import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** Backends send one number, a list, or a list as text. */
export type WheelValues = number | number[] | string;

export interface ReservationInput {
  /** The start and the range of the wheel, by the shop's clock. */
  reservationDate: string;
  minDay: string;
  maxDay: string;
  hoursByDate?: Record<string, WheelValues>;
  reservationDayValues?: WheelValues;
  /** The phone is in another time zone than the shop. */
  isElsewhere: boolean;
  /** The shop takes no orders for later. */
  isDisabled: boolean;
  /** The shop is closed now. */
  isNowDisabled: boolean;
}

/** `reservationDate` is undefined for "now". Without data nothing was chosen. */
export function openReservationModal(
  modals: ModalController,
  input: ReservationInput,
): Promise<Closed<{ reservationDate?: string }>> {
  const modal = import('./reservation-modal').then((code) => code.ReservationModal);
  return openModal(modals, modal, input, sheet);
}
