import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, menuOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { ProductCategory } from '@/core/records/product';
import { Markup } from '@/shared/text/markup';

/** The parts of a menu that have a picture, in two rows to slide through. Each leads into the shop's search. */
@Component({
  selector: 'app-shop-tab-grid-categories',
  imports: [Icon, Markup, RouterLink, TranslatePipe],
  template: `
    <a [routerLink]="all()">
      <i><app-icon [icon]="icons.menuOutline" /></i>
      <span class="cut-2">{{ '전체보기' | translate }}</span>
    </a>
    @for (category of productGridCategories(); track category.id) {
      <a [routerLink]="['/shops', shopId(), 'search-products']" [queryParams]="{ categoryId: category.id }">
        <i><img [src]="category.thumb_url" alt="" width="40" height="40" loading="lazy" /></i>
        <span class="cut-2" [appMarkup]="category.grid_name"></span>
      </a>
    }
    @if (productGridCategories().length < total()) {
      <a [routerLink]="all()">
        <i><app-icon [icon]="icons.chevronForward" /></i>
        <span class="cut-2">{{ '더보기' | translate }}</span>
      </a>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-rows: repeat(2, auto);
      grid-auto-columns: 64px;
      grid-auto-flow: column;
      justify-content: start;
      gap: var(--space-2) 10px;
      padding: var(--space-2) var(--edge) var(--space-4);
      overflow-x: auto;
      scrollbar-width: var(--sideways-bar);
    }

    a {
      color: inherit;
      font-size: var(--text-s);
      line-height: 1.25;
      text-align: center;
      text-decoration: none;
    }

    i {
      display: grid;
      place-items: center;
      width: 60px;
      height: 60px;
      margin: 0 auto var(--space-1);
      border-radius: var(--radius-picture);
      background: var(--ground);
      font-size: 24px;
    }

    img {
      border-radius: var(--radius-tag);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopTabGridCategories {
  protected readonly icons = { chevronForward, menuOutline };

  readonly shopId = input<Id>('');
  readonly productGridCategories = input<readonly ProductCategory[]>([]);
  readonly total = input(0);
  protected readonly all = () => `/shops/${this.shopId()}/product-categories`;
}
