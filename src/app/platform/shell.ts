import { Injectable, inject } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { Observable } from 'rxjs';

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

  /** The app comes back to the front. */
  readonly resume: Observable<void> = this.platform.resume;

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
