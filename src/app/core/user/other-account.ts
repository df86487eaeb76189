import { Injectable, inject } from '@angular/core';

import { UnsavedWork } from '../device/unsaved-work';
import { AlertService } from '../feedback/alert-service';
import { SignedIn } from '../storage/signed-in';

/** Loads this page anew after another window of the browser has signed in or out. */
@Injectable({ providedIn: 'root' })
export class OtherAccount {
  private readonly alertService = inject(AlertService);
  private readonly signedIn = inject(SignedIn);
  private readonly unsaved = inject(UnsavedWork);
  private isAsking = false;

  init(): void {
    const look = () => void this.look();
    this.signedIn.onOtherWindow(look);
    // A page in the background may have slept through it.
    addEventListener('pageshow', look);
    addEventListener('visibilitychange', look);
  }

  /** Resolves to whether another window has changed the sign-in. */
  async look(): Promise<boolean> {
    const isReplaced = await this.signedIn.isReplaced();
    if (isReplaced && !this.isAsking) void this.beginAnew();
    return isReplaced;
  }

  private async beginAnew(): Promise<void> {
    if (this.unsaved.exists()) {
      this.isAsking = true;
      const question = await this.alertService.confirm(
        '다른 창에서 로그인 상태가 바뀌었습니다',
        () => this.reload(),
        '새로고침이 필요합니다. 저장하지 않은 내용은 사라집니다',
        '새로고침',
      );
      await question.onDidDismiss();
      this.isAsking = false;
    }
    await this.unsaved.gone();
    this.reload();
  }

  private reload(): void {
    location.reload();
  }
}
