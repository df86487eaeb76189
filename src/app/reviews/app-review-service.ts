import { Injectable, inject } from '@angular/core';

import { environment } from '@/core/environment';
import { AlertService } from '@/core/feedback/alert-service';
import { AppStorage } from '@/core/storage/app-storage';
import { DatetimeStorage } from '@/core/storage/datetime-storage';
import { InstalledApp } from '@/platform/installed-app';
import { Shell } from '@/platform/shell';
import { StoreRating } from '@/platform/store-rating';

/** Invites a content customer to rate the app in the store: once on a device, and never in a browser. */
@Injectable({ providedIn: 'root' })
export class AppReviewService {
  private readonly alertService = inject(AlertService);
  private readonly appStorage = inject(AppStorage);
  private readonly datetimeStorage = inject(DatetimeStorage);
  private readonly installedApp = inject(InstalledApp);
  private readonly shell = inject(Shell);
  private readonly storeRating = inject(StoreRating);

  /** Doesn't wait for the answer, and ignores failures. */
  async invite(): Promise<void> {
    try {
      if (!this.shell.isNative || !(await this.appStorage.getIsAppReview())) return;
      if (!(await this.datetimeStorage.getIsAgo('request_review', 0))) return;
      if (this.shell.isAndroid && (await this.storeRating.ask())) return;
      await this.alertService.confirm(
        'Tovelo 앱에 대해서 어떻게 생각하세요?',
        () => void this.openStore().catch(() => undefined),
        '앱 리뷰를 남겨주시면 서비스를 개선하는데 큰 도움이 됩니다',
        '이동',
      );
    } catch {
      // After a failure nobody is asked again, either.
    }
  }

  private openStore(): Promise<void> {
    const { androidPackage, appStoreId } = environment;
    return this.installedApp.openStorePage(this.shell.isAndroid ? androidPackage : `id${appStoreId}`);
  }
}
