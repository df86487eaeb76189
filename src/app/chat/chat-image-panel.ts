import { ChangeDetectionStrategy, Component, effect, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { environment } from '@/core/environment';
import { PgUpload } from '@/shared/upload/pg-upload';
import { UploadChange, UploadFile } from '@/shared/upload/upload-file';

/** In the browser: one picture to choose, look at and send. */
@Component({
  selector: 'app-chat-image-panel',
  imports: [PgUpload, TranslatePipe],
  template: `
    @if (imagePanel()) {
      <pg-upload
        accept="image/png,image/jpeg,image/gif"
        [address]="address"
        [showButton]="!fileList().length"
        [(fileList)]="fileList"
        (Change)="fileStautsChange($event.file)"
      />
      <button class="chip" type="button" (click)="imagePanel.set(false)">{{ '닫기' | translate }}</button>
      <button class="button dark" type="button" [disabled]="!file()" (click)="sendChatImage()">
        {{ '보내기' | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      padding: 0 var(--edge);
    }

    pg-upload {
      flex: 1;
      padding: var(--space-3) 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatImagePanel {
  protected readonly address = environment.fileUploadUrlV2;

  readonly fileList = model<UploadChange[]>([]);
  readonly imagePanel = model(false);
  readonly SendChatImage = output<UploadFile>();

  /** The picture that has been uploaded and not taken away. */
  protected readonly file = signal<UploadFile | undefined>(undefined);

  constructor() {
    // An upload ends with its panel.
    effect(() => {
      if (!this.imagePanel()) this.fileList.update((files) => files.filter(({ status }) => status !== 'uploading'));
    });
  }

  protected fileStautsChange({ status, uid, name, type, size, response }: UploadChange): void {
    if (status === 'removed') this.file.set(undefined);
    const answer = response as { path: string; full_url: string } | undefined;
    if (status !== 'complete' || !answer) return;
    this.file.set({
      status,
      uid,
      name,
      type,
      size,
      class: 'chat-image',
      url: answer.path,
      local_server_image_url: answer.full_url,
    });
  }

  protected sendChatImage(): void {
    const file = this.file();
    if (!file) return;
    this.SendChatImage.emit(file);
    this.file.set(undefined);
    this.fileList.set([]);
  }
}
