import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { TranslatePipe } from '@ngx-translate/core';

import { PageHeader } from '@/shared/page/page-header';

import { PrinterButtons, PrinterDevices, PrinterSettingsButton } from './printer-parts';
import { ReceiptPrinting } from './receipt-printing';

/** To try a printer with any order. */
@Component({
  selector: 'app-bluetooth-connect',
  imports: [IonContent, IonFooter, PageHeader, PrinterButtons, PrinterDevices, PrinterSettingsButton, TranslatePipe],
  providers: [ReceiptPrinting],
  template: `
    <ion-header appPage="주문 프린트"><app-printer-settings-button imageLabel="이미지" /></ion-header>
    <ion-content>
      <p class="field">
        <label for="order-id">{{ '테스트주문' | translate }}</label>
        <input #typed id="order-id" inputmode="numeric" [value]="orderId()" (input)="orderId.set(typed.value)" />
      </p>
      <app-printer-devices />
    </ion-content>
    <ion-footer><app-printer-buttons (printIt)="printing.print(orderId())" /></ion-footer>
  `,
  styles: `
    p {
      margin: 0;
      padding: var(--space-4) var(--edge);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BluetoothConnectPage implements OnInit {
  protected readonly printing = inject(ReceiptPrinting);
  protected readonly orderId = signal('1000001');

  ngOnInit(): void {
    void this.printing.open();
  }
}
