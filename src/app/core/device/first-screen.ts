import { ApplicationRef, Injectable, inject, signal } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { NEVER, debounceTime, filter, firstValueFrom, merge, startWith, switchMap, take, timer } from 'rxjs';

const patience = 8000;
/** A page reads what it remembers before it asks for more. */
const breath = 300;

/** What people came for goes first. Everything else needs the line and the processor, too, and begins after this. */
@Injectable({ providedIn: 'root' })
export class FirstScreen {
  private readonly app = inject(ApplicationRef);
  private readonly router = inject(Router);

  /** For what a page shows further down. */
  readonly isShown = signal(false);

  /** The first page has what it asked for, or has waited long enough. Whoever taps on has come for the next one. */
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

  /** Nobody waits for a page, neither for its code nor for what it asks for; or they have waited long enough. */
  async quiet(): Promise<void> {
    await firstValueFrom(merge(this.app.isStable.pipe(filter(Boolean)), timer(patience)));
  }
}
