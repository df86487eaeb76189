import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';

import { PgUpload } from './pg-upload';
import { PictureField } from './picture-field';
import { UploadFile } from './upload-file';

/** The pictures of a record that has a list of files: a review, a person. */
@Component({
  selector: 'app-file-upload',
  imports: [IonIcon, PgUpload, TranslatePipe],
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
