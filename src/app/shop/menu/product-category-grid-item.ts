import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import { ProductCategory } from '@/core/records/product';

import { CategoryHoursPipe } from './hours';

/** A part of the menu as a small tile. */
@Component({
  selector: 'app-product-category-grid-item',
  imports: [CategoryHoursPipe],
  template: `
    <img
      [src]="productCategory().thumb_url || 'assets/images/no-image.png'"
      alt=""
      width="25"
      height="25"
      loading="lazy"
    />
    <span>
      {{ productCategory().grid_name }}
      @if (productCategory() | categoryHours; as hours) {
        <small class="muted">{{ hours }}</small>
      }
    </span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-2);
    }

    img {
      border-radius: var(--radius-tag);
      object-fit: cover;
    }

    small {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductCategoryGridItem {
  readonly productCategory = input.required<ProductCategory>();
}
