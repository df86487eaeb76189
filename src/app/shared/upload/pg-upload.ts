import { HttpClient, HttpEventType } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, model, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { cameraOutline, closeCircle } from 'ionicons/icons';

import { UploadChange } from './upload-file';

/** Pictures to choose, each of which goes to the backend at once. */
@Component({
  selector: 'pg-upload',
  imports: [IonIcon, TranslatePipe],
  templateUrl: './pg-upload.html',
  styleUrl: './pg-upload.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PgUpload {
  private readonly destroyRef = inject(DestroyRef);
  private readonly http = inject(HttpClient);

  readonly address = input.required<string>();
  /** MIME types, joined by commas; everything else is dropped. */
  readonly accept = input('image/*');
  readonly showButton = input(true);
  readonly fileList = model<UploadChange[]>([]);
  readonly Change = output<{ file: UploadChange }>();

  constructor() {
    addIcons({ cameraOutline, closeCircle });
  }

  protected pick(field: HTMLInputElement): void {
    const [file] = field.files ?? [];
    // The same file may be chosen again.
    field.value = '';
    if (file && this.isAccepted(file.type)) this.upload(file);
  }

  protected remove(file: UploadChange): void {
    this.fileList.update((files) => files.filter((one) => one !== file));
    this.Change.emit({ file: { ...file, status: 'removed' } });
  }

  private upload(file: File): void {
    const uid = Math.random().toString(36).slice(2);
    const { name, type, size } = file;
    this.fileList.update((files) => [...files, { uid, name, type, size, status: 'uploading', percent: 0 }]);
    this.tell(uid, {});

    const body = new FormData();
    body.append('file', file);
    this.http
      .post(this.address(), body, {
        headers: { 'X-Requested-With': 'XMLHttpRequest' },
        reportProgress: true,
        observe: 'events',
      })
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (event) => {
          if (event.type === HttpEventType.UploadProgress) {
            this.tell(uid, { percent: Math.round((100 * event.loaded) / (event.total || size)) });
          } else if (event.type === HttpEventType.Response) {
            const response = event.body;
            this.tell(uid, { status: 'complete', response, url: typeof response === 'string' ? response : undefined });
          }
        },
        error: (error: string) => this.tell(uid, { status: 'error', error }),
      });
  }

  private tell(uid: string, news: Partial<UploadChange>): void {
    this.fileList.update((files) => files.map((file) => (file.uid === uid ? { ...file, ...news } : file)));
    const file = this.fileList().find((one) => one.uid === uid);
    if (file) this.Change.emit({ file });
  }

  private isAccepted(type: string): boolean {
    return this.accept()
      .split(',')
      .some((accepted) => type === accepted || (accepted.endsWith('/*') && type.startsWith(accepted.slice(0, -1))));
  }
}
