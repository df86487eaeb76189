import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import {
  chevronDownOutline,
  closeOutline,
  optionsOutline,
  refreshOutline,
  star,
  swapVerticalOutline,
} from 'ionicons/icons';

import { ThemeService } from '@/core/device/theme-service';
import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';

import { ChipFilters, OneOf } from './list-filters';
import { chooseChips, chooseFilter, chooseSort } from './open-filter-modals';

/** The chips by which a list is sorted and narrowed. What a page adds stands after "reset". */
@Component({
  selector: 'app-filter-bar',
  imports: [Icon, TranslatePipe],
  template: `
    @let bar = filters();
    <button class="chip" type="button" [disabled]="disabled() || waits()" (click)="presentShopSortModal()">
      <app-icon [icon]="icons.swapVerticalOutline" />
      @if (waits()) {
        <i></i>
      } @else {
        {{ bar.sortLabel() | translate }}
      }
    </button>
    @if (canReset() ?? bar.isSet()) {
      <button class="chip" type="button" [disabled]="disabled()" (click)="resetSortFilter()">
        <app-icon [icon]="icons.refreshOutline" />{{ '초기화' | translate }}
      </button>
    }
    <ng-content />
    @for (filter of bar.single; track filter.title) {
      <button
        class="chip"
        type="button"
        [class.chosen]="filter.value()"
        [disabled]="disabled() || waits()"
        (click)="presentShopFilterOptionModal(filter)"
      >
        @if (filter.isRate) {
          <app-icon [icon]="icons.star" />
        }
        {{ filter.title | translate }}
        @if (!filter.isRate) {
          <app-icon [icon]="icons.chevronDownOutline" />
        }
      </button>
    }
    @for (option of bar.etcOptions(); track option.value) {
      @if (option.byDefault) {
        <button class="chip chosen" type="button" [disabled]="disabled() || waits()" (click)="drop(option.value)">
          {{ option.label | translate }}<app-icon [icon]="icons.closeOutline" />
        </button>
      }
    }
    @if (!etcName() || bar.etcOptions().length) {
      <button
        class="chip"
        type="button"
        [class.chosen]="bar.etc()"
        [disabled]="disabled() || waits()"
        (click)="presentShopFilterEtcModal()"
      >
        <app-icon [icon]="icons.optionsOutline" />{{ etcName() || '기타' | translate }}
      </button>
    }
    <ng-content select="[last]" />
  `,
  styles: `
    :host {
      display: contents;
    }

    .chip:disabled {
      opacity: 0.5;
    }

    i {
      width: 40px;
      height: 12px;
      border-radius: var(--radius-tag);
      background: var(--line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilterBar {
  private readonly modals = inject(ModalController);
  private readonly soundService = inject(SoundService);
  private readonly themeService = inject(ThemeService);
  protected readonly icons = {
    chevronDownOutline,
    closeOutline,
    optionsOutline,
    refreshOutline,
    star,
    swapVerticalOutline,
  };

  readonly filters = input.required<ChipFilters>();
  /** The choices are still on their way. */
  readonly waits = input(false);
  readonly disabled = input(false);
  /** Set by pages that have filters of their own. */
  readonly canReset = input<boolean>();
  /** Names the chips that are on or off, where their labels are long. Their button then hides while there are none. */
  readonly etcName = input('');
  readonly changed = output();
  readonly cleared = output();

  protected async presentShopSortModal(): Promise<void> {
    void this.soundService.playSelection();
    const { sortColumn, sortColumnOptions } = this.filters();
    const sort = await chooseSort(this.modals, sortColumn(), sortColumnOptions());
    if (sort === undefined) return;
    sortColumn.set(sort);
    this.changed.emit();
  }

  protected async presentShopFilterOptionModal({ title, value, options }: OneOf): Promise<void> {
    void this.soundService.playSelection();
    const chosen = await chooseFilter(this.modals, title, value(), options());
    if (chosen === undefined) return;
    value.set(chosen);
    this.changed.emit();
  }

  protected async presentShopFilterEtcModal(): Promise<void> {
    const name = this.etcName();
    const isLong = !!name || (await this.themeService.isLongText());
    void this.soundService.playSelection();
    const chips = await chooseChips(this.modals, name || '기타 필터', this.filters().etcOptions(), isLong);
    if (!chips) return;
    this.filters().choose(chips);
    this.changed.emit();
  }

  protected drop(value: string): void {
    this.filters().drop(value);
    this.changed.emit();
  }

  protected resetSortFilter(): void {
    this.filters().reset();
    this.cleared.emit();
    this.changed.emit();
  }
}
