import { Injectable, inject } from '@angular/core';

import { pluginIfThere } from './native-plugin';
import { Shell } from './shell';

interface RatingPlugin {
  requestReview(): Promise<void>;
}

/** The store's own question for stars, which a device may show without leaving the app. */
@Injectable({ providedIn: 'root' })
export class StoreRating {
  private readonly shell = inject(Shell);
  private readonly plugin = pluginIfThere<RatingPlugin>('InAppReview');

  /** Answers false where there is none. */
  async ask(): Promise<boolean> {
    const plugin = this.shell.isNative ? await this.plugin() : undefined;
    void plugin?.requestReview().catch(() => undefined);
    return !!plugin;
  }
}
