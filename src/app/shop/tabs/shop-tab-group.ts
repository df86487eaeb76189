import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Product } from '@/core/records/product';
import { ShopScrollProducts } from '@/shop/page/shop-scroll-products';

import { ShopTabGroup as Group } from './records';

/** Goods of a tab that belong together, side by side; many of them in two rows where the shop wants so. */
@Component({
  selector: 'app-shop-tab-group',
  imports: [Icon, RouterLink, ShopScrollProducts, TranslatePipe],
  template: `
    @let group = shopTabGroup();
    <header>
      <h2 class="section-title cut">{{ group.name }}</h2>
      <a class="muted" [routerLink]="all()">{{ '전체보기' | translate }}<app-icon [icon]="icon" /></a>
    </header>
    @if (group.desc; as text) {
      <p class="muted">{{ text }}</p>
    }
    <app-shop-scroll-products [class.two-rows]="rows() === 2" [products]="products()" />
  `,
  styles: `
    :host {
      display: block;
      padding-top: var(--space-4);
      border-top: var(--space-2) solid var(--ground);
    }

    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
      padding: 0 var(--edge);
    }

    a {
      flex: none;
      text-decoration: none;
    }

    app-icon {
      vertical-align: -2px;
    }

    p {
      margin: 0;
      padding: 0 var(--edge) var(--space-2);
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopTabGroup {
  protected readonly icon = chevronForward;

  readonly shopTabGroup = input.required<Group>();
  readonly products = input<readonly Product[]>([]);

  protected readonly rows = computed(() => (this.shopTabGroup().row_count === 2 && this.products().length > 6 ? 2 : 1));
  protected readonly all = computed(() => {
    const { shop_id, id } = this.shopTabGroup();
    return `/shops/${shop_id}/shop-tab-groups/${id}`;
  });
}
