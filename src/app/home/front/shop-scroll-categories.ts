import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';

import { Markup } from '@/shared/text/markup';

import { ShopCategories } from './shop-categories';

/** The other kinds of shops, in one line that scrolls sideways. */
@Component({
  selector: 'app-shop-scroll-categories',
  imports: [Markup, RouterLink],
  templateUrl: './shop-categories.html',
  styleUrl: './shop-categories.scss',
  host: { class: 'strip', '[class.few]': 'shopCategories().length <= 4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopScrollCategories extends ShopCategories {
  protected readonly placeholders = Array.from({ length: 8 });
}
