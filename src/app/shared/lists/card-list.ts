import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  TemplateRef,
  computed,
  contentChild,
  inject,
  input,
  signal,
} from '@angular/core';

import { Id } from '@/core/records/common';
import { whenScrolled } from '@/shared/once/when-scrolled';

import { MoreList, MoreRows } from './more-rows';

const portion = 12;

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
    @for (row of shown(); track row.id) {
      <div role="listitem">
        <ng-container *ngTemplateOutlet="template(); context: { $implicit: row }" />
      </div>
    }
    @if (more() && shown().length === rows().length) {
      <app-more-rows role="listitem" [list]="more()!" />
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
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly rows = input.required<readonly T[]>();
  /** At most, on a large screen. */
  readonly columns = input<2 | 3>(2);
  /** The paged list that the rows come from. */
  readonly more = input<MoreList>();
  protected readonly template = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);

  private readonly count = signal(portion);
  protected readonly shown = computed(() => this.rows().slice(0, this.count()));

  constructor() {
    whenScrolled((scroller) => {
      const { bottom, height } = this.host.getBoundingClientRect();
      const isNear = height > 0 && bottom < scroller.getBoundingClientRect().bottom + 1200;
      if (isNear && this.count() < this.rows().length) this.count.update((count) => count + portion);
    });
  }
}
