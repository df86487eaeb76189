import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { ModalController } from '@/core/overlays/modal-controller';

import { Choice, ChoiceList } from './choice-list';

@Component({
  selector: 'app-shop-filter-option-modal',
  imports: [ChoiceList],
  template: `
    <app-choice-list
      [title]="title()"
      [value]="filterValue()"
      [options]="filterOptions()"
      (chosen)="modals.dismiss({ state: 'selected', filterValue: $event })"
      (closed)="modals.dismiss({ state: 'close' })"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopFilterOptionModal {
  protected readonly modals = inject(ModalController);
  readonly title = input('');
  readonly filterValue = input('');
  readonly filterOptions = input<readonly Choice[]>([]);
}
