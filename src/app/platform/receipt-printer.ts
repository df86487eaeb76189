import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

/** In millimetres. */
export type PaperWidth = '58' | '80';

export interface FoundPrinter {
  name: string;
  uuid: string;
}

interface Listener {
  remove(): Promise<void>;
}

interface ReceiptPrinterPlugin {
  /** "0" while there is no printer; Android may name those that it holds. */
  connection(): Promise<{ value: string | FoundPrinter[] }>;
  devices(): Promise<{ value: FoundPrinter[] }>;
  scan(): Promise<void>;
  stopScan(): Promise<void>;
  /** All that were found so far. */
  addListener(event: 'found', tell: (found: { value: FoundPrinter[] }) => void): Promise<Listener>;
  connect(printer: { uuid: string }): Promise<void>;
  disconnect(): Promise<void>;
  printPicture(receipt: { picture: string; size: PaperWidth }): Promise<void>;
  printData(receipt: { data: unknown; language: string; size: PaperWidth }): Promise<void>;
}

/** The shop's receipt printer. Only the native shell reaches it; it stays connected while the app does other things. */
@Injectable({ providedIn: 'root' })
export class ReceiptPrinter {
  private readonly load = inject(Shell).isNative ? nativePlugin<ReceiptPrinterPlugin>('ReceiptPrinter') : undefined;
  private listener?: Listener;

  connection = async () => (await (await this.plugin()).connection()).value;
  devices = async () => (await (await this.plugin()).devices()).value;
  connect = async (uuid: string) => (await this.plugin()).connect({ uuid });
  disconnect = async () => (await this.plugin()).disconnect();
  printPicture = async (picture: string, size: PaperWidth) => (await this.plugin()).printPicture({ picture, size });
  printData = async (data: unknown, language: string, size: PaperWidth) =>
    (await this.plugin()).printData({ data, language, size });

  async scan(tell: (found: FoundPrinter[]) => void): Promise<void> {
    const plugin = await this.plugin();
    await this.listener?.remove();
    this.listener = await plugin.addListener('found', ({ value }) => tell(value));
    await plugin.scan();
  }

  async stopScan(): Promise<void> {
    await this.listener?.remove();
    this.listener = undefined;
    await (await this.plugin()).stopScan();
  }

  private async plugin(): Promise<ReceiptPrinterPlugin> {
    if (!this.load) throw new Error('Only the native shell prints.');
    return this.load();
  }
}
