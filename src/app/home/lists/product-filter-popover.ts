import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';

/** The most that a dish may cost, in won whatever its shop sells in. */
const prices = [8000, 10_000, 15_000];

@Component({
  selector: 'app-product-filter-popover',
  imports: [TranslatePipe],
  template: `
    <h2 class="section-title">{{ '메뉴가격' | translate }}</h2>
    <ul class="rows">
      @for (option of filterPriceOptions; track option.value) {
        <li>
          <label class="row">
            <input
              type="radio"
              name="price"
              [checked]="option.value === filterPrice()"
              (click)="select(option.value)"
            />
            {{ option.amount }} {{ (option.value ? '이하' : '전체') | translate }}
          </label>
        </li>
      }
    </ul>
  `,
  styles: `
    h2 {
      padding: var(--space-4) var(--edge) var(--space-2);
      font-size: var(--text-m);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductFilterPopover {
  private readonly overlay = inject(OwnOverlay);

  readonly filterPrice = input('');
  protected readonly filterPriceOptions = [
    { value: '', amount: '' },
    ...prices.map((price) => ({ value: String(price), amount: `${price.toLocaleString('en')} ₩` })),
  ];

  protected select(filterPrice: string): void {
    void this.overlay.close({ state: 'selected', filterPrice });
  }
}
