import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Observable } from 'rxjs';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';

import { ComplaintService } from './complaint-service';
import { Complaint } from './records';

/** Reports a user to the operator. */
@Component({
  selector: 'app-complaint-save-modal',
  imports: [FormsModule, IonContent, ModalHeader, TranslatePipe],
  template: `
    <ion-header appModal="신고내용작성" (closed)="close()">
      @if (complaint().id) {
        <button class="button text" type="button" [disabled]="sending()" (click)="remove()">
          {{ '삭제' | translate }}
        </button>
      }
    </ion-header>
    <ion-content class="padded">
      <p class="field">
        <textarea
          rows="7"
          [attr.aria-label]="'내용' | translate"
          [placeholder]="'내용' | translate"
          [(ngModel)]="description"
        ></textarea>
      </p>
    </ion-content>
    <footer class="action-bar">
      <button class="button main wide" type="button" [disabled]="!description() || sending()" (click)="save()">
        {{ '작성완료' | translate }}
      </button>
    </footer>
  `,
  styles: `
    .field {
      margin: 0;
    }

    textarea {
      field-sizing: content;
      min-height: 180px;
      resize: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComplaintSaveModal {
  private readonly complaintService = inject(ComplaintService);
  private readonly overlay = inject(OwnOverlay);
  private readonly translate = inject(TranslateService);

  readonly complaint = input.required<Complaint>();
  protected readonly description = linkedSignal(() => this.complaint().description ?? '');
  protected readonly sending = busy({ overlay: true, creates: () => !this.complaint().id });

  protected save(): Promise<void> {
    const complaint = { ...this.complaint(), description: this.description() };
    return complaint.id
      ? this.send(() => this.complaintService.update(complaint), '신고를 접수중입니다', 'update')
      : this.send(() => this.complaintService.add(complaint), '신고를 접수중입니다', 'add');
  }

  protected remove(): Promise<void> {
    return this.send(() => this.complaintService.delete(this.complaint().id!), '신고 내용을 삭제중입니다', 'update');
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  private async send(request: () => Observable<unknown>, doing: string, state: string): Promise<void> {
    const text = [doing, '잠시만 기다려 주세요'].map((key) => this.translate.instant(key) as string).join('\n');
    try {
      await this.sending.run(request, text);
      await this.overlay.close({ state });
    } catch {
      // The user has seen the error; the text stays for another try.
    }
  }
}
