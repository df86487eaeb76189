import { ChangeDetectionStrategy, Component, signal } from '@angular/core';

import { Product } from '@/core/records/product';
import { ButtonQuantityModule } from '@/shared/cart/button-quantity';
import { CartButton } from '@/shared/cart/cart-button';
import { SharedModule } from '@/shared/shared-module';

import { Piece } from './piece';
import { pictures } from './pictures';

const dish = { shop_id: 1, price: 75000, currency: 'VND', is_order: true };
const products: Product[] = [
  { ...dish, id: 1, name: 'Bún chả Hà Nội', thumb_url: pictures[0], is_new: true },
  { ...dish, id: 2, name: 'Sushi', thumb_url: pictures[1], discount: 20, option_sets_count: 1 },
  { ...dish, id: 3, name: 'Bento', thumb_url: pictures[2], is_freeze: true },
  { ...dish, id: 4, name: 'Milk tea', is_order: false },
];

@Component({
  selector: 'app-cart-section',
  imports: [SharedModule, ButtonQuantityModule, CartButton, Piece],
  template: `
    <app-piece name="app-button-quantity">
      <p class="pieces">
        <app-button-quantity [(ngModel)]="quantity" />
        <app-button-quantity [(ngModel)]="quantity" shape="round" size="medium" />
        <app-button-quantity [ngModel]="0" [min]="0" [max]="0" />
      </p>
    </app-piece>
    <app-piece name="app-product-cart-image-item">
      <p class="pieces">
        @for (product of products; track product.id) {
          <app-product-cart-image-item [product]="product" />
        }
      </p>
    </app-piece>
    <app-piece name="app-cart-button"
      ><p class="corner"><app-cart-button /></p
    ></app-piece>
  `,
  styles: `
    p {
      margin: 0;
    }

    .pieces {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-5);
    }

    .corner {
      position: relative;
      height: 90px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartSection {
  protected readonly products = products;
  protected readonly quantity = signal(2);
}
