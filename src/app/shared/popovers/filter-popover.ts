import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { CodeGroupOption } from '@/core/records/code-group';

export interface FilterGroup {
  type: string;
  /** The host's name for the group. */
  name: string;
  label: string;
  value: string;
  options: CodeGroupOption[];
}

export interface FilterResult {
  state: 'filtered';
  filterGroups: FilterGroup[];
}

@Component({
  selector: 'app-filter-popover',
  imports: [TranslatePipe],
  template: `
    @for (group of edited(); track group.name) {
      @if (group.type === 'select') {
        <p class="field">
          <label [for]="'filter-' + group.name">{{ group.label }}</label>
          <select #choice [id]="'filter-' + group.name" (change)="choose(group, choice.value)">
            <option value="" [selected]="!group.value">{{ '선택' | translate }}</option>
            @for (option of group.options; track option.value) {
              <option [value]="option.value" [selected]="'' + option.value === group.value">
                {{ option.label | translate }}
              </option>
            }
          </select>
        </p>
      }
    }
    <p class="actions">
      <button class="button" type="button" (click)="reset()">{{ '초기화' | translate }}</button>
      <button class="button dark" type="button" (click)="apply()">{{ '필터' | translate }}</button>
    </p>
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

    .actions {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilterPopover {
  private readonly overlay = inject(OwnOverlay);

  readonly filterGroups = input<FilterGroup[]>([]);
  protected readonly edited = linkedSignal(() => this.filterGroups().map((group) => ({ ...group })));

  protected choose(group: FilterGroup, value: string): void {
    this.edited.update((groups) => groups.map((one) => (one.name === group.name ? { ...one, value } : one)));
  }

  protected reset(): void {
    this.edited.update((groups) => groups.map((group) => ({ ...group, value: '' })));
    this.apply();
  }

  protected apply(): void {
    const result: FilterResult = { state: 'filtered', filterGroups: this.edited() };
    void this.overlay.close(result);
  }
}
