import { Injectable, InjectionToken, inject } from '@angular/core';
import type { ConnectionStatus } from '@capacitor/network';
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

/** An address that answers whenever the backend can be reached. The app gives it; tests have none. */
export const BACKEND_PROBE = new InjectionToken<string>('backend probe', { factory: () => '' });

/** Whether the device is connected at all; reports each change. */
@Injectable({ providedIn: 'root' })
export class Network {
  private readonly doubts = new Subject<void>();

  readonly status: Observable<boolean> = (inject(Shell).isNative
    ? deviceStatus(inject(BACKEND_PROBE))
    : browserStatus(this.doubts)
  ).pipe(distinctUntilChanged(), shareReplay({ bufferSize: 1, refCount: true }));

  /** Call this when a request went unanswered: the line may be dead although the browser says otherwise. */
  doubt(): void {
    this.doubts.next();
  }
}

/** Browsers may be wrong, in both directions: asks whether the app's own server can be reached. */
function browserStatus(doubts: Observable<unknown>): Observable<boolean> {
  const guesses = merge(fromEvent(window, 'online'), fromEvent(window, 'offline'), navigator.onLine ? EMPTY : of(0));
  // Past the service worker, which answers in the network's place.
  return merge(guesses, doubts).pipe(exhaustMap(() => untilReached('robots.txt?ngsw-bypass')));
}

function untilReached(address: string): Observable<boolean> {
  const asked = defer(() =>
    fetch(address, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal: AbortSignal.timeout(patience) }),
  ).pipe(
    map(() => true),
    catchError(() => of(false)),
  );
  // Short at first: most lines are soon back, and until then nobody can order.
  const pause = (tries: number) => timer(Math.min(shortestPause * 2 ** tries, patience));
  return asked.pipe(expand((reached, tries) => (reached ? EMPTY : pause(tries).pipe(switchMap(() => asked)))));
}

function deviceStatus(backend: string): Observable<boolean> {
  return new Observable<ConnectionStatus>((subscriber) => {
    import('@capacitor/network')
      .then(async ({ Network: plugin }) => {
        const handle = await plugin.addListener('networkStatusChange', (now) => subscriber.next(now));
        if (subscriber.closed) await handle.remove();
        else subscriber.add(() => void handle.remove());
        // The plugin tells changes only, and the app may start without a line.
        const now = await plugin.getStatus();
        if (!now.connected) subscriber.next(now);
      })
      .catch((error: unknown) => console.warn('network', error));
  }).pipe(
    // Android also tells each change of the signal.
    distinctUntilChanged((a, b) => a.connected === b.connected && a.connectionType === b.connectionType),
    // And it calls a network unconnected on which it hasn't reached Google, as with some VPNs: asks the backend.
    switchMap(({ connected, connectionType }) =>
      connected || connectionType === 'none' ? of(connected) : untilReached(backend),
    ),
  );
}
