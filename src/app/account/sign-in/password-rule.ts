import { AbstractControl, ValidationErrors, Validators } from '@angular/forms';

/** What a new password must hold, in the order in which it is told. */
export const passwordParts = [
  { pattern: /[A-Z]/, text: '대문자를 포함해야 합니다' },
  { pattern: /[a-z]/, text: '소문자를 포함해야 합니다' },
  { pattern: /[0-9]/, text: '숫자를 포함해야 합니다' },
  { pattern: /[!@#$%^&*]/, text: '특수문자를 포함해야 합니다', more: ' (!@#$%^&*)' },
  { pattern: /.{8}/, text: '8글자 이상으로 입력해주세요' },
];

export const missingParts = (password: string) => passwordParts.filter(({ pattern }) => !pattern.test(password));

export const passwordRules = [
  Validators.required,
  ({ value }: AbstractControl<string>): ValidationErrors | null =>
    missingParts(value).length ? { pattern: true } : null,
];

export function samePasswords(form: AbstractControl): ValidationErrors | null {
  const { password, password_confirmation } = form.value as { password: string; password_confirmation: string };
  return password === password_confirmation ? null : { PasswordNoMatch: true };
}
