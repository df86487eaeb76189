import { ApplicationRef, Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { debounceTime, filter, merge, switchMap, take, timer } from 'rxjs';

const patience = 5000;
/** A page reads what it remembers before it asks for more. */
const breath = 300;

/** What people came for goes first. Everything else needs the line and the processor, too, and begins after this. */
@Injectable({ providedIn: 'root' })
export class FirstScreen {
  private readonly app = inject(ApplicationRef);
  private readonly router = inject(Router);

  /** The first page has what it asked for, or has waited long enough. */
  readonly shown = new Promise<void>((resolve) => {
    const filled = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      switchMap(() => this.app.isStable.pipe(debounceTime(breath), filter(Boolean))),
    );
    merge(filled, timer(patience))
      .pipe(take(1))
      .subscribe(() => resolve());
  });
}
