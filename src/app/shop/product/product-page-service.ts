import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { Params, api } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';

import { ProductCategoriesData } from '@/shop/page/shop-page-service';

export interface ProductPageIndex {
  shop: Shop;
  product: Product;
  product_categories_data: ProductCategoriesData;
}

@Injectable({ providedIn: 'root' })
export class ProductPageService {
  private readonly http = inject(HttpClient);

  getIndex = (shopId: Id, productId: Id, params: Params = {}) =>
    this.http.get<ProductPageIndex>(api`/product-page/${shopId}/${productId}/index`, { params });
}
