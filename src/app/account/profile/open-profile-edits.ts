import { ModalController } from '@/core/overlays/modal-controller';
import { User } from '@/core/records/user';
import { Closed, openModal } from '@/shared/once/open-modal';

/** `saved` is called even if the answer comes after the window was closed. */
export async function openAvatarEdit(modals: ModalController, user: User, saved: () => void): Promise<void> {
  const { AvatarEditModal } = await import('./avatar-edit-modal');
  await openModal(modals, AvatarEditModal, { user, saved });
}

/** Like `openAvatarEdit`; `saved` gets the new name. */
export async function openNameEdit(modals: ModalController, user: User, saved: (name: string) => void): Promise<void> {
  const { NameEditModal } = await import('./name-edit-modal');
  await openModal(modals, NameEditModal, { user, saved });
}

export async function openPasswordEdit(modals: ModalController): Promise<Closed<unknown>> {
  const { PasswordEditModal } = await import('./password-edit-modal');
  return openModal(modals, PasswordEditModal);
}
