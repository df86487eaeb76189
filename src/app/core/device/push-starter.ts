import { Injectable } from '@angular/core';

/** Starts push messages. `core/` may not import the real class: `app.config.ts` puts it here. */
@Injectable({ providedIn: 'root' })
export class PushStarter {
  init(): Promise<void> {
    return Promise.resolve();
  }
}
