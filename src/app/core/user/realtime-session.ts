import { Injectable } from '@angular/core';

/** The sign-in to the realtime database, which stands above this floor. The shell puts the real one here. */
@Injectable({ providedIn: 'root' })
export class RealtimeSession {
  firebaseLogout(): Promise<void> {
    return Promise.resolve();
  }
}
