import { ModalController } from '@/core/overlays/modal-controller';
import { User } from '@/core/records/user';
import { Closed, openModal } from '@/shared/once/open-modal';

export interface PhoneVerifyInput {
  isVerify?: boolean;
  isSave?: boolean;
  telephone?: string;
  callingCode?: string;
}

/** The role is "verify" for a number that was verified and "save" for one that was only typed. */
export function openPhoneVerify(
  modals: ModalController,
  input: PhoneVerifyInput,
): Promise<Closed<{ updatedUser: User }>> {
  const modal = import('./phone-verify-modal').then((code) => code.PhoneVerifyModal);
  return openModal(modals, modal, input);
}
