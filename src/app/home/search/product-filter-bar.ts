import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { carOutline, closeOutline, optionsOutline, refreshOutline, swapVerticalOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { chooseChips, chooseSort } from '@/home/lists/open-filter-modals';

import { ProductFilters } from './product-filters';

/** The chips by which found dishes or goods are sorted and narrowed. */
@Component({
  selector: 'app-product-filter-bar',
  imports: [IonIcon, TranslatePipe],
  template: `
    @let bar = filters();
    <button class="chip" type="button" [disabled]="disabled()" (click)="presentSortModal()">
      <ion-icon name="swap-vertical-outline" aria-hidden="true" />{{ bar.sortLabel() | translate }}
    </button>
    @if (bar.isSortFilter()) {
      <button class="chip" type="button" [disabled]="disabled()" (click)="resetSortFilter()">
        <ion-icon name="refresh-outline" aria-hidden="true" />{{ '초기화' | translate }}
      </button>
    }
    <button
      class="chip"
      type="button"
      [attr.aria-pressed]="bar.filterIsOrder()"
      [disabled]="disabled()"
      (click)="toggleIsOrder()"
    >
      <ion-icon name="car-outline" aria-hidden="true" />{{ '지금배달가능' | translate }}
    </button>
    @for (option of bar.filterEtcOptions(); track option.value) {
      @if (option.byDefault) {
        <button class="chip chosen" type="button" [disabled]="disabled()" (click)="drop(option.value)">
          {{ option.label | translate }}<ion-icon name="close-outline" aria-hidden="true" />
        </button>
      }
    }
    @if (bar.filterEtcOptions().length) {
      <button
        class="chip"
        type="button"
        [class.chosen]="bar.filterEtc()"
        [disabled]="disabled()"
        (click)="presentFilterEtcModal()"
      >
        <ion-icon name="options-outline" aria-hidden="true" />{{ '상점 필터' | translate }}
      </button>
    }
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
  private readonly modals = inject(ModalController);
  private readonly soundService = inject(SoundService);

  readonly filters = input.required<ProductFilters>();
  readonly disabled = input(false);
  readonly changed = output();

  constructor() {
    addIcons({ carOutline, closeOutline, optionsOutline, refreshOutline, swapVerticalOutline });
  }

  protected async presentSortModal(): Promise<void> {
    void this.soundService.playSelection();
    const { sortColumn, sortColumnOptions } = this.filters();
    const sort = await chooseSort(this.modals, sortColumn(), sortColumnOptions());
    if (sort === undefined) return;
    sortColumn.set(sort);
    this.changed.emit();
  }

  protected async presentFilterEtcModal(): Promise<void> {
    void this.soundService.playSelection();
    const chips = await chooseChips(this.modals, '상점 필터', this.filters().filterEtcOptions(), true);
    if (!chips) return;
    this.filters().choose(chips);
    this.changed.emit();
  }

  protected toggleIsOrder(): void {
    const { filterIsOrder } = this.filters();
    if (!filterIsOrder()) void this.soundService.playSelection();
    filterIsOrder.update((isOn) => !isOn);
    this.changed.emit();
  }

  protected drop(value: string): void {
    this.filters().drop(value);
    this.changed.emit();
  }

  protected resetSortFilter(): void {
    this.filters().reset();
    this.changed.emit();
  }
}
