import { DOCUMENT, Injectable, inject } from '@angular/core';

import { Analytics } from '@/platform/analytics';
import { Shell } from '@/platform/shell';

import { environment } from '../environment';
import { LazyLoadScriptService } from '../language/lazy-load-script-service';

export interface EventFields {
  label?: string;
  price?: number;
  currency?: string;
  [name: string]: unknown;
}

type Tag = (...command: unknown[]) => void;

const triesAfterFirst = 3;

/** Analytics events: Firebase Analytics on the device, the Google tag in the browser. */
@Injectable({ providedIn: 'root' })
export class GaService {
  private readonly shell = inject(Shell);
  private readonly analytics = inject(Analytics);
  private readonly scripts = inject(LazyLoadScriptService);
  private readonly document = inject(DOCUMENT);
  private readonly measurementId = environment.firebase.measurementId;

  startTracking(): void {
    if (this.shell.isNative) {
      this.analytics.enable().catch((error: unknown) => console.error('[GA] logEvent exception:', error));
      return;
    }
    const id = this.measurementId;
    if (!id) return;
    this.scripts.loadGoogleAnalyticsLib(`https://www.googletagmanager.com/gtag/js?id=${id}`).subscribe({
      complete: () => this.scripts.loadGoogleAnalytics(id),
      error: () => console.warn('Fail loadGoogleAnalyticsLib'),
    });
  }

  track(name: string, fields: EventFields = {}): void {
    if (this.shell.isNative) void this.nativeTrackEvent(name, fields);
    else if (this.measurementId) this.webTrackEvent(name, fields);
  }

  async nativeTrackEvent(name: string, fields: EventFields = {}): Promise<void> {
    try {
      await this.analytics.logEvent(name, this.record(fields));
    } catch (error) {
      console.error('[GA] logEvent error:', error);
    }
  }

  webTrackEvent(name: string, fields: EventFields = {}, attempt = 0): void {
    const { gtag } = this.document.defaultView as unknown as { gtag?: Tag };
    if (gtag) {
      gtag('event', name, this.record(fields));
      return;
    }
    console.warn(`The Google tag is not ready (${attempt}/${triesAfterFirst})`);
    if (attempt < triesAfterFirst) setTimeout(() => this.webTrackEvent(name, fields, attempt + 1), 500);
    else console.error(`Failed to send GA4 event after 3 attempts: ${name}`);
  }

  private record({ label, price, currency, ...others }: EventFields): Record<string, unknown> {
    return {
      ...(label && { label }),
      ...(price !== undefined && price !== null && { value: price }),
      ...(currency && { currency }),
      ...others,
    };
  }
}
