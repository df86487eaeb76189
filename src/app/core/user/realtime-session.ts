import { Injectable } from '@angular/core';

/** The sign-in to the realtime database. `core/` may not import the real class: `app.config.ts` puts it here. */
@Injectable({ providedIn: 'root' })
export class RealtimeSession {
  firebaseLogout(): Promise<void> {
    return Promise.resolve();
  }
}
