import { ChangeDetectionStrategy, Component, OnInit, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { ModalHeader } from '@/shared/page/page-header';

import { PrinterButtons, PrinterDevices, PrinterSettingsButton } from './printer-parts';
import { ReceiptPrinting } from './receipt-printing';

/** Prints the receipt of an order. */
@Component({
  selector: 'app-bluetooth-printer-modal',
  imports: [IonContent, IonFooter, ModalHeader, PrinterButtons, PrinterDevices, PrinterSettingsButton],
  providers: [ReceiptPrinting],
  template: `
    <ion-header appModal="주문 프린트" (closed)="close()"><app-printer-settings-button /></ion-header>
    <ion-content><app-printer-devices /></ion-content>
    <ion-footer><app-printer-buttons (printIt)="print()" /></ion-footer>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BluetoothPrinterModal implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  private readonly printing = inject(ReceiptPrinting);

  readonly orderId = input.required<Id>();

  ngOnInit(): void {
    void this.printing.open();
  }

  protected async print(): Promise<void> {
    if (await this.printing.print(this.orderId())) await this.overlay.close({ state: 'printed' });
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
