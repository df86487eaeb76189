import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Locale } from '@/core/records/common';

import { PrinterSettings } from './printer-info';

/** The names stay the same in every language of the app. */
const languages: { locale: Locale; name: string }[] = [
  { locale: 'ko', name: '한국어' },
  { locale: 'en', name: 'English' },
  { locale: 'vi', name: 'Tiếng Việt' },
  { locale: 'ja', name: '日本' },
  { locale: 'zh', name: '中国' },
  { locale: 'th', name: 'ภาษาไทย' },
];

/** How receipts look. What was changed counts once it is saved. */
@Component({
  selector: 'app-printer-settings-popover',
  imports: [FormsModule, IonToggle, TranslatePipe],
  template: `
    @let info = edited();
    <p class="field">
      <label for="printer-type">{{ '타입' | translate }}</label>
      <select id="printer-type" [(ngModel)]="info.type">
        <option value="text">{{ '텍스트' | translate }}</option>
        <option value="image">{{ imageLabel() | translate }}</option>
      </select>
    </p>
    <p class="field">
      <label for="printer-locale">{{ '언어' | translate }}</label>
      <select id="printer-locale" [(ngModel)]="info.locale">
        @for (language of languages; track language.locale) {
          <option [value]="language.locale">{{ language.name }}</option>
        }
      </select>
    </p>
    <p class="field">
      <label for="printer-size">{{ '프린터 크기' | translate }}</label>
      <select id="printer-size" [(ngModel)]="info.size">
        <option value="58">58mm</option>
        <option value="80">80mm</option>
      </select>
    </p>
    <ion-toggle [checked]="info.with_qrcode" (ionChange)="info.with_qrcode = $event.detail.checked">QR CODE</ion-toggle>
    <button class="button dark" type="button" (click)="save()">{{ '저장' | translate }}</button>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
      padding: var(--space-4);
    }

    p {
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PrinterSettingsPopover {
  private readonly overlay = inject(OwnOverlay);
  protected readonly languages = languages;

  readonly settings = input.required<PrinterSettings>();
  readonly imageLabel = input('기본|값');
  protected readonly edited = linkedSignal(() => ({ ...this.settings() }));

  protected save(): void {
    const { size, locale, type, with_qrcode } = this.edited();
    void this.overlay.close({ size, locale, type, with_qrcode } satisfies PrinterSettings);
  }
}
