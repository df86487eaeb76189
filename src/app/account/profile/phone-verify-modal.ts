import { ChangeDetectionStrategy, Component, OnInit, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';

import { PhoneCode } from '@/account/sign-in/phone-code';
import { PhoneCodeFields } from '@/account/sign-in/phone-code-fields';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Auth, PhoneCodeType } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';

/** Confirms a phone number by a code, or just takes a new one. The caller decides what to do with it. */
@Component({
  selector: 'app-phone-verify-modal',
  imports: [IonContent, ModalHeader, PhoneCodeFields, TranslatePipe],
  providers: [PhoneCode],
  template: `
    <ion-header [appModal]="isVerify() ? '휴대폰 번호 인증' : '휴대폰 번호 변경'" (closed)="close()">
      @if (isSave()) {
        <button class="button text" type="button" [disabled]="phone.isNumberWrong()" (click)="save()">
          {{ '저장' | translate }}
        </button>
      }
    </ion-header>
    <ion-content class="padded">
      <app-phone-code-fields
        [isVerify]="isVerify()"
        (send)="productSendConfirm($event)"
        (entered)="telephoneVerify()"
      />
    </ion-content>
    @if (phone.expiresSecond() > 0) {
      <footer class="action-bar">
        <button
          class="button main wide"
          type="button"
          [disabled]="phone.isCodeWrong() || checking()"
          (click)="telephoneVerify()"
        >
          {{ '인증번호 확인' | translate }}
        </button>
      </footer>
    }
  `,
  styles: `
    ion-content {
      --background: var(--ground);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhoneVerifyModal implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly overlay = inject(OwnOverlay);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  protected readonly phone = inject(PhoneCode);

  readonly isVerify = input(true);
  readonly isSave = input(false);
  readonly telephone = input<string | undefined>('');
  readonly callingCode = input<string | undefined>('');

  protected readonly checking = busy({ overlay: true });

  ngOnInit(): void {
    this.phone.start(this.telephone() ?? '', this.callingCode() ?? '', this.isVerify() ? 'telephone' : undefined);
  }

  protected productSendConfirm(type: PhoneCodeType): void {
    this.phone.productSendConfirm(type, 'telephone', this.auth.sendTelephoneVerificationSms);
  }

  protected async telephoneVerify(): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!user?.id) return;
    try {
      const updatedUser = await this.checking.run(
        () => this.auth.telephoneVerify(user.id!, this.phone.code(), this.phone.ticket),
        '휴대폰 인증 중 입니다. \n잠시만 기다려 주세요',
      );
      if (!updatedUser) return;
      void this.toastService.successTopToast('전화번호 인증에 성공 하였습니다');
      // The answer may leave fields out, and callers store the whole user.
      await this.overlay.close({ updatedUser: { ...user, ...this.phone.ticket.number, ...updatedUser } }, 'verify');
    } catch (message) {
      // The toast is soon gone; the code can be typed again.
      this.phone.refusal.set(String(message));
    }
  }

  protected save(): void {
    const updatedUser = this.phone.telephoneForm()!.getRawValue();
    const handBack = () => void this.overlay.close({ updatedUser }, 'save');
    if (!this.isVerify()) return handBack();
    void this.alertService.confirm('인증 없이 저장할 경우 제한이 있을 수 있습니다. 계속하시겠습니까?', handBack);
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
