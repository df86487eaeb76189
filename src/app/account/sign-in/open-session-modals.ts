import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, openModal, sheet } from '@/shared/once/open-modal';
import { ProviderAuth } from '@/shared/share/kakao-service';

export interface TermsAnswer {
  state: 'accepted' | 'close';
  marketing_accepted: boolean;
}

export function openForgotPassword(modals: ModalController): Promise<Closed<{ state: 'send'; email: string }>> {
  const modal = import('./forgot-password-modal').then((code) => code.ForgotPasswordModal);
  return openModal(modals, modal, {}, sheet);
}

export function openProviderEmail(
  modals: ModalController,
  providerAuth: ProviderAuth,
): Promise<Closed<{ state: 'save' | 'close'; providerAuth: ProviderAuth }>> {
  const modal = import('./provider-email-modal').then((code) => code.ProviderEmailModal);
  return openModal(modals, modal, { providerAuth }, sheet);
}

export function openRegisterTerms(modals: ModalController, hidePolicyLink = false): Promise<Closed<TermsAnswer>> {
  const modal = import('./register-terms-modal').then((code) => code.RegisterTermsModal);
  return openModal(modals, modal, { hidePolicyLink }, sheet);
}

export function openPhoneLogin(modals: ModalController): Promise<Closed<unknown>> {
  const modal = import('./phone-login-modal').then((code) => code.PhoneLoginModal);
  return openModal(modals, modal, { telephone: '', callingCode: '' });
}
