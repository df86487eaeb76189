import { Locale } from '@/core/records/common';
import { FoundPrinter, PaperWidth } from '@/platform/receipt-printer';

/** How this device prints receipts; the backend lays them out by it. */
export interface PrinterInfo {
  mode: 'text';
  last_connected_uuid: string;
  size: PaperWidth;
  locale: Locale;
  /** As a picture, or as data that the printer sets itself. */
  type: 'image' | 'text';
  with_qrcode: boolean;
}

export type PrinterSettings = Pick<PrinterInfo, 'size' | 'locale' | 'type' | 'with_qrcode'>;

export interface PrinterDevice extends FoundPrinter {
  connected: boolean;
  connecting: boolean;
}
