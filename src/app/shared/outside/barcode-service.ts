import { Injectable, inject } from '@angular/core';

import { ScanResult, Scanner } from '@/platform/scanner';

@Injectable({ providedIn: 'root' })
export class BarcodeService {
  private readonly scanner = inject(Scanner);

  async scanBarcode(): Promise<ScanResult> {
    const plugin = await this.scanner.plugin();
    return plugin.scan({
      preferFrontCamera: false,
      showFlipCameraButton: true,
      showTorchButton: true,
      torchOn: false,
      prompt: 'Place a barcode inside the scan area',
      resultDisplayDuration: 500,
      formats: 'EAN_13,EAN_8,QR_CODE,PDF_417',
      orientation: 'portrait',
    });
  }

  async createBarcode(data: string): Promise<unknown> {
    return (await this.scanner.plugin()).encode({ type: 'TEXT_TYPE', data });
  }
}
