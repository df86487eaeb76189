import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { Product } from '@/core/records/product';
import { ProductCartImageItem } from '@/shared/cart/product-cart-image-item';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';
import { DiscountFromPipe } from '@/shop/product/discount-from';
import { ProductPrice } from '@/shop/product/product-price';

/** Dishes side by side, with their pictures and the short way into the cart. */
@Component({
  selector: 'app-shop-scroll-products',
  imports: [DiscountFromPipe, ProductCartImageItem, ProductPrice],
  template: `
    @for (product of products(); track product.id) {
      <div role="listitem">
        <app-product-cart-image-item [product]="product" [defaultImageSize]="135" (click)="open(product)" />
        <button type="button" [class.muted]="!product.is_order" (click)="open(product)">
          <span class="cut-2">{{ product.name }}</span>
          <app-product-price [product]="product" [withPercent]="true" />
          <small class="muted cut">{{ product | discountFrom }}</small>
        </button>
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-3);
      padding: var(--space-1) var(--edge) var(--space-4);
      overflow-x: auto;
      scrollbar-width: var(--sideways-bar);
    }

    :host(.two-rows) {
      display: grid;
      grid-template-rows: repeat(2, auto);
      grid-auto-columns: 135px;
      grid-auto-flow: column;
      justify-content: start;
    }

    :host::-webkit-scrollbar {
      display: none;
    }

    div {
      flex: none;
      width: 135px;
    }

    button {
      display: block;
      width: 100%;
      margin-top: var(--space-2);
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      font-size: var(--text-s);
      line-height: 1.35;
      text-align: start;
      cursor: pointer;
    }

    small {
      display: block;
    }
  `,
  host: { role: 'list' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopScrollProducts {
  private readonly opener = inject(ProductModalOpener);
  readonly products = input<readonly Product[]>([]);

  protected open(product: Product): void {
    void this.opener.open(product);
  }
}
