import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { carOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { FilterBar } from '@/home/lists/filter-bar';

import { ProductFilters } from './product-filters';

/** The chips by which found dishes or goods are sorted and narrowed. */
@Component({
  selector: 'app-product-filter-bar',
  imports: [FilterBar, IonIcon, TranslatePipe],
  template: `
    <app-filter-bar
      etcName="상점 필터"
      [filters]="filters()"
      [disabled]="disabled()"
      [canReset]="filters().isSortFilter()"
      (changed)="changed.emit()"
    >
      <button
        class="chip"
        type="button"
        [attr.aria-pressed]="filters().filterIsOrder()"
        [disabled]="disabled()"
        (click)="toggleIsOrder()"
      >
        <ion-icon name="car-outline" aria-hidden="true" />{{ '지금배달가능' | translate }}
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

  readonly filters = input.required<ProductFilters>();
  readonly disabled = input(false);
  readonly changed = output();

  constructor() {
    addIcons({ carOutline });
  }

  protected toggleIsOrder(): void {
    const { filterIsOrder } = this.filters();
    if (!filterIsOrder()) void this.soundService.playSelection();
    filterIsOrder.update((isOn) => !isOn);
    this.changed.emit();
  }
}
