import { ChangeDetectionStrategy, ChangeDetectorRef, Component, inject, signal } from '@angular/core';
import { AbstractControl, FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { checkbox, squareOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Auth } from '@/core/user/auth';
import { busy } from '@/shared/once/busy';
import { pageOf } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';

import { NewPassword } from './new-password';
import { openRegisterTerms } from './open-session-modals';
import { passwordRules, samePasswords } from './password-rule';
import { RecaptchaService } from './recaptcha-service';
import { SessionEventService } from './session-event-service';

/** Makes an account. It signs nobody in: the way leads back to the sign-in page. */
@Component({
  selector: 'app-register',
  imports: [Icon, IonContent, NewPassword, PageHeader, ReactiveFormsModule, TranslatePipe],
  templateUrl: './register-page.html',
  styleUrl: './register-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegisterPage {
  private readonly auth = inject(Auth);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly events = inject(SessionEventService);
  private readonly modals = inject(ModalController);
  private readonly recaptchaService = inject(RecaptchaService);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  protected readonly icons = { checkbox, squareOutline };

  private readonly forms = inject(FormBuilder);
  protected readonly registerForm = signal(buildForm(this.forms));
  protected readonly loading = busy({ overlay: true, creates: true });
  private readonly here = pageOf(this.router);

  protected isWrong(control: AbstractControl): boolean {
    return control.invalid && (control.touched || control.dirty);
  }

  protected async register(): Promise<void> {
    const form = this.registerForm();
    if (this.loading()) return;
    Object.values(form.controls).forEach((control) => {
      control.markAsDirty();
      control.updateValueAndValidity();
    });
    const mistake = firstMistake(form);
    if (mistake) {
      void this.toastService.warningMiddleToast(mistake);
      void this.soundService.playError();
      return;
    }
    const token = await this.recaptchaService.askFor('register');
    if (!token) return;
    const account = form.getRawValue();
    try {
      await this.loading.run(() => this.auth.register(account, token));
    } catch {
      return;
    }
    if (pageOf(this.router) === this.here) await this.router.navigateByUrl('/session/login');
    this.events.publishRegistered({ email: account.email });
    // Ionic may show this page again: it starts empty then.
    this.registerForm.set(buildForm(this.forms));
    void this.toastService.warningMiddleToast('회원가입이 완료되었습니다');
  }

  protected async presentTermsModal(): Promise<void> {
    const { terms_accepted, marketing_accepted } = this.registerForm().controls;
    terms_accepted.setValue(false);
    const { data } = await openRegisterTerms(this.modals);
    if (data?.state !== 'accepted') return;
    terms_accepted.setValue(true);
    marketing_accepted.setValue(data.marketing_accepted);
    this.changes.markForCheck();
  }
}

type RegisterForm = ReturnType<typeof buildForm>;

function buildForm(forms: FormBuilder) {
  return forms.nonNullable.group(
    {
      email: ['', [Validators.required, Validators.email]],
      name: ['', Validators.required],
      password: ['', passwordRules],
      password_confirmation: ['', passwordRules],
      calling_code: '82',
      telephone: '',
      terms_accepted: [false, Validators.requiredTrue],
      marketing_accepted: false,
    },
    { validators: samePasswords },
  );
}

function firstMistake({ controls, errors }: RegisterForm): string | undefined {
  if (controls.email.invalid) return '이메일을 형식으로 입력해주세요';
  if (controls.name.invalid) return '이름을 입력해주세요';
  if (controls.password.invalid) return '비밀번호를 입력해주세요';
  if (errors?.['PasswordNoMatch']) return '비밀번호와 비밀번호 확인이 같지 않습니다';
  return undefined;
}
