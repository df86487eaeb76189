import { inject } from '@angular/core';

import { SoundService } from '@/core/feedback/sound-service';
import { pause } from '@/core/pause';

/**
 * What a pull to refresh does on every screen: a tick at once, the work, a tick when it has ended.
 * The work ends the control itself, as `pagedList` does with the event it is given.
 *
 *   readonly pull = pullToRefresh((event) => this.list.refresh(event));
 *
 *   <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
 */
export function pullToRefresh(work: (event: Event) => Promise<unknown>): (event: Event) => Promise<void> {
  const sounds = inject(SoundService);
  return async (event) => {
    void sounds.playPull();
    // The control settles first; a list that changes under it jumps.
    await pause(500);
    await work(event);
    await pause(300);
    void sounds.playPullFinish();
  };
}
