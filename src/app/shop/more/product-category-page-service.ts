import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';

import { api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { putBack } from '@/core/records/lists';
import { ProductCategory } from '@/core/records/product';
import { Shop } from '@/core/records/shop';

export interface ProductCategoryPage {
  shop: Partial<Shop>;
  /** Shown as picture tiles; the others as rows. */
  product_grid_categories: ProductCategory[];
  product_no_grid_categories: ProductCategory[];
}

@Injectable({ providedIn: 'root' })
export class ProductCategoryPageService {
  private readonly http = inject(HttpClient);

  getIndex = (shopId: Id, params: Record<string, string> = {}) =>
    this.http
      .get<ProductCategoryPage>(api`/product-category-page/${shopId}/index`, { params })
      .pipe(tap((index) => putBack(['product_grid_categories', 'product_no_grid_categories'], index)));
}
