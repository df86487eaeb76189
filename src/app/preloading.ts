import { Injectable, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, Observable, catchError, from, switchMap } from 'rxjs';

import { FirstScreen } from '@/core/device/first-screen';

const idle = () =>
  new Promise<void>((resolve) => {
    // What the person does comes first; Safari has no idle callback.
    if ('requestIdleCallback' in window) requestIdleCallback(() => resolve(), { timeout: 10_000 });
    else setTimeout(resolve, 2000);
  });

/** After the first page the others come in the background, in quiet moments, unless the person saves data. */
@Injectable({ providedIn: 'root' })
export class QuietPreloading implements PreloadingStrategy {
  private last = inject(FirstScreen).shown;

  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    const { connection } = navigator as { connection?: { saveData?: boolean } };
    if (connection?.saveData) return EMPTY;
    this.last = this.last.then(idle);
    return from(this.last).pipe(
      switchMap(load),
      // The page comes with its first visit, then. One failure left to the router would end all preloading.
      catchError(() => EMPTY),
    );
  }
}
