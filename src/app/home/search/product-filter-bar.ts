import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { carOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { FilterBar } from '@/home/lists/filter-bar';

import { ProductFilters } from './product-filters';

/** The chips by which found dishes or goods are sorted and narrowed. */
@Component({
  selector: 'app-product-filter-bar',
  imports: [FilterBar, Icon, TranslatePipe],
  template: `
    <app-filter-bar etcName="상점 필터" [filters]="filters()" [disabled]="disabled()" (changed)="changed.emit()">
      <button
        class="chip"
        type="button"
        [attr.aria-pressed]="filters().filterIsOrder()"
        [disabled]="disabled()"
        (click)="toggleIsOrder()"
      >
        <app-icon [icon]="icon" />{{ '지금배달가능' | translate }}
      </button>
    </app-filter-bar>
  `,
  styles: `
    :host {
      padding-block: var(--space-2);
    }

    .chip:disabled {
      opacity: 0.5;
    }
  `,
  host: { class: 'chip-row' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductFilterBar {
  private readonly soundService = inject(SoundService);
  protected readonly icon = carOutline;

  readonly filters = input.required<ProductFilters>();
  readonly disabled = input(false);
  readonly changed = output();

  protected toggleIsOrder(): void {
    const { filterIsOrder } = this.filters();
    if (!filterIsOrder()) void this.soundService.playSelection();
    filterIsOrder.update((isOn) => !isOn);
    this.changed.emit();
  }
}
