import { ChangeDetectionStrategy, Component, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { closeCircle } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { PhoneCodeType } from '@/core/user/auth';

import { PhoneCode } from './phone-code';

/** Number, the two ways to get a code, and the code while one holds. */
@Component({
  selector: 'app-phone-code-fields',
  imports: [Icon, ReactiveFormsModule, TranslatePipe],
  template: `
    @if (phone.telephoneForm(); as form) {
      @let number = form.controls.telephone;
      <form [formGroup]="form">
        <div class="field" [class.wrong]="phone.countries.failed()">
          <label for="phone-country">{{ '국가번호' | translate }}</label>
          <select id="phone-country" formControlName="calling_code">
            <option value="" disabled>{{ '국가번호' | translate }}</option>
            @for (code of phone.countries.value(); track code.value) {
              <option [value]="code.value">{{ code.label | translate }} (+{{ code.value }})</option>
            }
          </select>
          @if (phone.countries.failed()) {
            <span class="hint" role="alert">
              {{ '내용을 불러오지 못했습니다' | translate }}
              <button class="button text" type="button" (click)="phone.countries.refresh()">
                {{ '다시 시도' | translate }}
              </button>
            </span>
          }
        </div>
        <div class="field" [class.wrong]="number.touched && number.invalid">
          <label for="phone-number">{{ '전화번호' | translate }}</label>
          <input
            id="phone-number"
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
              class="button dark"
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
        <form
          class="field"
          [class.wrong]="phone.refusal()"
          [formGroup]="phone.telephoneVerifyForm"
          (ngSubmit)="phone.isCodeWrong() || entered.emit()"
        >
          <span class="code">
            <input
              #code
              type="text"
              inputmode="numeric"
              autocomplete="one-time-code"
              maxlength="13"
              formControlName="telephone_verify_token"
              [placeholder]="'인증번호 6자리 입력' | translate"
              [attr.aria-label]="'인증번호 6자리 입력' | translate"
              (paste)="paste($event)"
            />
            <span class="inside">
              @if (phone.code()) {
                <button
                  class="round-button"
                  type="button"
                  [attr.aria-label]="'지우기' | translate"
                  (click)="phone.telephoneVerifyForm.reset(); code.focus()"
                >
                  <app-icon [icon]="icon" />
                </button>
              }
              <time>{{ phone.expiresSecondText() }}</time>
            </span>
          </span>
          @if (phone.refusal(); as text) {
            <span class="hint">{{ text | translate }}</span>
          }
        </form>
      }
    }
  `,
  styles: `
    :host,
    form:not(.field) {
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
      padding-inline-end: 108px;
    }

    .code input:placeholder-shown {
      padding-inline-end: 64px;
      text-overflow: ellipsis;
    }

    .code input::placeholder {
      font-size: var(--text-s);
    }

    .inside {
      position: absolute;
      inset-inline-end: var(--space-4);
      inset-block: 0;
      display: flex;
      align-items: center;
    }

    .round-button {
      color: var(--muted);
    }

    time {
      color: var(--brand);
      font-weight: var(--weight-strong);
      font-variant-numeric: tabular-nums;
    }
  `,
  host: { '(document:ionLoadingDidDismiss)': 'focusCode()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhoneCodeFields {
  protected readonly phone = inject(PhoneCode);
  protected readonly icon = closeCircle;
  readonly isVerify = input(true);
  readonly send = output<PhoneCodeType>();
  readonly entered = output();
  private readonly code = viewChild<ElementRef<HTMLInputElement>>('code');

  /** The code comes next, as soon as nothing covers its field any more. */
  protected focusCode(): void {
    if (!this.phone.code()) this.code()?.nativeElement.focus();
  }

  /** People copy the whole message, or a code in two groups. */
  protected paste(event: ClipboardEvent): void {
    const [code] = /(?<!\d)\d{3}[ -]?\d{3}(?!\d)/.exec(event.clipboardData?.getData('text') ?? '') ?? [];
    if (!code) return;
    event.preventDefault();
    this.phone.telephoneVerifyForm.setValue({ telephone_verify_token: code.replace(/\D/, '') });
  }
}
