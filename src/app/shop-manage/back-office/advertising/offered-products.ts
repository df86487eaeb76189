import { inject } from '@angular/core';
import { map } from 'rxjs';

import { AppProduct } from '@/core/records/app-order';
import { Id } from '@/core/records/common';
import { PagedList, pagedList } from '@/shared/once/paged-list';

import { AppProductService } from './app-product-service';

/** What a shop may buy. Call it where the page is built. */
export function offeredProducts(shopId: () => Id): PagedList<AppProduct> {
  const appProductService = inject(AppProductService);
  return pagedList(() =>
    appProductService
      .getDisplayProducts({ selected_shop_id: shopId() })
      .pipe(map((data) => ({ data, total: data.length }))),
  );
}
