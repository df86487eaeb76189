import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { ModalController } from '@/core/overlays/modal-controller';
import type { Choice } from '@/home/lists/choice-list';

@Component({
  selector: 'app-menu-categories-modal',
  imports: [TranslatePipe],
  template: `
    @if (title()) {
      <h1 class="section-title">{{ title() | translate }}</h1>
    }
    <div class="chips">
      @for (option of options(); track option.value) {
        <button class="chip" type="button" (click)="select(option.value)">{{ option.label | translate }}</button>
      }
    </div>
    <button class="button wide" type="button" (click)="modals.dismiss({ state: 'close' })">
      {{ '닫기' | translate }}
    </button>
  `,
  styleUrl: '../lists/chip-sheet.scss',
  styles: `
    h1 {
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuCategoriesModal {
  protected readonly modals = inject(ModalController);
  readonly title = input('');
  readonly options = input<readonly Choice[]>([]);

  protected select(menuCategoryId: string): void {
    void this.modals.dismiss({ state: 'selected', menuCategoryId });
  }
}
