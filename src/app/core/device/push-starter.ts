import { Injectable } from '@angular/core';

/** Starts push messages, which stand above this floor. The shell puts the real one here. */
@Injectable({ providedIn: 'root' })
export class PushStarter {
  init(): Promise<void> {
    return Promise.resolve();
  }
}
