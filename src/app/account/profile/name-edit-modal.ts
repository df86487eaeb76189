import { ChangeDetectionStrategy, Component, OnInit, inject, input } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';

import { AlertService } from '@/core/feedback/alert-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { FormValidators } from '@/shared/forms/form-validators';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';

@Component({
  selector: 'app-name-edit-modal',
  imports: [IonContent, ModalHeader, ReactiveFormsModule, TranslatePipe],
  template: `
    <ion-header appModal="이름 변경" (closed)="close()" />
    <ion-content class="padded">
      <div class="field" [class.wrong]="name.touched && name.invalid">
        <label for="name">{{ '이름' | translate }}</label>
        <input id="name" autocomplete="name" maxlength="30" [placeholder]="user().name ?? ''" [formControl]="name" />
        @if (name.touched && name.invalid) {
          <span class="hint" role="alert">{{ '이름을 다시 확인해주세요' | translate }}</span>
        }
      </div>
    </ion-content>
    <footer class="action-bar">
      <button class="button main wide" type="button" [disabled]="name.invalid || sending()" (click)="confirm()">
        {{ '확인' | translate }}
      </button>
    </footer>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NameEditModal implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly overlay = inject(OwnOverlay);
  private readonly userService = inject(UserService);

  readonly user = input.required<User>();
  readonly saved = input.required<(name: string) => void>();
  protected readonly name = new FormControl('', {
    nonNullable: true,
    validators: FormValidators.nameValidators(30),
  });
  protected readonly sending = busy();

  ngOnInit(): void {
    this.name.setValue(this.user().name ?? '');
  }

  protected confirm(): void {
    void this.alertService.confirm('이름을 변경하시겠습니까?', () => void this.save());
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  private async save(): Promise<void> {
    const name = this.name.value;
    try {
      await this.sending.run(() => this.userService.updateUserProfile({ id: this.user().id, name }));
      this.saved()(name);
      await this.overlay.close({ user: { name } }, 'update');
    } catch {
      // The user has seen the error; what was typed stays for another try.
    }
  }
}
