import { ChangeDetectionStrategy, Component, OnInit, inject, input } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';

import { Contact, ContactService } from './contact-service';

/** A question to the operator. */
@Component({
  selector: 'app-contact-save-modal',
  imports: [IonContent, ModalHeader, ReactiveFormsModule, TranslatePipe],
  template: `
    <ion-header appModal="고객문의" (closed)="close()" />
    <ion-content class="padded">
      <div class="field">
        <label for="inquiry">{{ '내용' | translate }}</label>
        <textarea id="inquiry" rows="6" [formControl]="description"></textarea>
      </div>
    </ion-content>
    <footer class="action-bar">
      <button
        class="button main wide"
        type="button"
        [disabled]="description.invalid || sending()"
        (click)="saveContact()"
      >
        {{ '작성완료' | translate }}
      </button>
    </footer>
  `,
  styles: `
    textarea {
      field-sizing: content;
      min-height: 160px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactSaveModal implements OnInit {
  private readonly contactService = inject(ContactService);
  private readonly overlay = inject(OwnOverlay);
  private readonly toastService = inject(ToastService);

  readonly contact = input(new Contact());
  protected readonly description = new FormControl('', { nonNullable: true, validators: Validators.required });
  protected readonly sending = busy({ overlay: true, creates: true });

  ngOnInit(): void {
    this.description.setValue(this.contact().description);
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  protected async saveContact(): Promise<void> {
    const contact = { ...this.contact(), description: this.description.value };
    try {
      await this.sending.run(
        () => this.contactService.add(contact),
        '문의 내용을 저장 중입니다. \n잠시만 기다려 주세요',
      );
      void this.toastService.successTopToast('문의 내용이 접수 되었습니다');
      await this.overlay.close({ state: 'add' });
    } catch {
      // The user has seen the error; what was typed stays for another try.
    }
  }
}
