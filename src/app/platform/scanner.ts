import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

export interface ScanResult {
  text: string;
  format: string;
  cancelled: boolean;
}

interface ScannerPlugin {
  scan(options: Record<string, string | number | boolean>): Promise<ScanResult>;
  encode(options: { type: 'TEXT_TYPE'; data: string }): Promise<unknown>;
}

/** Reads barcodes with the camera of the device. */
@Injectable({ providedIn: 'root' })
export class Scanner {
  private readonly load = inject(Shell).isNative ? nativePlugin<ScannerPlugin>('BarcodeScanner') : undefined;

  async plugin(): Promise<ScannerPlugin> {
    if (!this.load) throw new Error('Only the native shell scans.');
    return this.load();
  }
}
