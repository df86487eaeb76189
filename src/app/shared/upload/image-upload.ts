import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Icon } from '@/core/icon';

import { PgUpload } from './pg-upload';
import { PictureField } from './picture-field';
import { UploadFile } from './upload-file';

/** The pictures of a shop or product, kept in the form's own list. */
@Component({
  selector: 'app-image-upload',
  imports: [Icon, PgUpload, TranslatePipe],
  templateUrl: './picture-field.html',
  styleUrl: './pg-upload.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageUpload extends PictureField {
  readonly files = input<UploadFile[]>([]);
  protected readonly kind = 'picture';
  protected readonly accept = 'image/*';
  protected recordFiles = () => this.files();
}

export const ImageUploadModule = [ImageUpload] as const;
