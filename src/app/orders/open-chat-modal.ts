import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { openModal } from '@/shared/once/open-modal';

/** A conversation to read along. The record that it is about gives it its title. */
export async function openChatModal(modals: ModalController, roomId: string, type: string, typeId: Id): Promise<void> {
  const modal = import('@/chat/chat-modal').then((code) => code.ChatModal);
  await openModal(modals, modal, { roomId, type, typeId });
}
