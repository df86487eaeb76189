import { ChangeDetectionStrategy, ChangeDetectorRef, Component, OnInit, inject, input, signal } from '@angular/core';
import { FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { checkbox, squareOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Auth, LoginResponse, PhoneCodeType } from '@/core/user/auth';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';

import { authLogin } from './auth-login';
import { openRegisterTerms } from './open-session-modals';
import { PhoneCode } from './phone-code';
import { PhoneCodeFields } from './phone-code-fields';

const checking = '인증 정보 확인 중입니다.\n잠시만 기다려주세요';

/** Signs people in by a code that is sent to their phone. With a number that has no account they can sign up. */
@Component({
  selector: 'app-phone-login-modal',
  imports: [Icon, IonContent, ModalHeader, PhoneCodeFields, ReactiveFormsModule, TranslatePipe],
  providers: [PhoneCode],
  templateUrl: './phone-login-modal.html',
  styles: `
    ion-content {
      --background: var(--ground);
    }

    hr {
      height: 1px;
      margin: var(--space-6) 0;
      background: var(--line);
    }

    form {
      display: grid;
      gap: var(--space-3);
    }

    .rows {
      overflow: hidden;
    }

    .terms {
      padding-inline: 0;
    }

    .ticked {
      color: var(--brand);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhoneLoginModal implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly forms = inject(FormBuilder).nonNullable;
  private readonly modals = inject(ModalController);
  private readonly overlay = inject(OwnOverlay);
  protected readonly phone = inject(PhoneCode);
  protected readonly icons = { checkbox, squareOutline };

  readonly telephone = input('');
  readonly callingCode = input('');

  protected readonly auths = signal<LoginResponse[]>([]);
  protected readonly signupForm = signal<ReturnType<PhoneLoginModal['buildSignupForm']> | undefined>(undefined);
  protected readonly submitting = busy({ overlay: true });
  protected readonly authLogin = authLogin(() => this.overlay.close(undefined, 'login'));
  private signupUrl = '';

  ngOnInit(): void {
    this.phone.start(this.telephone(), this.callingCode(), 'findUserId');
  }

  protected productSendConfirm(type: PhoneCodeType): void {
    this.phone.productSendConfirm(type, 'findUserId', this.auth.sendFindUserIdSms);
  }

  protected async telephoneLogin(): Promise<void> {
    const { calling_code, telephone } = this.phone.telephoneForm()!.getRawValue();
    const code = this.phone.code();
    try {
      await this.submitting.run(async () => {
        const result = await firstValueFrom(this.auth.telephoneLogin(calling_code, telephone, code, this.phone.ticket));
        if ('signup_url' in result) this.offerSignup(result.signup_url);
        else if (result.length === 1) await this.authLogin(result[0]);
        else this.auths.set(result);
      }, checking);
    } catch (message) {
      // The toast is soon gone; the code can be typed again.
      this.phone.refusal.set(String(message));
    }
  }

  protected async login(account: LoginResponse): Promise<void> {
    // The user has seen the error; the accounts are still there.
    await this.submitting.run(() => this.authLogin(account), checking).catch(() => undefined);
  }

  protected telephoneSignup(): void {
    const record = this.signupForm()!.getRawValue();
    void this.alertService.confirm('회원가입 하시겠습니까?', () => void this.signUp(record));
  }

  protected async presentTermsModal(): Promise<void> {
    const { terms_accepted, marketing_accepted } = this.signupForm()!.controls;
    terms_accepted.setValue(false);
    const { data } = await openRegisterTerms(this.modals, true);
    if (data?.state !== 'accepted') return;
    terms_accepted.setValue(true);
    marketing_accepted.setValue(data.marketing_accepted);
    this.changes.markForCheck();
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  private offerSignup(url: string): void {
    this.signupUrl = url;
    this.signupForm.set(this.buildSignupForm());
  }

  private async signUp(record: object): Promise<void> {
    try {
      await this.submitting.run(
        async () => this.authLogin(await firstValueFrom(this.auth.telephoneSignup(this.signupUrl, record))),
        checking,
      );
    } catch {
      // The user has seen the error; the form stays for another try.
    }
  }

  private buildSignupForm() {
    return this.forms.group({
      email: ['', [Validators.required, Validators.email, Validators.maxLength(50)]],
      terms_accepted: [false, Validators.requiredTrue],
      marketing_accepted: false,
    });
  }
}
