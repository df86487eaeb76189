import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { bagOutline, cubeOutline, heartOutline, statsChartOutline, videocam } from 'ionicons/icons';

import { Product } from '@/core/records/product';
import { ProductCartImageItem } from '@/shared/cart/product-cart-image-item';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';

import { ProductPrice } from './product-price';

/** A dish in a menu. Every row is 100 pixels tall: long menus count on it. */
@Component({
  selector: 'app-product-cart-item',
  imports: [DecimalPipe, IonIcon, ProductCartImageItem, ProductPrice],
  template: `
    @let item = product();
    <button class="open" type="button" (click)="presentProductModal()">
      <strong class="cut-2">
        @if (item.is_drink) {
          <img class="age" src="assets/images/19.png" alt="19+" width="16" height="16" />
        }
        {{ item.name }}
      </strong>
      <app-product-price [product]="item" />
      <small class="muted">
        @if (isOrderCountView()) {
          <ion-icon name="bag-outline" aria-hidden="true" />{{ item.order_items_count ?? 0 | number }}
        } @else {
          <ion-icon name="heart-outline" aria-hidden="true" />{{ item.likes_count ?? 0 | number }}
        }
        @if (item.is_stock) {
          <ion-icon name="cube-outline" aria-hidden="true" />{{ item.stock ?? 0 | number }}
        }
        @if (item.videos_count) {
          <ion-icon name="videocam" aria-hidden="true" />
        }
        @if (isTest() && item.score) {
          <ion-icon name="stats-chart-outline" aria-hidden="true" />{{ item.score }}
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
  private readonly opener = inject(ProductModalOpener);

  readonly product = input.required<Product>();
  readonly last = input(false);
  readonly isOrderCountView = input(false);
  readonly isTest = input(false);

  constructor() {
    addIcons({ bagOutline, cubeOutline, heartOutline, statsChartOutline, videocam });
  }

  protected presentProductModal(): void {
    void this.opener.open(this.product());
  }
}
