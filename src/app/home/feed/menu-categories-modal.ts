import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import type { Choice } from '@/home/lists/choice-list';

@Component({
  selector: 'app-menu-categories-modal',
  imports: [TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      @if (title()) {
        <h1 class="section-title">{{ title() | translate }}</h1>
      }
      <div class="chips">
        @for (option of options(); track option.value) {
          <button class="chip" type="button" (click)="select(option.value)">{{ option.label | translate }}</button>
        }
      </div>
    </div>
    <footer>
      <button class="button" type="button" (click)="overlay.close({ state: 'close' })">{{ '닫기' | translate }}</button>
    </footer>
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
  protected readonly overlay = inject(OwnOverlay);
  readonly title = input('');
  readonly options = input<readonly Choice[]>([]);

  protected select(menuCategoryId: string): void {
    void this.overlay.close({ state: 'selected', menuCategoryId });
  }
}
