import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

export interface NearDevice {
  id: string;
  name?: string;
}

interface Listener {
  remove(): Promise<void>;
}

interface BluetoothPlugin {
  /** An empty list of services finds devices of every kind. */
  scan(options: { services: string[]; seconds: number }): Promise<void>;
  stopScan(): Promise<void>;
  addListener(event: 'found', tell: (device: NearDevice) => void): Promise<Listener>;
}

const seconds = 5;

/** Low-energy devices around the phone. */
@Injectable({ providedIn: 'root' })
export class BluetoothService {
  private readonly load = inject(Shell).isNative ? nativePlugin<BluetoothPlugin>('BluetoothScan') : undefined;
  private listener?: Listener;

  /** Tells each device once, and ends by itself. */
  async scan(tell: (device: NearDevice) => void): Promise<void> {
    const plugin = await this.plugin();
    await this.listener?.remove();
    this.listener = await plugin.addListener('found', tell);
    await plugin.scan({ services: [], seconds });
  }

  async stopScan(): Promise<void> {
    await this.listener?.remove();
    this.listener = undefined;
    await (await this.plugin()).stopScan();
  }

  private async plugin(): Promise<BluetoothPlugin> {
    if (!this.load) throw new Error('Only the native shell looks for devices.');
    return this.load();
  }
}
