import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, contentChild, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { Counted } from './shop-statistics';

/** A card with what was counted in a period, a row for each, drawn by the template inside. */
@Component({
  selector: 'app-counted-list',
  imports: [NgTemplateOutlet, RouterLink, TranslatePipe],
  template: `
    @let rows = counted()?.data ?? [];
    <div class="head">
      <h2>
        {{ title() | translate }}
        @if (rows.length) {
          <small>{{ counted()?.start }} ~ {{ counted()?.end }}</small>
        }
      </h2>
      @if (page(); as page) {
        <a class="button text" [routerLink]="page">{{ '전체보기' | translate }}</a>
      }
    </div>
    @if (!counted()) {
      @for (width of [70, 50, 60]; track width) {
        <i [style.width.%]="width"></i>
      }
    } @else if (rows.length) {
      <ul class="rows">
        @for (row of rows; track $index) {
          <li class="row"><ng-container *ngTemplateOutlet="line(); context: { $implicit: row }" /></li>
        }
      </ul>
    } @else {
      <p class="muted">{{ '데이터가 없습니다' | translate }}</p>
    }
  `,
  styleUrl: './counted-list.scss',
  host: { class: 'card', '[attr.aria-busy]': '!counted()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CountedList<T> {
  readonly title = input.required<string>();
  /** Missing while it is on its way. */
  readonly counted = input<Counted<T>>();
  /** The page with the whole list. */
  readonly page = input<string>();
  protected readonly line = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
}
