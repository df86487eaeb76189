import { Injectable, computed, inject, signal } from '@angular/core';

import { Shell } from '@/platform/shell';
import { SystemVersion } from '@/platform/system-version';

/** What old versions of iOS can't do. */
@Injectable({ providedIn: 'root' })
export class NativeDevice {
  private readonly shell = inject(Shell);
  private readonly version = signal('');

  /** Versions are compared as texts. */
  readonly isOldIos = computed(() => this.shell.isIos && !!this.version() && this.version() < '13.0.0');
  /** A long press opens a message's menu on phones; elsewhere a button stands in the bubble. */
  readonly disableLongPress = computed(() => !this.shell.isNative || this.isOldIos());

  constructor() {
    void inject(SystemVersion)
      .read()
      .then((version) => this.version.set(version));
  }
}
