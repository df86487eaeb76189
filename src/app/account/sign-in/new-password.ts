import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';

import { PasswordInput } from './password-input';
import { missingParts } from './password-rule';

/** The part of the form that this component needs. */
export interface NewPasswordForm {
  controls: { password: FormControl<string>; password_confirmation: FormControl<string> };
  hasError(name: string): boolean;
}

/** A new password, typed twice, with what it still lacks. */
@Component({
  selector: 'app-new-password',
  imports: [PasswordInput, TranslatePipe],
  template: `
    @let password = form().controls.password;
    <div class="field" [class.wrong]="password.touched && password.invalid">
      <label for="new-password">{{ '비밀번호' | translate }}</label>
      <app-password-input inputId="new-password" [control]="password" />
      <span class="hint">{{ '영문 대문자,소문자,숫자,특수문자(!@#$%^&*) 조합 8 - 20자리' | translate }}</span>
      @if (password.touched && password.value && password.invalid) {
        <ul role="status">
          @for (part of missing(password.value); track part.text) {
            <li>{{ part.text | translate }}{{ part.more }}</li>
          }
        </ul>
      }
    </div>
    @let confirmation = form().controls.password_confirmation;
    @let isDifferent = password.touched && form().hasError('PasswordNoMatch');
    <div class="field" [class.wrong]="isDifferent && confirmation.value">
      <label for="password-again">{{ '비밀번호 확인' | translate }}</label>
      <app-password-input inputId="password-again" [control]="confirmation" />
      @if (isDifferent) {
        <span class="hint" role="status">{{ '비밀번호와 동일하게 입력해주세요' | translate }}</span>
      }
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-5);
    }

    ul {
      margin: 0;
      padding-inline-start: var(--space-5);
      color: var(--brand);
      font-size: var(--text-s);
    }
  `,
  // The form belongs to the page: this is checked again whenever the page is.
  changeDetection: ChangeDetectionStrategy.Default, // eslint-disable-line @angular-eslint/prefer-on-push-component-change-detection
})
export class NewPassword {
  readonly form = input.required<NewPasswordForm>();
  protected readonly missing = missingParts;
}
