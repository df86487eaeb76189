import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { ModalController } from '@/core/overlays/modal-controller';

import { Choice, ChoiceList } from './choice-list';

@Component({
  selector: 'app-shop-sort-modal',
  imports: [ChoiceList],
  template: `
    <app-choice-list
      title="정렬"
      [value]="sortColumn()"
      [options]="sortColumnOptions()"
      (chosen)="modals.dismiss({ state: 'selected', sortColumn: $event })"
      (closed)="modals.dismiss({ state: 'close' })"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopSortModal {
  protected readonly modals = inject(ModalController);
  readonly sortColumn = input('');
  readonly sortColumnOptions = input<readonly Choice[]>([]);
}
