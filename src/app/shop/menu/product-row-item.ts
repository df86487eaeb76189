import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { cubeOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Product } from '@/core/records/product';
import { ProductCartImageItem } from '@/shared/cart/product-cart-image-item';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';
import { BrowserService } from '@/shared/lists/browser-service';
import { ProductPrice } from '@/shop/product/product-price';

/** One line of a grid of dishes. Its height follows from the screen's width alone. */
@Component({
  selector: 'app-product-row-item',
  imports: [Icon, ProductCartImageItem, ProductPrice, TranslatePipe],
  template: `
    @for (product of productRow(); track product.id) {
      <div [style.width.px]="width()">
        <app-product-cart-image-item [product]="product" [rowCount]="rowCount()" (click)="open(product)" />
        @if (product.is_stock && (product.stock ?? 0) < 50) {
          <small [class.few]="left(product) > 0 && left(product) < 5">
            <app-icon [icon]="icon" />
            @if (left(product) < 1) {
              {{ '품절이에요' | translate }}
            } @else {
              {{ (left(product) < 5 ? 'stock개 남았어요' : 'stock개 있어요') | translate: { stock: left(product) } }}
            }
          </small>
        }
        <button class="cut-2" type="button" [class.muted]="!product.is_order" (click)="open(product)">
          {{ product.name }}
        </button>
        <app-product-price [product]="product" [withPercent]="true" />
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--edge);
      overflow: hidden;
      margin-bottom: var(--edge);
      padding: 0 var(--edge);
      font-size: var(--text-s);
    }

    small {
      display: block;
      color: var(--muted);

      &.few {
        color: var(--brand);
      }
    }

    button {
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
      cursor: pointer;
    }
  `,
  host: { '[style.height.px]': 'height()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductRowItem {
  private readonly opener = inject(ProductModalOpener);
  private readonly screen = inject(BrowserService);
  protected readonly icon = cubeOutline;

  readonly productRow = input<readonly Product[]>([]);
  readonly rowCount = input(2);

  protected readonly width = computed(() => this.screen.gridItemWidth(16, this.rowCount(), 16));
  protected readonly height = computed(() => this.width() + this.screen.gridTextHeight());
  protected readonly left = ({ stock }: Product) => stock ?? 0;

  protected open(product: Product): void {
    void this.opener.open(product);
  }
}
