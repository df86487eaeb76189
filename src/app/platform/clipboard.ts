import { Injectable, inject } from '@angular/core';

import { Shell } from './shell';

@Injectable({ providedIn: 'root' })
export class DeviceClipboard {
  private readonly shell = inject(Shell);

  /**
   * Rejects when nothing was copied. Safari copies only during a tap, so a text that isn't known yet comes as a promise.
   */
  async write(text: string | Promise<string>): Promise<void> {
    if (this.shell.isNative) {
      const [{ Clipboard }, string] = await Promise.all([import('@capacitor/clipboard'), text]);
      await Clipboard.write({ string });
    } else if (typeof text === 'string' || !('ClipboardItem' in window)) {
      // Firefox before 127 can't take a promise, but copies for a while after a tap.
      await navigator.clipboard.writeText(await text);
    } else {
      const type = 'text/plain';
      const known = text.then(
        (written) => new Blob([written], { type }),
        // Safari would copy a reason that is itself a text.
        () => Promise.reject(new Error('no text')),
      );
      // A browser that refuses to copy doesn't wait for the text: nobody would catch its failure.
      known.catch(() => undefined);
      await navigator.clipboard.write([new ClipboardItem({ [type]: known })]);
    }
  }
}
