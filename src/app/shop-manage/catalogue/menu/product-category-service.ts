import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { answered, api } from '@/core/http/api';
import { ShopService } from '@/core/market/shop-service';
import { Id } from '@/core/records/common';
import { withLists } from '@/core/records/lists';
import { Product, ProductCategory } from '@/core/records/product';

/** The parts of a shop's menu, as its owner keeps them. */
@Injectable({ providedIn: 'root' })
export class ProductCategoryService {
  private readonly http = inject(HttpClient);
  private readonly shopService = inject(ShopService);

  /** Adds the hours in the form that the backend keeps, to the given record itself. */
  transForm<T extends object>(category: T): T {
    const times = category as Partial<ProductCategory>;
    for (const name of ['sales_time_start', 'sales_time_end'] as const) {
      const local = times[`${name}_local`];
      if (local) times[name] = this.shopService.formatDate(local);
    }
    return category;
  }

  productDisplay = (id: Id, is_display: boolean) =>
    this.http
      .post<{ products: Product[] }>(api`/product-categories/${id}/product-display`, { is_display })
      .pipe(withLists('products'));
  getAll = (_params?: object) => this.http.get<ProductCategory[]>(api`/product-categories`);
  getById = (id: Id) => this.http.get<ProductCategory>(api`/product-categories/${id}`);
  add = (category: object) => this.http.post<ProductCategory>(api`/product-categories`, category, answered());
  update = (id: Id, category: object) =>
    this.http.put<ProductCategory>(api`/product-categories/${id}`, category, answered());
  delete = (id: Id) => this.http.delete(api`/product-categories/${id}`);
}
