import { Injectable, inject } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { Observable, filter, fromEvent } from 'rxjs';

/** A look at another tab takes no longer, in milliseconds. */
const glance = 30_000;

/** What the app runs in: the native shell on a phone, or a browser. Tests put a record of their own in its place. */
@Injectable({ providedIn: 'root' })
export class Shell {
  private readonly platform = inject(Platform);

  /** Operating system, form factor, shell or browser, as Ionic names them. */
  readonly tags: string[] = this.platform.platforms();
  readonly isNative = this.platform.is('capacitor');
  readonly isIos = this.platform.is('ios');
  readonly isAndroid = this.platform.is('android');

  /** The device's system, also in a phone's browser. */
  readonly system: 'ios' | 'android' | 'web' = this.isIos ? 'ios' : this.isAndroid ? 'android' : 'web';

  /** The app comes back to the front; in a browser not after a look at another tab, which mustn't cost a connection. */
  readonly resume: Observable<unknown> = this.isNative ? this.platform.resume : returns();

  get width(): number {
    return this.platform.width();
  }

  get height(): number {
    return this.platform.height();
  }

  async ready(): Promise<void> {
    await this.platform.ready();
  }
}

/** Browsers say "resume" at most to pages that they had frozen. */
function returns(): Observable<unknown> {
  let leftAt = 0;
  return fromEvent(document, 'visibilitychange').pipe(
    filter(() => {
      if (document.hidden) leftAt = Date.now();
      return Date.now() - leftAt >= glance;
    }),
  );
}
