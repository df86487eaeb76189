import { DestroyRef, Directive, inject, input, model } from '@angular/core';
import { cameraOutline, closeCircle } from 'ionicons/icons';

import { holdsUnsavedWork } from '@/core/device/unsaved-work';
import { environment } from '@/core/environment';
import { Shell } from '@/platform/shell';

import { FileuploadNativeService } from './fileupload-native-service';
import { UploadChange, UploadFile, filesAfter, isUploading } from './upload-file';

/** What the two picture fields share. They differ in where the record keeps its pictures. */
@Directive()
export abstract class PictureField {
  private readonly destroyRef = inject(DestroyRef);
  private readonly native = inject(FileuploadNativeService);
  protected readonly isNative = inject(Shell).isNative;
  protected readonly icons = { cameraOutline, closeCircle };
  protected readonly address = environment.fileUploadUrl;
  protected abstract readonly kind: string;

  /** What the field shows. */
  readonly fileList = model<UploadFile[]>([]);
  readonly limitCount = input(15);

  constructor() {
    holdsUnsavedWork(isUploading(this.fileList));
  }

  protected abstract recordFiles(): UploadFile[];

  protected handleChange({ file }: { file: UploadChange }): void {
    this.replace(filesAfter(this.recordFiles(), file, this.kind));
  }

  protected selectImage(): void {
    void this.native.choose(async (source) => {
      const taken = await this.native.take(source);
      this.fileList.update((files) => [...files, taken]);
      // The picture may be taken away, or its page left, before the upload ends.
      const isAwaited = () => !this.destroyRef.destroyed && this.fileList().includes(taken);
      let sent: UploadFile | undefined;
      try {
        sent = await this.native.send(taken, '', isAwaited);
      } finally {
        if (isAwaited()) this.settle(taken, sent);
      }
    });
  }

  protected deleteFile(file: UploadFile, index: number): void {
    this.fileList.update((files) => files.filter((_, i) => i !== index));
    this.replace(filesAfter(this.recordFiles(), { ...file, status: 'removed' }, this.kind));
    if (!file.id) void this.native.deleteFile(file);
  }

  /** Replaces the device's picture by the uploaded one, or takes it away after a failure. */
  private settle(taken: UploadFile, sent?: UploadFile): void {
    this.fileList.update((files) => files.flatMap((file) => (file === taken ? (sent ?? []) : file)));
    if (sent) this.replace([...this.recordFiles(), sent]);
  }

  /**
   * The owning form holds this very list, so it changes in place. New pictures stand in it as they are shown, however
   * long each took to arrive: lists show a dish or shop by its first one.
   */
  private replace(files: UploadFile[]): void {
    const kept = this.recordFiles();
    const shown = this.fileList().map(({ uid }) => uid);
    kept.splice(0, kept.length, ...[...files].sort((a, b) => shown.indexOf(a.uid) - shown.indexOf(b.uid)));
  }
}
