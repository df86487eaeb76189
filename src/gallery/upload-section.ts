import { ChangeDetectionStrategy, Component } from '@angular/core';

import { environment } from '@/core/environment';
import { FileUpload } from '@/shared/upload/file-upload';
import { ImageUpload } from '@/shared/upload/image-upload';
import { PgUpload } from '@/shared/upload/pg-upload';
import { UploadFile } from '@/shared/upload/upload-file';

import { Piece } from './piece';
import { pictures } from './pictures';

@Component({
  selector: 'app-upload-section',
  imports: [FileUpload, ImageUpload, PgUpload, Piece],
  template: `
    <app-piece name="pg-upload"><pg-upload [address]="address" /></app-piece>
    <app-piece name="app-image-upload"><app-image-upload [files]="files" [fileList]="files" /></app-piece>
    <app-piece name="app-image-upload: full">
      <app-image-upload [files]="files" [fileList]="files" [limitCount]="3" />
    </app-piece>
    <app-piece name="app-file-upload"><app-file-upload [obj]="{ files }" [fileList]="files" /></app-piece>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadSection {
  protected readonly address = environment.fileUploadUrl;
  protected readonly files = pictures
    .slice(0, 3)
    .map((url, id): UploadFile => ({ id, url, name: `Picture ${id + 1}`, status: 'done' }));
}
