import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** Resolves to the chosen moment, or to an empty text for none. A tap beside the sheet closes it without data. */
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
