import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { UserService } from '@/core/user/user-service';

/** The way to a question for a shop, which its own owner and visitors can't ask. */
@Injectable({ providedIn: 'root' })
export class Inquiry {
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  async gotoQuestion({ id, user_id }: Pick<Shop, 'id' | 'user_id'>): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!user?.id) {
      void this.soundService.playError();
      await this.router.navigateByUrl('/session/login');
    } else if (sameId(user.id, user_id)) {
      void this.toastService.warningBottomToast('자신의 상점에 문의 할 수 없습니다');
      void this.soundService.playError();
    } else {
      void this.soundService.playSelection();
      await this.router.navigate(['/shops', id, 'question']);
    }
  }
}
