import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  defer,
  distinctUntilChanged,
  exhaustMap,
  expand,
  fromEvent,
  map,
  merge,
  of,
  shareReplay,
  switchMap,
  timer,
} from 'rxjs';

import { Shell } from './shell';

const patience = 5000;
const shortestPause = 250;

/** Whether the device is connected at all; reports each change. */
@Injectable({ providedIn: 'root' })
export class Network {
  private readonly doubts = new Subject<void>();

  readonly status: Observable<boolean> = (inject(Shell).isNative ? deviceStatus() : browserStatus(this.doubts)).pipe(
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  /** Call this when a request went unanswered: the line may be dead although the browser says otherwise. */
  doubt(): void {
    this.doubts.next();
  }
}

/** Browsers may be wrong, in both directions: asks whether the app's own server can be reached. */
function browserStatus(doubts: Observable<unknown>): Observable<boolean> {
  const guesses = merge(fromEvent(window, 'online'), fromEvent(window, 'offline'), navigator.onLine ? EMPTY : of(0));
  return merge(guesses, doubts).pipe(exhaustMap(untilReached));
}

function untilReached(): Observable<boolean> {
  const asked = defer(() =>
    // Past the service worker, which answers in the network's place.
    fetch('robots.txt?ngsw-bypass', { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(patience) }),
  ).pipe(
    map(() => true),
    catchError(() => of(false)),
  );
  // Short at first: most lines are soon back, and until then nobody can order.
  const pause = (tries: number) => timer(Math.min(shortestPause * 2 ** tries, patience));
  return asked.pipe(expand((reached, tries) => (reached ? EMPTY : pause(tries).pipe(switchMap(() => asked)))));
}

function deviceStatus(): Observable<boolean> {
  return new Observable((subscriber) => {
    import('@capacitor/network')
      .then(async ({ Network: plugin }) => {
        const handle = await plugin.addListener('networkStatusChange', ({ connected }) => subscriber.next(connected));
        if (subscriber.closed) await handle.remove();
        else subscriber.add(() => void handle.remove());
        // The plugin tells changes only, and the app may start without a line.
        if (!(await plugin.getStatus()).connected) subscriber.next(false);
      })
      .catch((error: unknown) => console.warn('network', error));
  });
}
