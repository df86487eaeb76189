import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';
import { ProviderAuth } from '@/shared/share/kakao-service';

export interface TermsAnswer {
  state: 'accepted' | 'close';
  marketing_accepted: boolean;
}

export async function openForgotPassword(modals: ModalController): Promise<Closed<{ state: 'send'; email: string }>> {
  const { ForgotPasswordModal } = await import('./forgot-password-modal');
  return openModal(modals, ForgotPasswordModal, {}, sheet);
}

export async function openProviderEmail(
  modals: ModalController,
  providerAuth: ProviderAuth,
): Promise<Closed<{ state: 'save' | 'close'; providerAuth: ProviderAuth }>> {
  const { ProviderEmailModal } = await import('./provider-email-modal');
  return openModal(modals, ProviderEmailModal, { providerAuth }, sheet);
}

export async function openRegisterTerms(modals: ModalController, hidePolicyLink = false): Promise<Closed<TermsAnswer>> {
  const { RegisterTermsModal } = await import('./register-terms-modal');
  return openModal(modals, RegisterTermsModal, { hidePolicyLink }, sheet);
}

export async function openPhoneLogin(modals: ModalController): Promise<Closed<unknown>> {
  const { PhoneLoginModal } = await import('./phone-login-modal');
  return openModal(modals, PhoneLoginModal, { telephone: '', callingCode: '' });
}
