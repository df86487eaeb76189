import { ModalController } from '@/core/overlays/modal-controller';
import { User } from '@/core/records/user';
import { Closed, openModal } from '@/shared/once/open-modal';

/** `saved` is called even if the answer comes after the window was closed. */
export async function openAvatarEdit(modals: ModalController, user: User, saved: () => void): Promise<void> {
  const modal = import('./avatar-edit-modal').then((code) => code.AvatarEditModal);
  await openModal(modals, modal, { user, saved });
}

/** Like `openAvatarEdit`; `saved` gets the new name. */
export async function openNameEdit(modals: ModalController, user: User, saved: (name: string) => void): Promise<void> {
  const modal = import('./name-edit-modal').then((code) => code.NameEditModal);
  await openModal(modals, modal, { user, saved });
}

export function openPasswordEdit(modals: ModalController): Promise<Closed<unknown>> {
  const modal = import('./password-edit-modal').then((code) => code.PasswordEditModal);
  return openModal(modals, modal);
}
