import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** The day whose figures somebody wants to see, as a moment of it. */
export async function openDayModal(modals: ModalController, date: string): Promise<Closed<{ date: string }>> {
  const { DayModal } = await import('./day-modal');
  return openModal(modals, DayModal, { date }, sheet);
}
