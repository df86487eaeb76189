import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';

import { ShopCategory } from '@/core/records/home';

/** The kinds of food, four to a row. */
@Component({
  selector: 'app-shop-grid-categories',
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
          />
          @if (category.badge_color && category.badge_text) {
            <small class="badge">{{ category.badge_text }}</small>
          }
          <span class="name cut-2" [innerHTML]="category.name"></span>
        </a>
      }
    }
  `,
  styleUrl: './shop-categories.scss',
  host: { class: 'grid' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopGridCategories {
  readonly shopCategories = input<ShopCategory[]>([]);
  readonly loading = input(false);
  protected readonly placeholders = Array.from({ length: 12 });
}
