import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';

import { SortOption } from './records';

/** In which order reviews stand; a choice closes it. */
@Component({
  selector: 'app-shop-comment-sort-modal',
  imports: [TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      <h2 class="section-title">{{ '정렬' | translate }}</h2>
      @if (sortColumnOptions().length) {
        <ul class="rows">
          @for (option of sortColumnOptions(); track option.value) {
            <li>
              <label class="row">
                <span>
                  {{ option.label | translate }}
                  @if (option.value === 'recommend') {
                    <small class="muted">
                      {{ '풍부한 리뷰 정보를 담고 있는 리뷰 순서로 볼 때 좋아요' | translate }}
                    </small>
                  }
                </span>
                <input
                  class="end"
                  type="radio"
                  name="order"
                  [checked]="option.value === sortColumn()"
                  (change)="choose(option.value)"
                />
              </label>
            </li>
          }
        </ul>
      }
    </div>
    <footer>
      <button class="button" type="button" (click)="close()">{{ '닫기' | translate }}</button>
    </footer>
  `,
  styles: `
    small {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCommentSortModal {
  private readonly overlay = inject(OwnOverlay);

  readonly sortColumn = input('');
  readonly sortColumnOptions = input<SortOption[]>([]);

  protected choose(sortColumn: string): void {
    void this.overlay.close({ state: 'selected', sortColumn });
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
