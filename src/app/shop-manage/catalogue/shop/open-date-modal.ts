import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';

/** The chosen moment, or an empty text for none. Whoever taps beside the sheet changes nothing. */
export async function openDateModal(
  modals: ModalController,
  input: {
    label: string;
    date: string | null;
    days?: number;
    daysOnly?: boolean;
    other?: { text: string; date: string };
  },
): Promise<Closed<{ date: string }>> {
  const { DateModal } = await import('./date-modal');
  return openModal(modals, DateModal, input, sheet);
}
