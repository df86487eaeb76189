import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { bagOutline, cubeOutline, heartOutline, statsChartOutline, videocam } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Product } from '@/core/records/product';
import { ProductCartImageItem } from '@/shared/cart/product-cart-image-item';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';
import { DiscountFromPipe } from '@/shop/product/discount-from';
import { ProductLikes } from '@/shop/product/product-likes';
import { ProductPrice } from '@/shop/product/product-price';

/** A dish in a menu. Every row is 100 pixels tall: long menus count on it. */
@Component({
  selector: 'app-product-cart-item',
  imports: [DecimalPipe, DiscountFromPipe, Icon, ProductCartImageItem, ProductPrice],
  template: `
    @let item = product();
    <button class="open" type="button" (click)="presentProductModal()">
      <strong class="cut-2">
        @if (item.is_drink) {
          <span class="tag">19+</span>
        }
        {{ item.name }}
      </strong>
      <app-product-price [product]="item" />
      <small class="muted">
        @if (isOrderCountView()) {
          <app-icon [icon]="icons.bagOutline" />{{ item.order_items_count ?? 0 | number }}
        } @else {
          <app-icon [icon]="icons.heartOutline" />{{ likes.countOf(item) | number }}
        }
        @if (item.is_stock) {
          <app-icon [icon]="icons.cubeOutline" />{{ item.stock ?? 0 | number }}
        }
        @if (item.videos_count) {
          <app-icon [icon]="icons.videocam" />
        }
        @if (item | discountFrom; as from) {
          <span class="from cut">{{ from }}</span>
        }
        @if (isTest() && item.score) {
          <app-icon [icon]="icons.statsChartOutline" />{{ item.score }}
        }
      </small>
    </button>
    <app-product-cart-image-item [product]="item" [defaultImageSize]="80" (click)="presentProductModal()" />
  `,
  styleUrl: './product-cart-item.scss',
  host: { '[class.last]': 'last()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductCartItem {
  protected readonly icons = { bagOutline, cubeOutline, heartOutline, statsChartOutline, videocam };
  protected readonly likes = inject(ProductLikes);
  private readonly opener = inject(ProductModalOpener);

  readonly product = input.required<Product>();
  readonly last = input(false);
  readonly isOrderCountView = input(false);
  readonly isTest = input(false);

  protected presentProductModal(): void {
    void this.opener.open(this.product());
  }
}
