import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, contentChild, input } from '@angular/core';

import { Id } from '@/core/records/common';

import { MoreList, MoreRows } from './more-rows';
import { portions } from './portions';

/**
 * Cards of any height, side by side where there is room. Only the first are drawn, and more before somebody
 * scrolls there; with `[more]` the next ones of a paged list, too. A card stays while its record does:
 *
 *   <app-card-list [rows]="orders()" [columns]="3">
 *     <ng-template let-order><app-owner-order-item [order]="order" /></ng-template>
 *   </app-card-list>
 */
@Component({
  selector: 'app-card-list',
  imports: [MoreRows, NgTemplateOutlet],
  template: `
    @for (row of drawn.rows(); track row.id) {
      <div role="listitem">
        <ng-container *ngTemplateOutlet="template(); context: { $implicit: row }" />
      </div>
    }
    @if (drawn.ended() ? more() : drawn; as next) {
      <app-more-rows [attr.role]="next.failed() ? 'listitem' : 'none'" [list]="next" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      align-items: start;
      gap: var(--space-4);
    }

    app-more-rows {
      grid-column: 1 / -1;
    }

    @media (min-width: 768px) {
      :host {
        grid-template-columns: repeat(2, minmax(0, 1fr));
      }
    }

    @media (min-width: 1100px) {
      :host(.three) {
        grid-template-columns: repeat(3, minmax(0, 1fr));
      }
    }
  `,
  host: { role: 'list', '[class.three]': 'columns() === 3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardList<T extends { id?: Id }> {
  readonly rows = input.required<readonly T[]>();
  /** At most, on a large screen. */
  readonly columns = input<2 | 3>(2);
  /** The paged list that the rows come from. */
  readonly more = input<MoreList>();
  protected readonly template = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);

  protected readonly drawn = portions(() => this.rows(), 6);
}
