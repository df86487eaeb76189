import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';

/** The terms that a new user must accept. */
@Component({
  selector: 'app-register-terms-modal',
  imports: [ReactiveFormsModule, TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      <header>
        <h1 class="section-title">{{ '서비스 이용약관 동의' | translate }}</h1>
        @if (!hidePolicyLink()) {
          <button class="button text" type="button" (click)="gotoPolicy()">{{ '약관보기' | translate }}</button>
        }
      </header>
      <form [formGroup]="termsForm">
        <label class="row all">
          <input type="checkbox" formControlName="all_accepted" (change)="allAccepted()" />
          {{ '네, 모두 동의합니다' | translate }}
        </label>
        @for (term of terms; track term.name) {
          <label class="row">
            <input type="checkbox" [formControlName]="term.name" (change)="changeAccepted()" />
            <span>
              {{ term.text | translate }}
              @if (term.required) {
                <small class="muted">({{ '필수' | translate }})</small>
              }
            </span>
          </label>
        }
      </form>
    </div>
    <footer>
      <button class="button main" type="button" [disabled]="termsForm.invalid" (click)="accepted()">
        {{ '확인' | translate }}
      </button>
    </footer>
  `,
  styleUrl: './email-sheet.scss',
  styles: `
    .all {
      border-bottom: 1px solid var(--line);
      font-weight: var(--weight-bold);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegisterTermsModal {
  private readonly overlay = inject(OwnOverlay);
  private readonly router = inject(Router);

  readonly hidePolicyLink = input(false);
  protected readonly termsForm = inject(FormBuilder).nonNullable.group({
    all_accepted: false,
    terms_accepted: [false, Validators.requiredTrue],
    privacy_accepted: [false, Validators.requiredTrue],
    age_accepted: [false, Validators.requiredTrue],
    marketing_accepted: false,
  });
  protected readonly terms = [
    { name: 'terms_accepted', text: '서비스 이용약관에 동의', required: true },
    { name: 'privacy_accepted', text: '개인정보 수집이용에 동의', required: true },
    { name: 'age_accepted', text: '만14세 이상입니다', required: true },
    { name: 'marketing_accepted', text: '홍보 및 마케팅 이용에 동의', required: false },
  ] as const;

  protected allAccepted(): void {
    const all = this.termsForm.getRawValue().all_accepted;
    this.termsForm.patchValue(Object.fromEntries(this.terms.map(({ name }) => [name, all])));
  }

  protected changeAccepted(): void {
    const form = this.termsForm.getRawValue();
    this.termsForm.patchValue({ all_accepted: this.terms.every(({ name }) => form[name]) });
  }

  protected accepted(): void {
    const { marketing_accepted } = this.termsForm.getRawValue();
    void this.overlay.close({ state: 'accepted', marketing_accepted });
  }

  protected async gotoPolicy(): Promise<void> {
    await this.overlay.close({ state: 'close' });
    await this.router.navigateByUrl('/policy/menus');
  }
}
