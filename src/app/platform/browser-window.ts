import { Injectable, SecurityContext, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { NavigationStart, Router } from '@angular/router';
import { Observable, Subject, filter } from 'rxjs';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

/** Settings of the app's own browser window. */
export interface WindowOptions {
  closebuttoncaption: string;
  hardwareback?: 'yes' | 'no';
  clearcache?: 'yes';
  clearsessioncache?: 'yes';
  [setting: string]: string | undefined;
}

interface WindowPlugin {
  open(options: { url: string; settings: WindowOptions }): Promise<void>;
  executeScript(options: { code: string }): Promise<void>;
  close(): Promise<void>;
  addListener(
    event: string,
    handler: (data: { url?: string; data?: { action?: string }; message?: string }) => void,
  ): Promise<{
    remove(): Promise<void>;
  }>;
}

/** An open window: what happens in it, and how to close it. */
export interface BrowserHandle {
  loadStart: Observable<{ url: string }>;
  loadStop: Observable<{ url: string }>;
  loadError: Observable<{ message?: string }>;
  message: Observable<{ data: { action?: string } }>;
  exit: Observable<void>;
  /** Emits when the window couldn't be opened. */
  refused: Observable<void>;
  executeScript(code: string): Promise<void>;
  close(): Promise<void>;
}

const patience = 10_000;

@Injectable({ providedIn: 'root' })
export class BrowserWindow {
  private readonly sanitizer = inject(DomSanitizer);
  private readonly shell = inject(Shell);
  private readonly load = nativePlugin<WindowPlugin>('InAppBrowser');
  /** Set while an address is to take the place of this page: ends the waiting for it. */
  private end?: () => void;

  constructor() {
    // Who goes on in the app before an address answers isn't taken there any more.
    inject(Router)
      .events.pipe(filter((event) => event instanceof NavigationStart))
      .subscribe(() => this.stay());
  }

  open(url: string, settings: WindowOptions): BrowserHandle {
    const events = {
      loadStart: new Subject<{ url: string }>(),
      loadStop: new Subject<{ url: string }>(),
      loadError: new Subject<{ message?: string }>(),
      message: new Subject<{ data: { action?: string } }>(),
      exit: new Subject<void>(),
    };
    const refused = new Subject<void>();
    const opened = this.load().then(async (plugin) => {
      const listeners = await Promise.all(
        Object.entries(events).map(([name, subject]) =>
          plugin.addListener(name, (data) => (subject as Subject<unknown>).next(data)),
        ),
      );
      events.exit.subscribe(() => listeners.forEach((listener) => void listener.remove()));
      await plugin.open({ url, settings });
      return plugin;
    });
    opened.catch((error: unknown) => {
      console.warn('browser window', error);
      refused.next();
      // Ends the waiting for a window that never opened.
      events.exit.next();
    });
    return {
      ...events,
      refused,
      executeScript: async (code) => (await opened).executeScript({ code }),
      close: async () => (await opened).close(),
    };
  }

  /**
   * Leaves the app for this address. Resolves when somebody comes back and the browser has kept the page, at `stay()`,
   * and when they are still here after a while: they have stopped an address that didn't answer.
   */
  openHere(url: string): Promise<void> {
    const back = new Promise<void>((resolve) => {
      this.end = () => {
        this.end = undefined;
        resolve();
      };
      window.addEventListener('pageshow', this.end, { once: true });
      setTimeout(resolve, patience);
    });
    location.assign(url);
    return back;
  }

  /** Ends the loading of an address that would still take the place of this page. */
  stay(): void {
    if (this.end) window.stop();
    this.end?.();
  }

  /**
   * Opens the device's browser, or another tab. Browsers allow that only during a tap, so an address that isn't known
   * yet comes as a promise.
   */
  async openOutside(url: string | Promise<string>): Promise<void> {
    if (this.shell.isNative) {
      const { AppLauncher } = await import('@capacitor/app-launcher');
      await AppLauncher.openUrl({ url: await url });
    } else if (typeof url === 'string') {
      window.open(url, '_blank', 'noopener');
    } else {
      const tab = window.open('', '_blank');
      // The opened page must not reach the app.
      if (tab) tab.opener = null;
      // A script in place of an address would run as the app. An address that begins with a blank is taken for one.
      (tab ?? window).location.href = this.sanitizer.sanitize(SecurityContext.URL, (await url).trim())!;
    }
  }
}
