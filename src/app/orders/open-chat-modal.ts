import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { openModal } from '@/shared/once/open-modal';

/** Opens a conversation only to be read. Its title comes from the order or question that it is about. */
export async function openChatModal(modals: ModalController, roomId: string, type: string, typeId: Id): Promise<void> {
  const modal = import('@/chat/chat-modal').then((code) => code.ChatModal);
  await openModal(modals, modal, { roomId, type, typeId });
}
