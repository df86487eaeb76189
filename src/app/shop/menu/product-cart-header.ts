import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { ProductCategory } from '@/core/records/product';
import { Markup } from '@/shared/text/markup';

import { CategoryHoursPipe } from './hours';

const plain = 44;
const withMore = 100;

/** How tall the name of a menu's part is, with and without words about it. */
export function headerHeight(category: ProductCategory): number {
  return category.desc || new CategoryHoursPipe().transform(category) ? withMore : plain;
}

/** The name over a part of the menu. */
@Component({
  selector: 'app-product-cart-header',
  imports: [CategoryHoursPipe, Markup, TranslatePipe],
  template: `
    @let category = product();
    <h2 class="cut">{{ category.name ?? '' | translate }}</h2>
    @if (category.desc; as text) {
      <p class="muted cut-2" [appMarkup]="text | translate"></p>
    }
    @if (category | categoryHours; as hours) {
      <p class="muted cut">{{ '주문 가능 시간' | translate }} {{ hours }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      justify-content: center;
      box-sizing: border-box;
      height: 100%;
      padding: 0 var(--edge);
      border-bottom: 1px solid var(--line);
      background: var(--ground);
    }

    h2,
    p {
      margin: 0;
    }

    h2 {
      font-size: var(--text-l);
      font-weight: var(--weight-bold);
    }

    p {
      font-size: var(--text-s);
      line-height: 1.35;
      white-space: pre-line;
    }
  `,
  host: { '[style.height.px]': 'height(product())' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductCartHeader {
  readonly product = input.required<ProductCategory>();
  protected readonly height = headerHeight;
}
