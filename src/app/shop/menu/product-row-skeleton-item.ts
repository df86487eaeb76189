import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';

import { BrowserService } from '@/shared/lists/browser-service';

/** Where a line of the grid will stand. */
@Component({
  selector: 'app-product-row-skeleton-item',
  template: `
    @for (place of productRow(); track place.id) {
      <i [style.width.px]="width()" [style.height.px]="width()"></i>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--edge);
      margin: 0 var(--edge) var(--edge);
    }

    i {
      border-radius: 10px;
      background: var(--ground);
    }
  `,
  host: { 'aria-hidden': 'true', '[style.height.px]': 'width() + text' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductRowSkeletonItem {
  private readonly screen = inject(BrowserService);
  readonly productRow = input<readonly { id: number }[]>([]);
  readonly rowCount = input(2);
  protected readonly width = computed(() => this.screen.gridItemWidth(16, this.rowCount(), 16));
  protected readonly text = this.screen.gridTextHeight();
}
