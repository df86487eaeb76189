import { Injectable, inject } from '@angular/core';

import { GaService } from '@/core/analytics/ga-service';
import { AppsFlyerService } from '@/core/device/apps-flyer-service';
import { AppEventService } from '@/core/market/app-event-service';
import { UserService } from '@/core/user/user-service';

const pause = 10_000;

/** Reports a call to a shop as a likely purchase, and several within seconds as one. Each screen provides its own. */
@Injectable()
export class CallTracking {
  private readonly appEventService = inject(AppEventService);
  private readonly appsFlyerService = inject(AppsFlyerService);
  private readonly gaService = inject(GaService);
  private readonly userService = inject(UserService);
  private lastCallTrackedAt = 0;

  call(shopId: string): void {
    void this.appsFlyerService.logEvent('call');
    if (Date.now() - this.lastCallTrackedAt < pause) return;
    this.lastCallTrackedAt = Date.now();
    void this.track(shopId);
  }

  private async track(shop_id: string): Promise<void> {
    const user_id = (await this.userService.getCurrentUser())?.id;
    const values = { label: 'shop', shop_id, user_id };
    this.appEventService.add({ category: 'call_purchase', shop_id, user_id }).subscribe({ error: () => {} });
    this.gaService.track('call_completed', values);
    void this.appsFlyerService.logEvent('call_completed', 0, 'USD', values);
  }
}
