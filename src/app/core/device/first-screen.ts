import { ApplicationRef, Injectable, inject, signal } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { NEVER, debounceTime, filter, firstValueFrom, merge, startWith, switchMap, take, timer } from 'rxjs';

const patience = 8000;
/** Pages read stored data before they send requests: a pause this short isn't the end. */
const breath = 300;

/** Tells when the first page is complete. Everything else waits for that, to leave it the line and the processor. */
@Injectable({ providedIn: 'root' })
export class FirstScreen {
  private readonly app = inject(ApplicationRef);
  private readonly router = inject(Router);

  /** For the parts of a page that are further down. */
  readonly isShown = signal(false);

  /** Resolves once the first page has its data, or after 8 seconds. A navigation meanwhile starts the wait again. */
  readonly shown = new Promise<void>((resolve) => {
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationStart || event instanceof NavigationEnd),
        startWith(undefined),
        switchMap((event) =>
          merge(
            timer(patience),
            event instanceof NavigationEnd ? this.app.isStable.pipe(debounceTime(breath), filter(Boolean)) : NEVER,
          ),
        ),
        take(1),
      )
      .subscribe(() => {
        this.isShown.set(true);
        resolve();
      });
  });

  /** Resolves when no page is loading code or data, or after 8 seconds. */
  async quiet(): Promise<void> {
    await firstValueFrom(merge(this.app.isStable.pipe(filter(Boolean)), timer(patience)));
  }
}
