import { Injectable, inject } from '@angular/core';
import { SwUpdate } from '@angular/service-worker';
import { Observable, filter, map } from 'rxjs';

/** New versions of the installed web app, as its service worker finds them. */
@Injectable({ providedIn: 'root' })
export class AppUpdates {
  private readonly worker = inject(SwUpdate);

  readonly isEnabled = this.worker.isEnabled;
  readonly ready: Observable<void> = this.worker.versionUpdates.pipe(
    filter(({ type }) => type === 'VERSION_READY'),
    map(() => undefined),
  );

  check = () => this.worker.checkForUpdate();
  activate = () => this.worker.activateUpdate();
}
