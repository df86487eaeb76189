import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { settingsOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { PopoverController } from '@/core/overlays/popover-controller';
import { Shell } from '@/platform/shell';
import { Closed } from '@/shared/once/open-modal';
import { openPopover } from '@/shared/once/open-popover';

import { PrinterSettings } from './printer-info';
import { ReceiptPrinting } from './receipt-printing';

/** The printers around; a tap connects one. */
@Component({
  selector: 'app-printer-devices',
  imports: [IonSpinner, TranslatePipe],
  template: `
    <ul class="rows">
      @for (device of printing.devices(); track device.uuid) {
        <li>
          <button class="row" type="button" (click)="printing.connect(device)">
            <span class="name">
              <strong class="cut">{{ device.name }}</strong>
              <small class="muted cut">{{ device.uuid }}</small>
            </span>
            @if (device.connecting) {
              <ion-spinner class="end" />
            } @else if (device.connected) {
              <span class="tag good">{{ '연결됨' | translate }}</span>
            }
          </button>
        </li>
      } @empty {
        @if (!printing.isScanLoading()) {
          <li class="none muted">{{ (isNative ? searchHint : appHint) | translate }}</li>
        }
      }
    </ul>
  `,
  styles: `
    .name {
      display: grid;
      flex: 1;
      min-width: 0;
    }

    .none {
      padding: var(--space-10) var(--edge);
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrinterDevices {
  protected readonly isNative = inject(Shell).isNative;
  protected readonly printing = inject(ReceiptPrinting);
  protected readonly searchHint = '프린터를 켜고 프린터 찾기를 눌러주세요';
  protected readonly appHint = '영수증 인쇄는 앱에서만 사용할 수 있습니다';
}

/** What can be done next: look for a printer, or print. */
@Component({
  selector: 'app-printer-buttons',
  imports: [IonSpinner, TranslatePipe],
  template: `
    @if (printing.isConnected()) {
      <button class="button" type="button" [disabled]="printing.isPrintLoading()" (click)="printing.disconnect()">
        {{ '연결해제' | translate }}
      </button>
      <button class="button main" type="button" [disabled]="printing.isPrintLoading()" (click)="printIt.emit()">
        {{ '인쇄하기' | translate }}
      </button>
    } @else {
      @let isConnecting = printing.isConnectLoading();
      @let isSearching = printing.isScanLoading();
      <button class="button" type="button" [disabled]="isConnecting && !isSearching" (click)="printing.stopScan()">
        {{ '중지' | translate }}
      </button>
      <button
        class="button main"
        type="button"
        [disabled]="isConnecting || isSearching || !isNative"
        (click)="printing.startScan()"
      >
        {{ '프린터 찾기' | translate }}
        @if (isSearching) {
          <ion-spinner />
        }
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 1fr 2fr;
      gap: var(--space-2);
    }

    ion-spinner {
      width: 20px;
      height: 20px;
    }
  `,
  host: { class: 'action-bar' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrinterButtons {
  protected readonly isNative = inject(Shell).isNative;
  protected readonly printing = inject(ReceiptPrinting);
  readonly printIt = output();
}

@Component({
  selector: 'app-printer-settings-button',
  imports: [Icon, TranslatePipe],
  template: `
    <button class="round-button" type="button" [attr.aria-label]="'설정' | translate" (click)="openSetting($event)">
      <app-icon [icon]="icon" />
    </button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrinterSettingsButton {
  private readonly popovers = inject(PopoverController);
  private readonly printing = inject(ReceiptPrinting);
  protected readonly icon = settingsOutline;
  readonly imageLabel = input('기본|값');

  protected async openSetting(event: Event): Promise<void> {
    const settings = this.printing.settings();
    if (!settings) return;
    const { PrinterSettingsPopover } = await import('./printer-settings-popover');
    const input = { settings, imageLabel: this.imageLabel() };
    const { data }: Closed<PrinterSettings> = await openPopover(this.popovers, PrinterSettingsPopover, event, input);
    if (data) await this.printing.save(data);
  }
}
