import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';

import { ShopCategory } from '@/core/records/home';

/** The other kinds of shops, in one line that scrolls sideways. */
@Component({
  selector: 'app-shop-scroll-categories',
  imports: [RouterLink],
  template: `
    @if (loading()) {
      @for (tile of placeholders; track $index) {
        <span class="tile"><i class="square"></i><i class="text"></i></span>
      }
    } @else {
      @for (category of shopCategories(); track category.id) {
        <a class="tile" routerLink="/category-shops" [queryParams]="{ shop_category_id: category.id }">
          <img
            class="square"
            [src]="category.image_url || 'assets/images/no-image.png'"
            alt=""
            width="70"
            height="70"
            loading="lazy"
          />
          <span class="name cut-2" [innerHTML]="category.name"></span>
        </a>
      }
    }
  `,
  styleUrl: './shop-categories.scss',
  host: { class: 'strip' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopScrollCategories {
  readonly shopCategories = input<ShopCategory[]>([]);
  readonly loading = input(false);
  protected readonly placeholders = Array.from({ length: 8 });
}
