import { Injectable, inject } from '@angular/core';

import { Tracking } from '@/platform/tracking';

/** Apple has people asked before an app uses the number (IDFA) by which advertisers know their device. */
@Injectable({ providedIn: 'root' })
export class IdfaService {
  private readonly tracking = inject(Tracking);

  /** Asks whether apps may follow the person, unless that is answered. */
  async init(): Promise<void> {
    const plugin = await this.tracking.plugin();
    if (!plugin) {
      console.warn('no tracking question here');
      return;
    }
    try {
      const { trackingLimited, trackingPermission } = await plugin.getInfo();
      if (trackingLimited && trackingPermission === 'notDetermined') await this.requestPermission();
    } catch (error) {
      console.warn('tracking question', error);
    }
  }

  async requestPermission(): Promise<void> {
    try {
      const answer = await (await this.tracking.plugin())?.requestPermission();
      console.info('tracking', answer?.trackingPermission);
    } catch (error) {
      console.warn('tracking question', error);
    }
  }
}
