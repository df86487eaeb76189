import { Injectable, inject } from '@angular/core';
import { SwUpdate } from '@angular/service-worker';
import { EMPTY, Observable, filter, fromEvent, map, of, take } from 'rxjs';

const replaced = 'tovelo:replaced-versions';

/** New versions of the installed web app, as its service worker finds them. */
@Injectable({ providedIn: 'root' })
export class AppUpdates {
  private readonly worker = inject(SwUpdate);

  readonly isEnabled = this.worker.isEnabled;
  readonly ready: Observable<void> = this.worker.versionUpdates.pipe(
    filter(({ type }) => type === 'VERSION_READY'),
    map(() => undefined),
  );

  /** Emits once the worker answers this page's requests, which is late at a first visit. */
  working(): Observable<unknown> {
    if (!this.isEnabled) return EMPTY;
    const { serviceWorker } = navigator;
    return serviceWorker.controller ? of(true) : fromEvent(serviceWorker, 'controllerchange').pipe(take(1));
  }

  check = () => this.worker.checkForUpdate();
  activate = () => this.worker.activateUpdate();

  /**
   * Whether there is a newer version, which the next load then brings. From then on this page may no longer find its
   * own code, so `mayTake` is asked just before.
   */
  async takeNewer(mayTake: () => boolean): Promise<boolean> {
    const main = document.querySelector('script[src*="main-"]')?.getAttribute('src');
    // Past the worker, which would answer with this page's version.
    const index = await fetch(new URL('?ngsw-bypass', document.baseURI), { cache: 'no-store' });
    if (!main || !index.ok || (await index.text()).includes(main)) return false;
    // A reload for this has brought the same version: people decide when to try again.
    const before = sessionStorage.getItem(replaced) ?? '';
    if (before.includes(main)) return false;
    const hasWorker = this.isEnabled && !!navigator.serviceWorker.controller;
    if (hasWorker) await this.check();
    if (!mayTake()) return false;
    sessionStorage.setItem(replaced, `${before} ${main}`);
    // Does nothing if the worker has started with the newer version already.
    if (hasWorker) await this.activate();
    return true;
  }
}
