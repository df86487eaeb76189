import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import { ShopListItem } from '@/core/records/shop-list-item';
import { User } from '@/core/records/user';

export interface SearchResult {
  shop_data?: Paged<ShopListItem>;
  product_data?: Paged<Product>;
  mart_product_data?: Paged<Product>;
}

/** Labels are translation keys. */
export interface SearchFilterOptions {
  product_filter_etc_options?: { value: string; label: string; byDefault: boolean }[];
  sort_column_options?: { value: string; label: string }[];
}

@Injectable({ providedIn: 'root' })
export class SearchService {
  private readonly http = inject(HttpClient);

  getSearchFilterOptions = (params: Params) =>
    this.http.get<SearchFilterOptions>(api`/search/search-filter-options`, { params });

  search = (params: Params) => this.http.get<SearchResult>(api`/search`, { params });

  shops = (params: Params): Observable<{ total: number; shops: ShopListItem[] }> =>
    this.http
      .get<Paged<ShopListItem>>(api`/search/shops`, { params })
      .pipe(map(({ total, data }) => ({ total: total ?? 0, shops: data ?? [] })));

  productsV2 = (params: Params) => this.found(this.http.get<Paged<Product>>(api`/search/products-v2`, { params }));
  products = (params: Params) => this.found(this.http.get<Paged<Product>>(api`/search/products`, { params }));

  /** Nothing when nobody has this address. */
  userByEmail = (email: string) => this.http.get<Partial<User> | null>(api`/search/user-email/${email}`);
  searchTextShops = (params: Params) => this.http.get<Partial<Shop>[] | null>(api`/search-text/shops`, { params });
  searchTextUsers = (params: Params) => this.http.get<Partial<User>[]>(api`/search-text/users`, { params });

  private found = (answer: Observable<Paged<Product>>): Observable<{ total: number; products: Product[] }> =>
    answer.pipe(map(({ total, data }) => ({ total: total ?? 0, products: data ?? [] })));
}
