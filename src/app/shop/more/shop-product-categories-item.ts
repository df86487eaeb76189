import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

import { Id } from '@/core/records/common';
import { ProductCategory } from '@/core/records/product';
import { ProductCategoryGridItem } from '@/shop/menu/product-category-grid-item';
import { ProductCategoryItem } from '@/shop/menu/product-category-item';

/** All parts of a shop's menu: those with a picture as tiles, the others as rows. */
@Component({
  selector: 'app-shop-product-categories-item',
  imports: [ProductCategoryGridItem, ProductCategoryItem],
  template: `
    @if (productGridCategories().length) {
      <div class="tiles">
        @for (category of productGridCategories(); track category.id) {
          <button class="card" type="button" (click)="chosen.emit(category)">
            <app-product-category-grid-item [productCategory]="category" />
          </button>
        }
      </div>
    }
    @if (productNoGridCategories().length) {
      <ul class="rows">
        @for (category of productNoGridCategories(); track category.id) {
          <li>
            <button type="button" (click)="chosen.emit(category)">
              <app-product-category-item
                [small]="true"
                [last]="$last"
                [shopId]="shopId()"
                [productCategory]="category"
              />
            </button>
          </li>
        }
      </ul>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    .tiles {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-2);
      padding: var(--space-4) var(--edge);

      + .rows {
        border-top: var(--space-2) solid var(--ground);
      }
    }

    @media (min-width: 768px) {
      .tiles {
        grid-template-columns: repeat(3, 1fr);
      }
    }

    button {
      width: 100%;
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
      cursor: pointer;
    }

    .card {
      min-height: 56px;
      padding: var(--space-2) var(--space-3);
      border: 1px solid var(--line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopProductCategoriesItem {
  readonly shopId = input<Id>('');
  readonly productGridCategories = input<readonly ProductCategory[]>([]);
  readonly productNoGridCategories = input<readonly ProductCategory[]>([]);
  readonly chosen = output<ProductCategory>();
}
