import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';

import { Choice } from './choice-list';

/** A filter that is on or off by itself. */
export interface FilterChip extends Choice {
  byDefault: boolean;
}

@Component({
  selector: 'app-shop-filter-etc-modal',
  imports: [TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      @if (title()) {
        <h1 class="section-title">{{ title() | translate }}</h1>
      }
      <div class="chips">
        @for (chip of chips(); track chip.value) {
          <button
            class="chip"
            type="button"
            [class.small]="isFss()"
            [attr.aria-pressed]="!!chip.byDefault"
            (click)="toggle(chip)"
          >
            {{ chip.label | translate }}
          </button>
        }
      </div>
    </div>
    <footer>
      <button class="button" type="button" (click)="overlay.close({ state: 'close' })">
        {{ '닫기' | translate }}
      </button>
      <button class="button main" type="button" (click)="apply()">{{ '적용' | translate }}</button>
    </footer>
  `,
  styleUrl: './chip-sheet.scss',
  styles: `
    .small {
      font-size: 14px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopFilterEtcModal {
  protected readonly overlay = inject(OwnOverlay);
  readonly title = input('');
  readonly shopFilterEtcOptions = input<readonly FilterChip[]>([]);
  readonly isFss = input(false);

  /** The caller's list stays as it is until the choice is applied. */
  protected readonly chips = linkedSignal(() => this.shopFilterEtcOptions().map((chip) => ({ ...chip })));

  protected toggle({ value }: FilterChip): void {
    this.chips.update((chips) =>
      chips.map((chip) => (chip.value === value ? { ...chip, byDefault: !chip.byDefault } : chip)),
    );
  }

  protected apply(): void {
    void this.overlay.close({ state: 'selected', shopFilterEtcOptions: this.chips() });
  }
}
