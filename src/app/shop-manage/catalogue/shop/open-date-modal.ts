import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** The chosen moment, or an empty text for none. Whoever taps beside the sheet changes nothing. */
export function openDateModal(
  modals: ModalController,
  input: {
    label: string;
    date: string | null;
    days?: number;
    daysOnly?: boolean;
    other?: { text: string; date: string };
  },
): Promise<Closed<{ date: string }>> {
  const modal = import('./date-modal').then((code) => code.DateModal);
  return openModal(modals, modal, input, sheet);
}
