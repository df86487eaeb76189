import { Injectable, inject } from '@angular/core';

import { Shell } from './shell';

@Injectable({ providedIn: 'root' })
export class DeviceClipboard {
  private readonly shell = inject(Shell);

  /** Rejects when nothing was copied. */
  async write(text: string): Promise<void> {
    if (!this.shell.isNative) return navigator.clipboard.writeText(text);
    const { Clipboard } = await import('@capacitor/clipboard');
    await Clipboard.write({ string: text });
  }
}
