import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { star, starOutline } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { Product } from '@/core/records/product';
import { SettingStorage } from '@/core/storage/setting-storage';
import { AnimatedLike } from '@/shared/popovers/animated-like';

import { ProductLikes } from './product-likes';
import { ProductPrice } from './product-price';

/** A product's name, price and like button, and how it is doing. */
@Component({
  selector: 'app-product-profile',
  imports: [AnimatedLike, DecimalPipe, Icon, MycurrencyPipe, ProductPrice, TranslatePipe],
  template: `
    @let item = product();
    <header>
      <h2>{{ item.name }}</h2>
      <button type="button" [attr.aria-pressed]="isStore()" [disabled]="!item.id" (click)="toggleStore()">
        <app-animated-like size="small" [likeState]="isStore() ? 'liked' : 'unliked'" />
        <small>{{ '찜' | translate }} {{ likes() | number }}</small>
      </button>
    </header>
    <app-product-price [product]="item" [withPercent]="true" />
    @if (item.discount_price && (item.shop_discount_limit ?? 0) > 0 && !item.discount_except) {
      <small class="muted">
        ({{ 'price 이상 주문 시 할인' | translate: { price: item.shop_discount_limit | mycurrency: item.currency } }})
      </small>
    }
    @if (loading()) {
      <i></i>
    } @else {
      <p class="muted">
        @if ((item.rate ?? 0) > 0) {
          <span><app-icon class="up" [icon]="icons.star" /> {{ item.up_comments_count ?? 0 }}</span>
          <span><app-icon [icon]="icons.starOutline" /> {{ item.down_comments_count ?? 0 }}</span>
        }
        @if (item.is_new) {
          <span>{{ '신메뉴' | translate }}</span>
        } @else {
          <span>{{ '주문수' | translate }} {{ item.order_items_count ?? 0 | number }}</span>
        }
        @if (item.is_stock) {
          <span>{{ '재고수량' | translate }} {{ item.stock ?? 0 | number }}</span>
        }
        @if (isTest()) {
          <span>{{ item.id }}</span>
        }
      </p>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-4) var(--edge);
    }

    header {
      display: flex;
      align-items: flex-start;
      justify-content: space-between;
      gap: var(--space-3);
    }

    h2 {
      min-width: 0;
      margin: 0 0 var(--space-1);
      font-size: var(--text-2xl);
      font-weight: var(--weight-bold);
      line-height: 1.25;
    }

    button {
      display: grid;
      flex: none;
      justify-items: center;
      min-width: var(--target);
      min-height: var(--target);
      color: var(--muted);
    }

    app-product-price {
      font-size: var(--text-l);
    }

    p {
      margin: var(--space-1) 0 0;
      font-size: var(--text-s);
    }

    p span + span::before {
      margin: 0 var(--space-2);
      color: var(--line);
      content: '|';
    }

    app-icon {
      vertical-align: -2px;
    }

    .up {
      color: var(--star);
    }

    i {
      display: block;
      width: 40%;
      height: 14px;
      margin-top: var(--space-2);
      border-radius: var(--radius-tag);
      background: var(--ground);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductProfile implements OnInit {
  private readonly productLikes = inject(ProductLikes);
  private readonly settingStorage = inject(SettingStorage);
  protected readonly icons = { star, starOutline };

  readonly product = input.required<Product>();
  readonly isStore = input(false);
  readonly loading = input(false);
  protected readonly likes = computed(() => this.productLikes.countOf(this.product()));
  protected readonly isTest = signal(false);

  async ngOnInit(): Promise<void> {
    this.isTest.set(await this.settingStorage.getIsTest());
  }

  protected toggleStore(): void {
    void this.productLikes.toggle(this.product());
  }
}
