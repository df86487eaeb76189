import { Directive, input } from '@angular/core';

import { ShopCategory } from '@/core/records/home';

/** What the two ways to show the categories share, their template too. */
@Directive()
export abstract class ShopCategories {
  readonly shopCategories = input<ShopCategory[]>([]);
  readonly loading = input(false);
  protected abstract readonly placeholders: unknown[];
}
