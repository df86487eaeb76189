import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Product } from '@/core/records/product';

/** What a product costs now, and what it cost before its discount. */
@Component({
  selector: 'app-product-price',
  imports: [MycurrencyPipe],
  template: `
    @let item = product();
    @if (item.discount && withPercent()) {
      <b class="off">{{ item.discount }}%</b>
    }
    <b>{{ item.discount_price || item.price || 0 | mycurrency: item.currency }}</b>
    @if (item.discount_price) {
      <s>{{ item.price | mycurrency: item.currency }}</s>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: 0 var(--space-1);
    }

    .off {
      color: var(--brand);
    }

    s {
      color: var(--muted);
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductPrice {
  readonly product = input.required<Product>();
  readonly withPercent = input(false);
}
