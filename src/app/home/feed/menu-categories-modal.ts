import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';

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
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
      padding: var(--space-5) var(--edge) 0;
    }

    h1 {
      text-align: center;
    }

    .chips {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-2);
    }

    .chip {
      justify-content: center;
      min-height: var(--target);
      padding-block: var(--space-1);
      white-space: normal;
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
