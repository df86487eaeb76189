import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';

import { PhoneCodeType } from '@/core/user/auth';

import { PhoneCode } from './phone-code';

/** Number, the two ways to get a code, and the code while one holds. */
@Component({
  selector: 'app-phone-code-fields',
  imports: [ReactiveFormsModule, TranslatePipe],
  template: `
    @if (phone.telephoneForm(); as form) {
      @let number = form.controls.telephone;
      <form [formGroup]="form">
        <div class="field">
          <label for="calling_code">{{ '국가번호' | translate }}</label>
          <select id="calling_code" formControlName="calling_code">
            <option value="" disabled>{{ '국가번호' | translate }}</option>
            @for (code of phone.callingCodes(); track code.value) {
              <option [value]="code.value">{{ code.label | translate }} (+{{ code.value }})</option>
            }
          </select>
        </div>
        <div class="field" [class.wrong]="number.touched && number.invalid">
          <label for="telephone">{{ '전화번호' | translate }}</label>
          <input
            id="telephone"
            type="tel"
            autocomplete="tel-national"
            maxlength="15"
            formControlName="telephone"
            [placeholder]="'숫자만 입력해주세요' | translate"
          />
          @if (number.touched && number.invalid) {
            <span class="hint" role="alert">{{ '휴대폰 번호를 다시 확인해주세요' | translate }}</span>
          }
        </div>
        @if (isVerify()) {
          <div class="ways">
            <button
              class="button"
              type="button"
              [disabled]="phone.isLocked() || phone.isNumberWrong()"
              (click)="send.emit('aws')"
            >
              {{ '일반문자(SMS)' | translate }}
            </button>
            <button
              class="button kakao"
              type="button"
              [disabled]="phone.isLocked() || phone.isNumberWrong()"
              (click)="send.emit('kakao_at')"
            >
              {{ '카카오톡' | translate }}
            </button>
          </div>
        }
      </form>
      @if (isVerify() && phone.expiresSecond() > 0) {
        <form class="field code" [formGroup]="phone.telephoneVerifyForm" (ngSubmit)="entered.emit()">
          <input
            type="text"
            inputmode="numeric"
            autocomplete="one-time-code"
            maxlength="13"
            formControlName="telephone_verify_token"
            [placeholder]="'인증번호 6자리 입력' | translate"
            [attr.aria-label]="'인증번호 6자리 입력' | translate"
          />
          <time>{{ phone.expiresSecondText() }}</time>
        </form>
      }
    }
  `,
  styles: `
    :host,
    form {
      display: grid;
      gap: var(--space-4);
    }

    .ways {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-3);
    }

    .kakao {
      border-color: transparent;
      background: #fee500;
      color: #191919;
    }

    .code {
      position: relative;
    }

    .code input {
      padding-inline-end: 72px;
    }

    time {
      position: absolute;
      inset-inline-end: var(--space-4);
      top: 50%;
      translate: 0 -50%;
      color: var(--brand);
      font-weight: var(--weight-strong);
      font-variant-numeric: tabular-nums;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhoneCodeFields {
  protected readonly phone = inject(PhoneCode);
  readonly isVerify = input(true);
  readonly send = output<PhoneCodeType>();
  readonly entered = output();
}
