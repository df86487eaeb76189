import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Placing } from '../placing/placing';
import { Checkout } from './checkout';
import { showWanted } from './show-wanted';

/** The phone number that the shop can call. */
@Component({
  selector: 'app-checkout-contact',
  imports: [TranslatePipe],
  template: `
    <div class="head">
      <h2 class="section-title">{{ '전화번호' | translate }}</h2>
      @if (checkout.isVerified()) {
        <span class="tag good">{{ '인증' | translate }}</span>
      } @else {
        <button class="button text" type="button" (click)="placing.presentPhoneVerifyModal()">
          {{ '미인증' | translate }}
        </button>
      }
    </div>
    <section class="card inside">
      <div class="field number" [class.wrong]="problem()">
        <span class="code">
          <span aria-hidden="true">+{{ checkout.ship().calling_code }}</span>
          <select
            #code
            [attr.aria-label]="'국가번호' | translate"
            (change)="checkout.choose({ calling_code: code.value })"
          >
            @if (!isOffered()) {
              <option value="" disabled selected>{{ '국가번호' | translate }}</option>
            }
            @for (code of codes(); track code.value) {
              <option [value]="code.value" [selected]="code.value === checkout.ship().calling_code">
                {{ code.label | translate }} (+{{ code.value }})
              </option>
            }
          </select>
        </span>
        <input
          #number
          type="search"
          enterkeyhint="done"
          inputmode="numeric"
          maxlength="12"
          autocomplete="tel-national"
          [value]="checkout.ship().telephone"
          (input)="checkout.choose({ telephone: number.value })"
          (blur)="isSeen.set(true)"
          [placeholder]="'전화번호 숫자만' | translate"
          [attr.aria-label]="'전화번호 숫자만' | translate"
        />
        @if (problem(); as text) {
          <span class="hint" role="alert">{{ text | translate }}</span>
        }
      </div>
      <small class="muted">{{ hint | translate }}</small>
    </section>
  `,
  styleUrl: './checkout-part.scss',
  styles: `
    .number {
      grid-template-columns: 84px 1fr;
      gap: var(--space-2);
    }

    .hint {
      grid-column: 1 / -1;
    }

    // Only the chosen number shows. The list lies over it, invisible until it opens, and names the countries, too.
    .code {
      position: relative;
      display: grid;
      align-items: center;
      border: 1px solid var(--line);
      border-radius: var(--radius-input);

      > span {
        padding-inline-start: var(--space-3);
        font-size: 16px;
      }

      select {
        position: absolute;
        inset: 0;
        border-color: transparent;
        background-color: transparent;
        color: transparent;
      }

      option {
        color: var(--ink);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutContact {
  protected readonly checkout = inject(Checkout);
  protected readonly placing = inject(Placing);
  protected readonly hint =
    '카카오톡/페이스북으로 로그인하신 고객님은 전화번호 인증을 하지 않으셔도 됩니다. 연락 가능한 전화번호를 입력해주세요';

  /** Until the list is loaded it holds the customer's own calling code. */
  protected readonly codes = computed(() => {
    const [options, value] = [this.checkout.telephoneOptions(), this.checkout.ship().calling_code];
    return options.length || !value ? options : [{ value, label: '' }];
  });
  /** Otherwise the list begins with a heading: its first country would be picked already, and couldn't be chosen. */
  protected readonly isOffered = computed(() =>
    this.codes().some(({ value }) => value === this.checkout.ship().calling_code),
  );
  private readonly number = viewChild<ElementRef<HTMLInputElement>>('number');

  /** The customer has been in the field: only then is a mistake shown. */
  protected readonly isSeen = signal(false);
  protected readonly problem = computed(() => {
    const isSeen = this.isSeen() || this.placing.wanted() === 'wrong-number';
    if (!isSeen || !this.checkout.isNumberWrong()) return '';
    return this.checkout.ship().telephone ? '휴대폰 번호를 다시 확인해주세요' : '휴대폰 번호를 입력해주세요';
  });

  constructor() {
    showWanted('wrong-number', this.number);
  }
}
