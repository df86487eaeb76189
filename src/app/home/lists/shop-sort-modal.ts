import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';

import { Choice, ChoiceList } from './choice-list';

@Component({
  selector: 'app-shop-sort-modal',
  host: { class: 'ion-content-scroll-host' },
  imports: [ChoiceList],
  template: `
    <app-choice-list
      [title]="'정렬'"
      [value]="sortColumn()"
      [options]="sortColumnOptions()"
      (chosen)="overlay.close({ state: 'selected', sortColumn: $event })"
      (closed)="overlay.close({ state: 'close' })"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopSortModal {
  protected readonly overlay = inject(OwnOverlay);
  readonly sortColumn = input('');
  readonly sortColumnOptions = input<readonly Choice[]>([]);
}
