import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Icon } from '@/core/icon';

import { PgUpload } from './pg-upload';
import { PictureField } from './picture-field';
import { UploadFile } from './upload-file';

/** The pictures of a record that has a list of files: a review, a person. */
@Component({
  selector: 'app-file-upload',
  imports: [Icon, PgUpload, TranslatePipe],
  templateUrl: './picture-field.html',
  styleUrl: './pg-upload.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileUpload extends PictureField {
  readonly obj = input.required<{ files: UploadFile[] }>();
  protected readonly kind = 'obj-image';
  protected readonly accept = 'image/png,image/jpeg,image/gif';
  protected recordFiles = () => this.obj().files;
}
