import { Injectable, inject } from '@angular/core';

import { Failures } from '@/core/feedback/failures';
import { ScanResult, Scanner } from '@/platform/scanner';

@Injectable({ providedIn: 'root' })
export class BarcodeService {
  private readonly failures = inject(Failures);
  private readonly scanner = inject(Scanner);

  /** If the scanner fails, an error shows and the result is "cancelled". */
  async scanBarcode(): Promise<ScanResult> {
    try {
      return await this.scan();
    } catch (cause) {
      this.failures.tell(new Error('scanner', { cause }));
      return { text: '', format: '', cancelled: true };
    }
  }

  private async scan(): Promise<ScanResult> {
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
