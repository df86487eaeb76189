import { Injectable, inject } from '@angular/core';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { DeviceClipboard } from '@/platform/clipboard';

const copied = {
  메세지가: '메세지가 복사되었습니다',
  계좌번호가: '계좌번호가 복사되었습니다',
  주소가: '주소가 복사되었습니다',
};

/** Copies, and says so only when it is true: people paste account numbers. */
@Injectable({ providedIn: 'root' })
export class CopyService {
  private readonly clipboard = inject(DeviceClipboard);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);

  async copyAccount(text: string | null | undefined): Promise<void> {
    if (text !== null && text !== undefined) await this.copyText(text.replace(/[^0-9]/g, ''), '계좌번호가');
  }

  /** Rejects only when `text` does. One that is still being loaded is given as a promise, during the tap. */
  async copyText(text: string | Promise<string>, subject: keyof typeof copied = '메세지가'): Promise<void> {
    try {
      await this.clipboard.write(text);
    } catch (error) {
      await text;
      console.warn('clipboard', error);
      void this.toastService.warningBottomToast('복사하지 못했습니다');
      return;
    }
    void this.soundService.playSelection();
    void this.toastService.warningBottomToast(copied[subject]);
  }
}
