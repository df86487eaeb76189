import { ModalController } from '@/core/overlays/modal-controller';
import { openModal, sheet } from '@/shared/once/open-modal';

import type { NewCardKind } from './card-registration';

export async function chooseCardKind(modals: ModalController): Promise<NewCardKind | undefined> {
  const modal = import('./one-pay-auth-modal').then((code) => code.OnePayAuthModal);
  const { data, role } = await openModal<unknown, { cardList: NewCardKind }>(modals, modal, {}, sheet);
  return role === 'select' ? data?.cardList : undefined;
}
