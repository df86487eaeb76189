import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';

import { Choice, ChoiceList } from './choice-list';

@Component({
  selector: 'app-shop-filter-option-modal',
  host: { class: 'ion-content-scroll-host' },
  imports: [ChoiceList],
  template: `
    <app-choice-list
      [title]="title()"
      [value]="filterValue()"
      [options]="filterOptions()"
      (chosen)="overlay.close({ state: 'selected', filterValue: $event })"
      (closed)="overlay.close({ state: 'close' })"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopFilterOptionModal {
  protected readonly overlay = inject(OwnOverlay);
  readonly title = input('');
  readonly filterValue = input('');
  readonly filterOptions = input<readonly Choice[]>([]);
}
