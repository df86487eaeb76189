import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';

import { AlertService } from '@/core/feedback/alert-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';
import { FileUpload } from '@/shared/upload/file-upload';
import { UploadFile, isUploading } from '@/shared/upload/upload-file';

@Component({
  selector: 'app-avatar-edit-modal',
  imports: [FileUpload, IonContent, ModalHeader, TranslatePipe],
  template: `
    <ion-header appModal="사진 변경" (closed)="close()" />
    <ion-content class="padded">
      <app-file-upload [obj]="obj" [(fileList)]="fileList" [limitCount]="1" />
    </ion-content>
    <footer class="action-bar">
      <button class="button main wide" type="button" [disabled]="sending() || isUploading()" (click)="confirm()">
        {{ '확인' | translate }}
      </button>
    </footer>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvatarEditModal implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly overlay = inject(OwnOverlay);
  private readonly userService = inject(UserService);

  readonly user = input.required<User>();
  readonly saved = input.required<() => void>();
  protected readonly obj: { files: UploadFile[] } = { files: [] };
  protected readonly fileList = signal<UploadFile[]>([]);
  protected readonly isUploading = isUploading(this.fileList);
  protected readonly sending = busy();

  ngOnInit(): void {
    const { name, avatar_url } = this.user();
    if (!avatar_url) return;
    this.obj.files = [{ id: '1', name, url: avatar_url, status: 'done', type: 'avatar' }];
    this.fileList.set([...this.obj.files]);
  }

  protected confirm(): void {
    void this.alertService.confirm('사진을 변경하시겠습니까?', () => void this.save());
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  private async save(): Promise<void> {
    const { id } = this.user();
    const change = { id, files: this.obj.files };
    try {
      await this.sending.run(() => this.userService.updateUserProfile(change));
      this.saved()();
      await this.overlay.close(undefined, 'update');
    } catch {
      // The user has seen the error; what was chosen stays for another try.
    }
  }
}
