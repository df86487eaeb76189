import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Auth } from '@/core/user/auth';
import { busy } from '@/shared/once/busy';
import { ProviderAuth } from '@/shared/share/kakao-service';

/** Asks for the e-mail address, when the provider hasn't handed it over. */
@Component({
  selector: 'app-provider-email-modal',
  imports: [Icon, ReactiveFormsModule, TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      <header>
        <h1 class="section-title">{{ '이메일입력' | translate }}</h1>
        <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="close()">
          <app-icon [icon]="icon" />
        </button>
      </header>
      <div class="field" [class.wrong]="refusal()">
        <input
          type="email"
          autocomplete="email"
          autocapitalize="off"
          maxlength="50"
          [placeholder]="'이메일 혹은 아이디(이메일 형식)' | translate"
          [attr.aria-label]="'이메일' | translate"
          [formControl]="email"
          (keydown.enter)="save()"
          (input)="refusal.set('')"
        />
        @if (refusal(); as text) {
          <span class="hint">{{ text | translate }}</span>
        }
      </div>
      <aside>
        <strong>{{ '이메일이 없습니다' | translate }}</strong>
        <p>{{ why | translate }}</p>
      </aside>
    </div>
    <footer>
      <button class="button main" type="button" [disabled]="email.invalid || saving()" (click)="save()">
        {{ '저장' | translate }}
      </button>
    </footer>
  `,
  styleUrl: './email-sheet.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProviderEmailModal {
  private readonly auth = inject(Auth);
  private readonly overlay = inject(OwnOverlay);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  protected readonly icon = closeOutline;

  readonly providerAuth = input.required<ProviderAuth>();
  protected readonly email = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.email],
  });
  protected readonly saving = busy();
  protected readonly refusal = signal('');
  protected readonly why =
    '사용하실 이메일 혹은 아이디를 이메일 형식으로 입력해 주세요. 입력하신 아이디는 앱내에서 고유하게 사용됩니다';

  protected async save(): Promise<void> {
    if (this.email.invalid) {
      void this.toastService.warningMiddleToast('이메일 형식으로 입력해주세요');
      void this.soundService.playError();
      return;
    }
    const email = this.email.value;
    try {
      const answer = await this.saving.run(() => this.auth.existsUser('email', { email }));
      if (answer?.message) {
        this.refusal.set(answer.message);
        void this.toastService.warningTopToast(answer.message);
      } else await this.overlay.close({ state: 'save', providerAuth: { ...this.providerAuth(), email } });
    } catch {
      // The user has seen the error.
    }
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
