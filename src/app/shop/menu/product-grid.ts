import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';

import { BrowserService } from '@/shared/lists/browser-service';
import { Empty, EmptyState } from '@/shared/lists/empty';
import { VirtualRows } from '@/shared/lists/virtual-rows';

import { GridList } from './grid-list';
import { ProductRowItem } from './product-row-item';
import { ProductRowSkeletonItem } from './product-row-skeleton-item';

/**
 * Products side by side, as many as fit, and more of them on the way down:
 *
 *   readonly products = gridList((page) => this.groups.getProducts(this.id, { page, width: this.shell.width }));
 *   <app-product-grid [list]="products" [none]="{ title: '메뉴가 없어요' }" />
 *
 * It counts on the whole width of the screen: its page sets `--page: 100%`.
 */
@Component({
  selector: 'app-product-grid',
  imports: [Empty, NgTemplateOutlet, ProductRowItem, ProductRowSkeletonItem, VirtualRows],
  template: `
    @let list = this.list();
    @if (list.empty()) {
      <app-empty [empty]="none()" />
    } @else if (list.failed() && !list.rows().length) {
      <app-empty
        [empty]="{ title: '메뉴를 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
        (AddComment)="list.restart()"
      />
    } @else if (list.waiting()) {
      <ng-container *ngTemplateOutlet="shapes" />
    }
    <app-virtual-rows [rows]="list.lines()" [more]="list" [shapes]="shapes" [height]="rowHeight()">
      <ng-template let-line>
        <app-product-row-item role="listitem" [rowCount]="list.rowCount()" [productRow]="line" />
      </ng-template>
    </app-virtual-rows>
    <ng-template #shapes>
      @for (line of places(); track $index) {
        <app-product-row-skeleton-item [rowCount]="list.rowCount()" [productRow]="line" />
      }
    </ng-template>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductGrid {
  private readonly screen = inject(BrowserService);

  readonly list = input.required<GridList>();
  readonly none = input<EmptyState>({ title: '메뉴정보가 없어요', image_name: 'cart-empty.png' });

  protected readonly rowHeight = computed(
    () => this.screen.gridItemWidth(16, this.list().rowCount(), 16) + this.screen.gridTextHeight() + 16,
  );
  /** Where the products of the next page will stand. */
  protected readonly places = computed(() => {
    const { waiting, rows, total, rowCount } = this.list();
    const page = this.screen.getDefaultPageSize();
    const missing = waiting() ? page : Math.min(page, total() - rows().length);
    return this.screen.getGridSkeletonProducts(missing, rowCount());
  });
}
