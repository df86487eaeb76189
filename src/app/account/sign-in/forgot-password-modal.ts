import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Auth } from '@/core/user/auth';
import { busy } from '@/shared/once/busy';

@Component({
  selector: 'app-forgot-password-modal',
  imports: [ReactiveFormsModule, TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      <header>
        <h1 class="section-title">{{ '비밀번호찾기' | translate }}</h1>
      </header>
      <div class="field">
        <input
          type="email"
          autocomplete="username"
          autocapitalize="off"
          maxlength="50"
          [placeholder]="'이메일' | translate"
          [attr.aria-label]="'이메일' | translate"
          [formControl]="email"
          (keydown.enter)="send()"
        />
      </div>
      <aside>
        <strong>{{ '비밀번호찾기방법' | translate }}</strong>
        <p>{{ how | translate }}</p>
      </aside>
    </div>
    <footer>
      <button class="button main" type="button" [disabled]="email.invalid || sending()" (click)="send()">
        {{ '이메일발송' | translate }}
      </button>
    </footer>
  `,
  styleUrl: './email-sheet.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ForgotPasswordModal {
  private readonly auth = inject(Auth);
  private readonly overlay = inject(OwnOverlay);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);

  protected readonly email = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.email],
  });
  protected readonly sending = busy({ overlay: true });
  protected readonly how =
    '입력하신 이메일로 전송된 메일을 확인하셔서 비밀번호 찾기 버튼을 누르고 이동된 사이트에서 새로운 비밀번호를 입력하시면 됩니다';

  protected async send(): Promise<void> {
    if (this.email.invalid) {
      void this.toastService.warningMiddleToast('이메일 형식으로 입력해주세요');
      void this.soundService.playError();
      return;
    }
    const email = this.email.value;
    try {
      await this.sending.run(
        () => this.auth.sendForgotPassword(email),
        '비밀번호 초기화 이메일을 발송중입니다. \n잠시만 기다려주세요',
      );
    } catch {
      return;
    }
    await this.overlay.close({ state: 'send', email });
    void this.toastService.warningMiddleToast('비밀번호 초기화 이메일을 전송하였습니다. 이메일을 확인해주세요');
  }
}
