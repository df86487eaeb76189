import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, contentChild, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { NamedShop } from './shop-statistics';

/**
 * A card with the figures of one shop at a time, drawn by the template inside. Without shops it waits for them.
 *
 *   <app-shop-figures [title]="'찜 이벤트'" [shops]="statistics()?.shop_like">
 *     <ng-template let-shop>{{ shop.shop_like_sum }}</ng-template>
 *   </app-shop-figures>
 */
@Component({
  selector: 'app-shop-figures',
  imports: [NgTemplateOutlet, TranslatePipe],
  template: `
    <h2>{{ title() | translate }}</h2>
    @if (shops(); as shops) {
      @if (shops.length) {
        <div class="chip-row" role="tablist" [attr.aria-label]="title() | translate">
          @for (shop of shops; track $index) {
            <button
              class="chip"
              type="button"
              role="tab"
              [attr.aria-selected]="chosen() === $index"
              (click)="chosen.set($index)"
            >
              [{{ shop.id }}]{{ shop.name }}
            </button>
          }
        </div>
        @if (shops[chosen()]; as shop) {
          <div class="figures"><ng-container *ngTemplateOutlet="figures(); context: { $implicit: shop }" /></div>
        }
      } @else {
        <p class="muted">{{ '데이터가 없습니다' | translate }}</p>
      }
    } @else {
      <i class="chip-shape"></i>
      <i class="shape"></i>
    }
  `,
  styleUrl: './shop-figures.scss',
  host: { class: 'card', '[attr.aria-busy]': '!shops()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopFigures<T extends NamedShop> {
  readonly title = input.required<string>();
  readonly shops = input<T[]>();
  protected readonly chosen = signal(0);
  protected readonly figures = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
}
