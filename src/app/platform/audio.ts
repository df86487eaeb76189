import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

export type RingerMode = 'NORMAL' | 'VIBRATE' | 'SILENT';

/** The device's own player: sounds are loaded ahead, so that they come with the tap. */
@Injectable({
  providedIn: 'root',
  useFactory: () => (inject(Shell).isNative ? new DeviceAudio() : new NoAudio()),
})
export abstract class NativeAudio {
  /** Loads a file of the app, with a volume from 0 to 1, for one voice and without delay. */
  abstract preload(id: string, file: string, volume: number): Promise<void>;
  abstract play(id: string): Promise<void>;
  abstract ringerMode(): Promise<RingerMode>;
}

class NoAudio extends NativeAudio {
  async preload() {}
  async play() {}
  ringerMode() {
    return Promise.resolve<RingerMode>('SILENT');
  }
}

interface AudioPlugin {
  preload(options: { id: string; file: string; volume: number; voices: number; delay: number }): Promise<void>;
  play(options: { id: string }): Promise<void>;
  ringerMode(): Promise<{ mode: RingerMode }>;
}

class DeviceAudio extends NativeAudio {
  private readonly player = nativePlugin<AudioPlugin>('NativeAudio');

  async preload(id: string, file: string, volume: number) {
    const plugin = await this.player();
    await plugin.preload({ id, file, volume, voices: 1, delay: 0 });
  }

  async play(id: string) {
    const plugin = await this.player();
    await plugin.play({ id });
  }

  async ringerMode() {
    const plugin = await this.player();
    return (await plugin.ringerMode()).mode;
  }
}
