import { ModalController } from '@ionic/angular/modal-controller';

import { Closed, InputsOf, openModal } from '@/shared/once/open-modal';

import type { ChatModal } from './chat-modal';

export async function openChatModal(modals: ModalController, room: InputsOf<ChatModal>): Promise<Closed<unknown>> {
  const { ChatModal } = await import('./chat-modal');
  return openModal(modals, ChatModal, room);
}
