import { HttpClient, HttpEventType } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, model, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { cameraOutline, closeCircle } from 'ionicons/icons';
import { finalize, from, switchMap, takeWhile } from 'rxjs';

import { Failures } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { noAnswer } from '@/core/records/common';

import { isLarge, smaller } from './smaller-photo';
import { UploadChange } from './upload-file';

const wrongType = '이미지 파일만 업로드할 수 있습니다';

/** Pictures to choose, each of which goes to the backend at once. One that doesn't get there leaves with a message. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'pg-upload',
  imports: [Icon, TranslatePipe],
  templateUrl: './pg-upload.html',
  styleUrl: './pg-upload.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PgUpload {
  private readonly destroyRef = inject(DestroyRef);
  private readonly failures = inject(Failures);
  private readonly http = inject(HttpClient);
  private readonly toastService = inject(ToastService);
  protected readonly icons = { cameraOutline, closeCircle };

  readonly address = input.required<string>();
  /** MIME types, joined by commas; everything else is refused. */
  readonly accept = input('image/*');
  readonly showButton = input(true);
  readonly fileList = model<UploadChange[]>([]);
  readonly Change = output<{ file: UploadChange }>();

  protected pick(field: HTMLInputElement): void {
    const [file] = field.files ?? [];
    // The same file may be chosen again.
    field.value = '';
    if (file) this.upload(file);
  }

  protected remove(file: UploadChange): void {
    this.fileList.update((files) => files.filter((one) => one !== file));
    this.Change.emit({ file: { ...file, status: 'removed' } });
  }

  private upload(file: File): void {
    const uid = Math.random().toString(36).slice(2);
    const { name, type, size } = file;
    if (!this.isAccepted(type)) {
      void this.toastService.dangerTopToast(wrongType);
      return;
    }
    this.fileList.update((files) => [...files, { uid, name, type, size, status: 'uploading', percent: 0 }]);

    const isHere = () => this.fileList().some((one) => one.uid === uid);
    let thumbnail = '';
    const send = (photo: File) => {
      thumbnail = URL.createObjectURL(photo);
      this.tell(uid, { thumbnail, size: photo.size });
      const body = new FormData();
      body.append('file', photo);
      return this.http.post(this.address(), body, {
        headers: { 'X-Requested-With': 'XMLHttpRequest' },
        reportProgress: true,
        observe: 'events',
      });
    };
    from(isLarge(file) ? smaller(file).catch(() => file) : [file])
      .pipe(
        switchMap(send),
        // Ends the upload when the picture is removed meanwhile.
        takeWhile(isHere),
        takeUntilDestroyed(this.destroyRef),
        finalize(() => URL.revokeObjectURL(thumbnail)),
      )
      .subscribe({
        next: (event) => {
          if (event.type === HttpEventType.UploadProgress) {
            this.tell(uid, { percent: Math.round((100 * event.loaded) / (event.total || size)) });
          } else if (event.type === HttpEventType.Response) {
            this.complete(uid, event.body);
          }
        },
        error: (reason: unknown) => {
          if (isHere()) this.failures.tell(reason);
          this.tell(uid, { status: 'error' });
        },
      });
  }

  private complete(uid: string, response: unknown): void {
    const url = typeof response === 'string' ? response : (response as { full_url?: string } | null)?.full_url;
    if (!response) void this.toastService.dangerTopToast(noAnswer);
    this.tell(uid, response ? { status: 'complete', response, url, thumbnail: undefined } : { status: 'error' });
  }

  private tell(uid: string, news: Partial<UploadChange>): void {
    const before = this.fileList().find((one) => one.uid === uid);
    if (!before) return;
    const file = { ...before, ...news };
    this.fileList.update((files) =>
      file.status === 'error'
        ? files.filter((one) => one !== before)
        : files.map((one) => (one === before ? file : one)),
    );
    this.Change.emit({ file });
  }

  private isAccepted(type: string): boolean {
    return this.accept()
      .split(',')
      .some((accepted) => type === accepted || (accepted.endsWith('/*') && type.startsWith(accepted.slice(0, -1))));
  }
}
