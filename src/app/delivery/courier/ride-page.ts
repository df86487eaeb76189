import { Injectable, inject } from '@angular/core';

import { Shell } from '@/platform/shell';
import { InAppBrowserService } from '@/shared/outside/in-app-browser-service';

/** The courier's own page about a ride, with its driver on a map. */
@Injectable({ providedIn: 'root' })
export class RidePage {
  private readonly inAppBrowser = inject(InAppBrowserService);
  private readonly shell = inject(Shell);

  open(address: string | null | undefined): void {
    if (!address) return;
    if (this.shell.isNative) this.inAppBrowser.blank(address);
    else this.inAppBrowser.system(address);
  }
}

/** Drivers' numbers arrive with and without a plus sign. */
export const callLink = (phone: string | undefined): string => `tel:+${(phone ?? '').replace(/^\++/, '')}`;
