import { Injectable, inject } from '@angular/core';
import { SwUpdate } from '@angular/service-worker';
import { EMPTY, Observable, filter, fromEvent, map, of, take } from 'rxjs';

/** New versions of the installed web app, as its service worker finds them. */
@Injectable({ providedIn: 'root' })
export class AppUpdates {
  private readonly worker = inject(SwUpdate);

  readonly isEnabled = this.worker.isEnabled;
  readonly ready: Observable<void> = this.worker.versionUpdates.pipe(
    filter(({ type }) => type === 'VERSION_READY'),
    map(() => undefined),
  );

  /** The worker answers this page's requests; at a first visit it comes late. */
  working(): Observable<unknown> {
    if (!this.isEnabled) return EMPTY;
    const { serviceWorker } = navigator;
    return serviceWorker.controller ? of(true) : fromEvent(serviceWorker, 'controllerchange').pipe(take(1));
  }

  check = () => this.worker.checkForUpdate();
  activate = () => this.worker.activateUpdate();

  /**
   * Whether there is a newer version than this page's; the next load then brings it. The page itself may get no more of
   * its own code from then on, so `mayTake` is asked just before.
   */
  async takeNewer(mayTake: () => boolean): Promise<boolean> {
    if (this.isEnabled && navigator.serviceWorker.controller) {
      await this.check();
      return mayTake() && this.activate();
    }
    const main = document.querySelector<HTMLScriptElement>('script[src*="main-"]');
    const index = await fetch(document.baseURI, { cache: 'no-store' });
    return !!main && index.ok && !(await index.text()).includes(main.getAttribute('src')!) && mayTake();
  }
}
