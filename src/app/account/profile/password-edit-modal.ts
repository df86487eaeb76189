import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormBuilder } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';

import { NewPassword } from '@/account/sign-in/new-password';
import { passwordRules, samePasswords } from '@/account/sign-in/password-rule';
import { AlertService } from '@/core/feedback/alert-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { UserService } from '@/core/user/user-service';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';

@Component({
  selector: 'app-password-edit-modal',
  imports: [IonContent, ModalHeader, NewPassword, TranslatePipe],
  template: `
    <ion-header appModal="비밀번호 변경" (closed)="close()" />
    <ion-content class="padded">
      <app-new-password [form]="form" />
    </ion-content>
    <footer class="action-bar">
      <button class="button main wide" type="button" [disabled]="form.invalid || sending()" (click)="confirm()">
        {{ '확인' | translate }}
      </button>
    </footer>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordEditModal {
  private readonly alertService = inject(AlertService);
  private readonly overlay = inject(OwnOverlay);
  private readonly userService = inject(UserService);

  protected readonly form = inject(FormBuilder).nonNullable.group(
    { password: ['', passwordRules], password_confirmation: ['', passwordRules] },
    { validators: samePasswords },
  );
  protected readonly sending = busy();

  protected confirm(): void {
    void this.alertService.confirm('비밀번호를 변경하시겠습니까?', () => void this.save());
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  private async save(): Promise<void> {
    try {
      await this.sending.run(() => this.userService.updatePassword(this.form.getRawValue()));
      await this.overlay.close(undefined, 'update');
    } catch {
      // The user has seen the error; what was typed stays for another try.
    }
  }
}
