import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

interface PlayerPlugin {
  play(options: { url: string; controls: boolean; shouldAutoClose: boolean }): Promise<void>;
}

/** The device's own full-screen player. */
@Injectable({ providedIn: 'root' })
export class StreamingPlayer {
  private readonly shell = inject(Shell);
  private readonly load = nativePlugin<PlayerPlugin>('StreamingMedia');

  async play(url: string): Promise<void> {
    if (!this.shell.isNative) throw new Error('Only the native shell has a full-screen player.');
    await (await this.load()).play({ url, controls: true, shouldAutoClose: true });
  }
}
