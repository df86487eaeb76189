import { ModalController } from '@/core/overlays/modal-controller';
import { openModal, sheet } from '@/shared/once/open-modal';

import type { NewCardKind } from './card-registration';

export async function chooseCardKind(modals: ModalController): Promise<NewCardKind | undefined> {
  const { OnePayAuthModal } = await import('./one-pay-auth-modal');
  const { data, role } = await openModal<unknown, { cardList: NewCardKind }>(modals, OnePayAuthModal, {}, sheet);
  return role === 'select' ? data?.cardList : undefined;
}
