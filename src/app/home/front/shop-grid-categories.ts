import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';

import { Markup } from '@/shared/text/markup';

import { ShopCategories } from './shop-categories';

/** The kinds of food, four to a row. */
@Component({
  selector: 'app-shop-grid-categories',
  imports: [Markup, RouterLink],
  templateUrl: './shop-categories.html',
  styleUrl: './shop-categories.scss',
  host: { class: 'grid' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopGridCategories extends ShopCategories {
  protected readonly placeholders = Array.from({ length: 12 });
}
