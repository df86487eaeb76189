import { ModalController } from '@/core/overlays/modal-controller';
import { User } from '@/core/records/user';
import { Closed, openModal } from '@/shared/once/open-modal';

export async function openAvatarEdit(modals: ModalController, user: User): Promise<Closed<unknown>> {
  const { AvatarEditModal } = await import('./avatar-edit-modal');
  return openModal(modals, AvatarEditModal, { user });
}

export async function openNameEdit(modals: ModalController, user: User): Promise<Closed<{ user: { name: string } }>> {
  const { NameEditModal } = await import('./name-edit-modal');
  return openModal(modals, NameEditModal, { user });
}

export async function openPasswordEdit(modals: ModalController): Promise<Closed<unknown>> {
  const { PasswordEditModal } = await import('./password-edit-modal');
  return openModal(modals, PasswordEditModal);
}
