import { Injectable, inject } from '@angular/core';
import { Observable, distinctUntilChanged, fromEvent, map, merge, shareReplay } from 'rxjs';

import { Shell } from './shell';

/** Whether the device is connected at all; reports each change. */
@Injectable({ providedIn: 'root' })
export class Network {
  readonly status: Observable<boolean> = (inject(Shell).isNative ? deviceStatus() : browserStatus()).pipe(
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: true }),
  );
}

function browserStatus(): Observable<boolean> {
  return merge(fromEvent(window, 'online'), fromEvent(window, 'offline')).pipe(map(() => navigator.onLine));
}

function deviceStatus(): Observable<boolean> {
  return new Observable((subscriber) => {
    void import('@capacitor/network').then(async ({ Network: plugin }) => {
      const handle = await plugin.addListener('networkStatusChange', ({ connected }) => subscriber.next(connected));
      if (subscriber.closed) await handle.remove();
      else subscriber.add(() => void handle.remove());
    });
  });
}
